#include "social/profile/PrimeZiviUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/PlayerRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/WhileShown.h"
#include "social/profile/ShowcaseView.h"
#include "social/settings/SettingMenuUiHandler.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(PrimeZiviUiHandler, FIELDS(_tray, _confirmButton, _closeButton), EVENTS())

void PrimeZiviUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _tray->SetFill(On([this](SceneObject& row, size_t place) { ShowCard(row, *_heroes[place]); }));
    _confirmButton->Clicked.Add(On(&PrimeZiviUiHandler::Confirm));
    _closeButton->Clicked.Add(On(&PrimeZiviUiHandler::OnBackButtonPressed));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        _heroes = _playerHeroes->HeroRosters();
        std::erase_if(_selected, [this](const auto& id) { return !_playerHeroes->HeroRosterDictionary.Contains(id); });
        _tray->SetCount(_heroes.size());
    });
}

void PrimeZiviUiHandler::OnEnable() {
    _heroes = _playerHeroes->HeroRosters();
    _selected.clear();
    for (const auto& hero : ShowcaseView::HeroesToShow(*_playerDataManager, *_playerHeroes))
        _selected.push_back(hero->RosterId);
    _confirmButton->SetInteractable(true);
    _tray->SetCount(_heroes.size());
}

void PrimeZiviUiHandler::ShowCard(SceneObject& row, const Shared::HeroRosterData& hero) {
    auto card = row.Get<ZiviListView>();
    card->Init(hero, On([this, id = hero.RosterId] { ValidationSelected(id); }));
    bool isSelected = std::ranges::count(_selected, hero.RosterId) > 0;
    card->SetSelected(isSelected);
    if (!isSelected && _selected.size() == ShowcaseView::Places) card->SetColorDark();
}

void PrimeZiviUiHandler::ValidationSelected(const std::string& rosterId) {
    bool wasSelected = std::erase(_selected, rosterId) > 0;
    if (!wasSelected && _selected.size() == ShowcaseView::Places)
        return _signalManager->Fire(ShowPopupSignal("popup.prime_zivi_validation_exceed_six_prime_zivi"));
    if (!wasSelected) _selected.push_back(rosterId);
    if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
    _tray->Refill();
}

void PrimeZiviUiHandler::Confirm() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    if (_selected.size() != ShowcaseView::Places)
        return _signalManager->Fire(ShowPopupSignal("popup.prime_zivi_confirm_require_pick_6_zivi"));
    _confirmButton->SetInteractable(false);
    _requests->ChangePlayerPrimeZivi({_playerDataManager->PlayerId(), _selected},
        On([this, selected = _selected](std::shared_ptr<ChangePlayerPrimeZiviResponse> reply) {
            _confirmButton->SetInteractable(true);
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.prime_zivi_confirm_failed");
            _playerDataManager->Player().PlayerInfo.PrimeZivi = selected;
            if (Object().IsActive()) FadeOut();
            _signalManager->Fire(ShowPopupSignal("popup.prime_zivi_confirm_success"));
            _settingMenu->RefreshScreen();
        }));
}

}  // namespace ZVK
