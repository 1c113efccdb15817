#pragma once

#include "data/player/PlayerHeroes.h"
#include "views/popups/InfoPopups.h"

namespace ZVK {

class HeroRentalDataManager;
class ZiviListView;

// Shows the heroes once more before they are lent.
class LendConfirmPopupHandler : public BasePopupUiHandler {
    COMPONENT(LendConfirmPopupHandler, BasePopupUiHandler)
public:
    void Ask(const std::vector<std::string>& rosterIds);

protected:
    void OnCreate() override;

private:
    std::vector<Ref<ZiviListView>> _heroes;
    Ref<Button> _confirmButton, _cancelButton;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<HeroRentalDataManager> _dataManager;
    std::vector<std::string> _rosterIds;
};

// Asks a friend for a hero, and waits for the answer. The player hears of it when somebody else was faster.
class BorrowLoadingPopupUiHandler : public BaseLoadingPopup {
    COMPONENT(BorrowLoadingPopupUiHandler, BaseLoadingPopup)
public:
    void Borrow(const std::string& friendCode, const std::string& rosterId);

protected:
    void OnCreate() override;

private:
    Inject<HeroRentalDataManager> _dataManager;
    bool _isBorrowed = false;
};

}  // namespace ZVK
