#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubSignals.h"

namespace Engine {
class Device;
class Lifecycle;
}  // namespace Engine

namespace ZVK {

class BaseMenuUiHandler;
class CityMenuUiHandler;
class DailyBonusUiHandler;
class FooterMenuUiHandler;
class GameClock;
class HeaderMenuUiHandler;
class HubFeatures;
struct Landing;
class LocalSettingsUtility;
class MainMenuUiHandler;
class PlayerHeroes;
class PlayerProgress;
class TutorialManager;
enum class HubFeature;
struct HeaderParts;
struct HubPlace;
struct IHubFeature;
struct ICampaignState;
struct IUiLayerSaverService;
struct ResponseReceivedSignal;

// Leads the player through the main menu: from tab to tab, to the features behind them, and, when the scene starts,
// back to where he was. Where that is stands in `Landing`, so that it outlives the scene.
class MainMenuController : public Component, public IInitializable {
    COMPONENT(MainMenuController, Component)
public:
    void Initialize() override;

    // Shows a tab. Whoever shows it hides what was there before. `onFadeIn` runs first; `defaultOnFadeIn` in place of
    // showing the tab's own screen. A tab that isn't there yet gives way to the campaign.
    void ShowMainMenu(MainTabScreen tab, const Callback<>& onFadeIn = {}, const Callback<>& defaultOnFadeIn = {});
    void ChangeMainMenuTo(MainTabScreen tab, bool useInterMenuFadeAnimation);
    void QuickChangeToZiviList() { ShowMainMenu(MainTabScreen::ZiviList); }
    void QuickChangeToCity() { ShowMainMenu(MainTabScreen::City); }

    // Opens a feature once it is ready. Until then nothing is hidden: neither bars and tabs, which may make room for
    // it, nor `leaving`, which makes room first. `refused` runs when it can't be opened now, and has said so.
    void ShowSubMenu(
        SubMenu subMenu, bool hideHeaderFooterMainMenus, Ref<BaseUiHandler> leaving = {}, Callback<> refused = {});
    void ShowSummonSubMenu(const std::string& gachaId);
    void QuickChangeToCompendium(const std::string& ziviId);
    void OpenEventSelection();

    void SetHeaderMenuActiveState(const HeaderParts& parts);
    void SetFooterMenuActiveState(bool isActive);
    void SetHeaderAndFooterActiveState(bool isActive);
    // The still behind a screen that opens now, which is taken at the end of this frame, shows them.
    Routine HideBarsBehindScreen();
    void HideHeaderContainers();
    void DisplayHeaderContainers();
    // Depends on how far the player has come. It may open the daily bonus itself.
    void ResolveDailyBonusButtonActiveState(bool headerMenuActiveState);

    // A new player goes straight into the story, and sees nothing of the menu before that.
    bool IsBeginning() const;

    // The tab's music; on the campaign that of the last story.
    void PlayBgm();

    // Whether a feature is still locked, by the mark on its entry.
    bool CheckErrandLock() const;
    bool CheckLabyrinthLock() const;
    bool CheckGeneralStoreLock() const;
    bool CheckArenaLock() const;
    bool CheckSynthLock() const;
    bool CheckBlacksmithLock() const;

protected:
    void Start() override;

private:
    MainTabScreen CurrentTab() const;
    BaseUiHandler* ScreenOf(MainTabScreen tab) const;
    void ShowScreenOf(MainTabScreen tab);
    void HideAllMainMenus();
    Routine TellChange(MainTabScreen tab, MainTabScreen previous);
    void Enter(const HubPlace& place, bool hideHeaderFooterMainMenus);
    void LeadBackTo(MainTabScreen tab, IHubFeature& feature);  // which takes its place
    Routine HideBehindStill(const HubPlace& place);

    void ReturnToLastScreen();
    void OpenEventSelectionSoon();
    void RequestBadges();
    void RequestHeroBadge();
    void ScheduleLoginReminders();
    void WarnOfMaintenance(const ResponseReceivedSignal& received);
    void AskToCloseApp();
    bool IsStoryPlaying() const;
    bool IsLocked(HubFeature feature) const;

    RoutineId _hiding;
    bool _hasMovedOn = false;  // to another place, since the scene began
    Inject<FooterMenuUiHandler> _footer;
    Inject<HeaderMenuUiHandler> _header;
    Inject<MainMenuUiHandler> _mainMenu;
    Inject<CityMenuUiHandler> _city;
    Inject<BaseMenuUiHandler> _base;
    Inject<DailyBonusUiHandler> _dailyBonus;
    Inject<HubFeatures> _features;

    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<Landing> _landing;
    Ref<BaseUiHandler> _leavingTab;  // while the next one waits for it
    Inject<SignalManager> _signalManager;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<TutorialManager> _tutorialManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<GameClock> _clock;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
};

}  // namespace ZVK
