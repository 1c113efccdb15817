#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Clock;
class Device;
class Lifecycle;
class Text;
}  // namespace Engine

namespace ZVK {

class BattlePopupUiHandler;
class CampaignPlayer;
class DisplayCampaignHandler;
struct Landing;
class LocalizationObject;
class MainMenuController;
class PlayerLevelUpHandler;
class PlayerLevelUpManager;
class Scheduler;
class PassiveIncomeNotifHandler;
class TutorialMenuController;
struct IUiLayerSaverService;

// The campaign's tab: what time it is, and the big button that leads into the next segment of the story.
class MainMenuUiHandler : public BaseUiHandler {
    COMPONENT(MainMenuUiHandler, BaseUiHandler)
public:
    // Opens the party for a battle, and begins a story at once.
    void CheckCampaignType();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void Start() override;

private:
    void DisplayDate();
    void DisplayClock();
    void OnSegmentDone();
    Routine CelebrateStory();
    Routine CelebrateAfterLesson();
    void TellOfLevelUps();  // that wait

    Ref<Button> _buttonOpenFormation;
    Ref<Text> _clockText;
    Ref<LocalizationObject> _dateText;  // with the tags "[dayOfWeek]", "[month]" and "[day]"

    Inject<MainMenuController> _controller;
    Inject<DisplayCampaignHandler> _campaignDisplay;
    Inject<BattlePopupUiHandler> _battlePopup;
    Inject<TutorialMenuController> _tutorial;
    Inject<PassiveIncomeNotifHandler> _incomeNotice;
    Inject<CampaignPlayer> _campaignPlayer;
    Inject<Landing> _landing;
    Inject<PlayerLevelUpManager> _levelUp;
    Inject<PlayerLevelUpHandler> _levelUpPopup;
    Inject<SignalManager> _signalManager;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<Scheduler> _scheduler;
    Inject<Clock> _clock;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    RoutineId _afterLesson;
};

}  // namespace ZVK
