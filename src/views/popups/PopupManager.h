#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Clock;
}  // namespace Engine

namespace ZVK {

struct ICampaignState;
struct ILoginState;
struct ITutorialState;
class LocalSettingsUtility;

// The popups that greet the player on the main menu, once in a run of the client: a guest is reminded now and then to
// connect an account.
class PopupManager : public Service {
public:
    void DisplayStartupPopups();

private:
    void DisplayAccountBindingReminderPopup();
    bool IsRemindBindAccount();

    bool _isStartupDisplayedThisSession = false;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Clock> _clock;
    Inject<ILoginState, Maybe> _loginManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<ICampaignState, Maybe> _campaignPlayer;
};

}  // namespace ZVK
