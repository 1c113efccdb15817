#include "heroes/ZiviListUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/TellOpened.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "heroes/AltarDataManager.h"
#include "heroes/AltarInfoPopupUiHandler.h"
#include "heroes/HeroFeatures.h"
#include "heroes/HeroSignals.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "hub/MainMenuController.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/NoticeTooltipUIHandler.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyType;

DEFINE_COMPONENT(ZiviListUiHandler,
    FIELDS(_textTotalZivi, _openZiviCapacity, _elementFilterList, _ziviListScroll, _notFoundTooltip, _noticeTooltip,
        _toggleZiviList, _toggleAltar, _toggleCompendium, _sellZivi, _buttonLockCompendium, _compendiumNotification,
        _ownedOnly, _altarOnly, _compendiumOnly),
    EVENTS())

// ---- For the main menu

void ZiviListUiHandler::Initialize() {
    _features->Add(HubFeature::ZiviList, this);
    _signalManager->Subscribe<MoreRoomSignal>(this, &ZiviListUiHandler::AskForCapacity);
    _signalManager->Subscribe<MainMenuUpdateSignal>(this, [this] { _firstPage = nullptr; });
}

void ZiviListUiHandler::GetNotification(Callback<int> answer) {
    if (!_playerProgress->HasCompletedChapter("0")) return answer(0);
    _features->GetNotification(HubFeature::Compendium, On([this, answer](int count) {
        _compendiumNotification->SetActive(count > 0);
        answer(count);
    }));
}

void ZiviListUiHandler::Open(const std::string& rosterId) {
    _keepsFilter = !rosterId.empty();
    Show();
    auto hero = std::ranges::find(_listed, rosterId, [](const auto& listed) { return listed->RosterId; });
    if (hero != _listed.end()) OnViewClick(static_cast<int>(hero - _listed.begin()));
}

void ZiviListUiHandler::Show() {
    BaseUiHandler::Show();
    _signalManager->Fire(OpenUISignal(this));
}

void ZiviListUiHandler::OnCreate() {
    RegisterReturnEventSubscriber(*_signalManager);
    for (size_t i = 0; i < _elementFilterList.size(); ++i) {
        const ToggleFilter& filter = _elementFilterList[i];
        _filters.push_back(std::make_shared<const FilterZiviListView>(filter.Faction, 0, 6));
        filter.Toggle->Changed.Add(On([this, i](bool isOn) {
            if (!isOn || i == _currentFilter) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
            _currentFilter = i;
            ShowListFilter();
        }));
    }
    _ziviListScroll->OnClickItem.Add(On(&ZiviListUiHandler::OnViewClick));
    for (const auto& page : {_toggleZiviList, _toggleAltar, _toggleCompendium})
        page->Changed.Add(On([this](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
            ShowPage();
            ShowFiltered();
            _ziviListScroll->ScrollToTop();
            TellPage();
        }));
    _buttonLockCompendium->Clicked.Add(On([this] {
        _signalManager->Fire(ShowPopupSignal("popup.feature_locked", {{"Chapter", "1"}, {"Segment", "1"}}));
    }));
    _sellZivi->Clicked.Add(On([this] { _altar->DisplayAltarResource(); }));
    _openZiviCapacity->Clicked.Add(On(&ZiviListUiHandler::AskForCapacity));
    // The server may have corrected the client's copy, and the list counts places in it.
    WhileShown<PlayerDataLoadedSignal>(*_signalManager, this, &ZiviListUiHandler::RefreshZiviList);
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &ZiviListUiHandler::RefreshZiviList);
    WhileShown<HeroLendingUpdatedSignal>(*_signalManager, this, &ZiviListUiHandler::RefreshZiviList);
}

void ZiviListUiHandler::OnEnable() {
    Ref<Toggle> page = std::exchange(_firstPage, nullptr);
    (page ? page : _toggleZiviList)->SetOnQuietly(true);
    _buttonLockCompendium->Object().SetActive(!_playerProgress->HasCompletedChapter("0"));
    _ziviSoldIds.clear();
    bool isBack = std::exchange(_keepsFilter, false);  // from a hero
    if (!isBack) _currentFilter = 0;
    _elementFilterList[_currentFilter].Toggle->SetOnQuietly(true);
    RefreshZiviList();
    if (!isBack) _ziviListScroll->ScrollToTop();
    TellPage();
}

void ZiviListUiHandler::OnDisable() { _signalManager->Fire(CloseUISignal(this)); }

void ZiviListUiHandler::TellPage() {
    if (_toggleZiviList->IsOn()) StartRoutine(TellOpened(_signalManager.get(), "zivi_window", 0.35f));
}

void ZiviListUiHandler::HideBelow(BaseUiHandler& screen) {
    if (IsActiveAndEnabled()) StartRoutine(HideWhenCovered(&screen));
}

Routine ZiviListUiHandler::HideWhenCovered(Ref<BaseUiHandler> screen) {
    co_await RealSeconds(0.3f);
    if (!screen || !screen->IsActiveAndEnabled() || screen->Object().IsLeaving) {
        RefreshZiviList();  // a short visit may have raised somebody, too
        co_return;
    }
    _keepsFilter = screen.get() == _detail.get();
    Hide();
}

void ZiviListUiHandler::OnBackButtonPressed() {
    if (_ziviSoldIds.empty())
        _signalManager->Fire(CloseAppSignal());
    else
        ClearPicked();
}

// ---- The list

void ZiviListUiHandler::RefreshZiviList() {
    _playerHeroes->SortZivi();
    std::vector<std::string> picked = _ziviSoldIds;
    ShowPage();
    for (const std::string& rosterId : picked)
        if (_altarData->IsAtHome(rosterId)) SetPicked(rosterId, true);
    ShowListFilter();
    UpdateZiviCapacityLabel();
    _playerPanel->SetRating();  // somebody of the party may be gone
    if (_playerHeroes->HeroRosters().empty())
        _noticeTooltip->ShowTooltip("tooltip.player_not_have_any_zivi", {}, 0);
    else
        _noticeTooltip->Hide();
}

void ZiviListUiHandler::ShowFiltered() {
    bool isAny = _ziviListScroll->ShowList(_filters[_currentFilter]);
    _notFoundTooltip->SetActive(!isAny && !_listed.empty());
}

void ZiviListUiHandler::ShowListFilter() {
    ShowFiltered();
    std::string_view faction = NameOf(_elementFilterList[_currentFilter].Faction);
    _signalManager->Fire(ElementFilterSelectedSignal(ToLower(faction)));
}

void ZiviListUiHandler::UpdateZiviCapacityLabel() {
    const auto& heroes = _player->Player().Heroes;
    _textTotalZivi->SetValue(Format("{}/{}", heroes.Heroes.size(), heroes.Capacity));
}

void ZiviListUiHandler::OnViewClick(int place) {
    if (_toggleAltar->IsOn()) return Pick(_listed[static_cast<size_t>(place)]->RosterId);
    if (!_detail->Open(place)) return _signalManager->Fire(ShowPopupSignal("popup.unknown_zivi"));
    if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
    HideBelow(*_detail);
}

// ---- The pages

void ZiviListUiHandler::OpenPage(const Ref<Toggle>& page) {
    if (IsActiveAndEnabled()) return page->SetOn(true);
    _firstPage = page;
    _controller->ChangeMainMenuTo(MainTabScreen::ZiviList, true);
}

void ZiviListUiHandler::ShowPage() {
    ClearPicked();
    bool isAltar = _toggleAltar->IsOn(), isCompendium = _toggleCompendium->IsOn();
    _listed = _playerHeroes->HeroRosters();
    if (isAltar) std::ranges::reverse(_listed);  // the weakest leave first
    _ziviListScroll->InitModels(_listed);
    for (const auto& part : _altarOnly) part->SetActive(isAltar);
    for (const auto& part : _ownedOnly) part->SetActive(!isCompendium);
    for (const auto& part : _compendiumOnly) part->SetActive(isCompendium);
    for (const std::string& rosterId : _lent->LentRosterIds()) _ziviListScroll->SetClosed(rosterId, isAltar);
}

void ZiviListUiHandler::Pick(const std::string& rosterId) {
    bool wasPicked = std::ranges::count(_ziviSoldIds, rosterId) > 0;
    if (!wasPicked && _playerHeroes->IsHeroLocked(rosterId))
        return _signalManager->Fire(ShowPopupSignal("popup.locked_zivi"));
    if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
    SetPicked(rosterId, !wasPicked);
}

void ZiviListUiHandler::SetPicked(const std::string& rosterId, bool isPicked) {
    std::erase(_ziviSoldIds, rosterId);
    if (isPicked) _ziviSoldIds.push_back(rosterId);
    _ziviListScroll->SetPicked(rosterId, isPicked);
    _sellZivi->SetInteractable(!_ziviSoldIds.empty());
}

void ZiviListUiHandler::ClearPicked() {
    _ziviSoldIds.clear();
    _ziviListScroll->ClearPicked();
    _sellZivi->SetInteractable(false);
}

// ---- Room for more heroes

void ZiviListUiHandler::AskForCapacity() {
    int price = CapacityPrice(_player->Player().Heroes.Capacity);
    _signalManager->Fire(ShowSpendingNoticePopupSignal("popup.increase_zivi_capacity", true,
        On([this](Callback<> done) { BuyZiviCapacity(done); }), {{"SpendAmount", std::to_string(price)}}));
}

void ZiviListUiHandler::BuyZiviCapacity(const Callback<>& done) {
    int price = CapacityPrice(_player->Player().Heroes.Capacity);
    if (!_player->CheckResourceAvailability(CurrencyType::Premium, price)) {
        done();
        return _features->TellMissing({CurrencyType::Premium}, On([this] { _features->Open(HubFeature::Deals); }));
    }
    _playerHeroes->BuyZiviCapacity(price, On([this, done](auto reply) {
        if (reply->IsSuccess) {
            _signalManager->Fire(ExpandZiviCapacitySuccessSignal());
            UpdateZiviCapacityLabel();
            _analytics->TrackMonetizationSlotExpansion(reply->Capacity);
        } else {
            TellRefusal(*_signalManager, *reply, "popup.zivi_upgrade_capacity_failed");
        }
        done();
    }));
}

}  // namespace ZVK
