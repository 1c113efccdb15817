#pragma once

#include "engine/Owner.h"
#include "foundation/SignalManager.h"

#include <deque>

namespace Engine {
class Clock;
}  // namespace Engine

namespace ZVK {

struct ICampaignState;
struct ILoginState;
struct ITutorialState;
class GenericPopup;
class LocalSettingsUtility;

// The popups that greet the player on the main menu, once in a run of the client: from a day after his first run on, a
// guest is reminded to connect an account.
class PopupManager : public Service {
public:
    void DisplayStartupPopups();

    // Popups that others have ready, and show one after another. One with priority doesn't wait.
    void AddPopup(GenericPopup& popup, bool isPriority);
    void EnqueuePopup(GenericPopup& popup);
    void DequeuePopup();
    GenericPopup* CheckFirstQueue() const { return _popupQueue.empty() ? nullptr : _popupQueue.front().get(); }
    void DisplayPopups();  // the first of them, which stays in the queue

private:
    void DisplayAccountBindingReminderPopup();
    bool IsRemindBindAccount();

    std::deque<Ref<GenericPopup>> _popupQueue;
    bool _isStartupDisplayedThisSession = false;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Clock> _clock;
    Inject<ILoginState, Maybe> _loginManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<ICampaignState, Maybe> _campaignPlayer;
};

}  // namespace ZVK
