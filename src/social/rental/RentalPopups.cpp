#include "social/rental/RentalPopups.h"

#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/PopupSignals.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/RentalSignals.h"
#include "views/ZiviListView.h"

namespace ZVK {

DEFINE_COMPONENT(LendConfirmPopupHandler, FIELDS(_heroes, _confirmButton, _cancelButton), EVENTS())

void LendConfirmPopupHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _cancelButton->Clicked.Add(On([this] { Cancel(); }));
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
        ProcessComplete = true;
    });
}

void BorrowLoadingPopupUiHandler::Borrow(const std::string& friendCode, const std::string& rosterId) {
    FadeInComplete = ProcessComplete = false;
    SetOnHideAction(On([this] {
        if (_isBorrowed) return;
        _signalManager->Fire(ShowPopupSignal("popup.lend_not_available", {},
            {_dataManager.get(), [lenders = _dataManager.get()] { lenders->RefreshFriendBorrowables(true); }}));
    }));
    Show();
    _dataManager->BorrowHeroes(friendCode, rosterId);
}

}  // namespace ZVK
