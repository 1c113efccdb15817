#pragma once

#include "data/player/PlayerHeroes.h"
#include "views/popups/BaseLoadingPopup.h"
#include "views/popups/InfoPopups.h"

namespace ZVK {

class GameClock;
class HeroRentalDataManager;
class ZiviListView;
struct IHeroFrontLibrary;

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

// Asks a friend for a hero, and waits for the answer. The player hears who fights for him now, or why nobody does.
class BorrowLoadingPopupUiHandler : public BaseLoadingPopup {
    COMPONENT(BorrowLoadingPopupUiHandler, BaseLoadingPopup)
public:
    void Borrow(const std::string& friendCode, const std::string& rosterId);

protected:
    void OnCreate() override;

private:
    void TellOfGuest();

    Inject<HeroRentalDataManager> _dataManager;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<GameClock> _clock;
    std::string _rosterId;
    bool _isBorrowed = false, _isGone = false;
};

}  // namespace ZVK
