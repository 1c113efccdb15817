#include "social/rental/RentalPopups.h"

#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/WhileShown.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/RentalSignals.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(LendConfirmPopupHandler, FIELDS(_heroes, _confirmButton, _cancelButton), EVENTS())

void LendConfirmPopupHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _cancelButton->Clicked.Add(On([this] { Cancel(); }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        auto isOwned = [this](const auto& id) { return _playerHeroes->HeroRosterDictionary.Contains(id); };
        if (!std::ranges::all_of(_rosterIds, isOwned)) FadeOut(Callback<>());
    });
    WhileShown<HeroLendingUpdatedSignal>(*_signalManager, this, [this] {  // others are lent already
        if (!_dataManager->LentRosterIds().empty()) FadeOut(Callback<>());
    });
    _confirmButton->Clicked.Add(On([this] { FadeOut(On([this] { _dataManager->UpdateLendHeroes(_rosterIds); })); }));
}

void LendConfirmPopupHandler::Ask(const std::vector<std::string>& rosterIds) {
    Show();
    _rosterIds = rosterIds;
    for (size_t i = 0; i < _heroes.size(); ++i) _heroes[i]->Init(*_playerHeroes->HeroRosterDictionary.at(rosterIds[i]));
}

DEFINE_COMPONENT(BorrowLoadingPopupUiHandler, FIELDS(), EVENTS())

void BorrowLoadingPopupUiHandler::OnCreate() {
    BaseLoadingPopup::OnCreate();
    _signalManager->Subscribe<BorrowHeroCompleteSignal>(this, [this](const BorrowHeroCompleteSignal& signal) {
        _isBorrowed = signal.Success;
        _isGone = signal.IsGone;
        ProcessComplete = true;
    });
}

void BorrowLoadingPopupUiHandler::Borrow(const std::string& friendCode, const std::string& rosterId) {
    ProcessComplete = false;
    _rosterId = rosterId;
    SetOnHideAction(On([this] {
        if (_isBorrowed) return TellOfGuest();
        _signalManager->Fire(ShowPopupSignal(_isGone ? "popup.lend_not_available" : "popup.not_done", {},
            {_dataManager.get(),
                [lenders = _dataManager.get()] { lenders->RefreshFriendBorrowables(Loading::Awaited); }}));
    }));
    Show();
    _dataManager->BorrowHeroes(friendCode, rosterId);
}

void BorrowLoadingPopupUiHandler::TellOfGuest() {
    auto guests = _dataManager->GetBorrowableRoster();
    auto guest = std::ranges::find(guests, _rosterId, &Shared::PlayerBorrowedHeroItem::RosterId);
    auto id = guest == guests.end() ? nullptr : GetInfo<Shared::LendHeroHeroId>((*guest)->Info);
    auto hero = id ? _heroes->TryGetHeroFrontData(id->HeroId) : nullptr;
    if (!hero) return;
    auto hours = std::lround(((*guest)->AvailableUntil - _clock->UtcNow()).TotalHours());
    _signalManager->Fire(ShowTimedPopupSignal(
        "popup.hero_borrowed", {{"heroName", hero->HeroData.Name}, {"hour", std::to_string(hours)}}));
}

}  // namespace ZVK
