#pragma once

#include "foundation/GameState.h"
#include "story/tutorial/TutorialController.h"

namespace ZVK {

class BaseMenuUiHandler;
class CampaignPlayer;
class CityMenuUiHandler;
class DailyBonusUiHandler;
class FooterMenuUiHandler;
class MainMenuController;
class Scheduler;
class SideUiHandler;
class TreasureChestHandler;
enum class MainTabScreen;
struct IUiLayerSaverService;

// The lessons of the main menu. It locks what the player hasn't reached yet, and begins the lesson that is due. A new
// player goes straight into the story.
class TutorialMenuController : public TutorialController, public IInitializable {
public:
    void Initialize() override;
    void CheckTutorial();  // after a segment of the campaign
    bool IsLessonWaiting() const;

private:
    void OnRead() override { CheckLockMenu(); }
    bool MayBegin() override;
    void CheckLockMenu();
    void CheckFooterToggle(size_t index, MainTabScreen tab, bool forceOpen);
    void SetLocked(TutorialMenuLock lock, bool isLocked);

    Inject<MainMenuController> _mainMenu;
    Inject<FooterMenuUiHandler> _footer;
    Inject<SideUiHandler> _sideBar;
    Inject<CityMenuUiHandler> _city;
    Inject<BaseMenuUiHandler> _base;
    Inject<TreasureChestHandler> _chest;
    Inject<CampaignPlayer> _campaignPlayer;
    Inject<DailyBonusUiHandler> _dailyBonus;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<Scheduler> _scheduler;
    bool _isLessonWaiting = false;  // until nothing lies over the menu
};

}  // namespace ZVK
