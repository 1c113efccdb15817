#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Clock;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class HubFeatures;
class PlayerLevelUpManager;
class Scheduler;

// The campaign's tab: what time it is, and the big button that will lead into the next segment of the story.
class MainMenuUiHandler : public BaseUiHandler {
    COMPONENT(MainMenuUiHandler, BaseUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;
    void Start() override;

private:
    void DisplayDate();
    void DisplayClock();

    Ref<Button> _buttonOpenFormation;
    Ref<Text> _clockText;
    Ref<LocalizationObject> _dateText;  // with the tags "[dayOfWeek]", "[month]" and "[day]"

    Inject<HubFeatures> _features;
    Inject<PlayerLevelUpManager> _levelUp;
    Inject<SignalManager> _signalManager;
    Inject<Scheduler> _scheduler;
    Inject<Clock> _clock;
};

}  // namespace ZVK
