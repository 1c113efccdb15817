#pragma once

#include "hub/HubFeatures.h"
#include "modes/league/FightClubSubMenus.h"

namespace Engine {
class Toggle;
}  // namespace Engine

namespace ZVK {

class ArenaMenuAnimHandler;
class ArenaResultPointUiHandler;
class CityMenuUiHandler;
class FightClubChallengeListUiHandler;
class GameClock;
class LocalSettingsUtility;
class Scheduler;

// A page has been chosen.
struct FightClubSubMenuChangeSignal : ISignal {
    explicit FightClubSubMenuChangeSignal(FightClubSubMenu type) : Type(type) {}
    std::string_view SoundName() const override { return "SFX_ScreenOpen"; }
    FightClubSubMenu Type;
};

// The fight club: the player's card, his tokens and the season's time over three pages, and the way to duels. It can
// only be shown while the player's record is there; `Prepare` sees to that.
class FightClubMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(FightClubMenuUiHandler, BaseScreenUiHandler)
public:
    using SubMenu = FightClubSubMenu;

    void Initialize() override;

    void Prepare(Callback<bool> answer) override;
    void GetNotification(Callback<int> answer) override { answer(GetNotification() ? 1 : 0); }
    bool GetNotification() const;

    void Show() override;
    void UpdateUI();
    void Close();
    void ChangeSubMenu(SubMenu type);
    void OpenChallengeList();
    void RefreshMatchMaking();
    void RefillButtonClick();
    void OpenHelp();
    void GoToStore();
    void UpdateSeasonCountDown();
    void ScheduleNotification();
    void FireFightClubOpenSignal();
    void OnBackButtonPressed() override;

    DateTime LastVisit() const { return _lastVisit; }
    void SetLastVisit(DateTime time);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct ToggleHandler {
        SubMenu Type = SubMenu::Stats;
        Ref<Engine::Toggle> Toggle;
        RECORD(ToggleHandler, Type, Toggle)
        void SetValueChangedListener(Callback<SubMenu> onChosen) const;
        void SetToggle(bool isOn) const;
    };
    void ShowTokens();
    void ShowPointIncrease();
    void MatchMaking(Callback<> found);

    Ref<Countdown> _seasonText;
    Ref<Text> _playerNameText, _playerLevelText, _combatPointText, _tokenAmountText, _premiumAmountText;
    Ref<Button> _challengeButton, _setDefenseButton, _refillTokenButton, _backButton, _helpButton, _storeButton;
    std::vector<Ref<FightClubSubMenuUiHandler>> _subMenuContainers;
    std::vector<ToggleHandler> _subMenuTabs;  // by `SubMenu`
    Ref<PlayerAvatarView> _playerCard;
    Ref<ArenaMenuAnimHandler> _fadeHolder;
    Inject<FightClubChallengeListUiHandler> _challengeList;
    Inject<ArenaResultPointUiHandler> _resultPopup;

    bool _closing = false;
    DateTime _lastVisit;
    Inject<FightClubController> _controller;
    Inject<FightClubDataManager> _data;
    Inject<HubFeatures> _features;
    Inject<CityMenuUiHandler> _city;
    Inject<PlayerDataManager> _player;
    Inject<Scheduler> _scheduler;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
