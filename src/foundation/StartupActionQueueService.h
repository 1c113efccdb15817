#pragma once

#include "engine/Component.h"
#include "foundation/StartupSignals.h"

#include <deque>

namespace ZVK {

// Lets the popups that greet the player on the main menu take turns. Each is a step, told by
// `RegisterActionQueueSignal`; the next one begins when it has reported done. It stands in the main menu's scene, and
// what waits ends with that.
class StartupActionQueueService : public Component {
    COMPONENT(StartupActionQueueService, Component)
protected:
    void OnCreate() override;

private:
    void OnRegisterActionQueueSignal(const RegisterActionQueueSignal& signal);
    void ProcessActionQueue();

    Inject<SignalManager> _signalManager;
    std::deque<Callback<Callback<>>> _actionQueue;
    bool _isInvoking = false;
    int _steps = 0;  // begun so far
};

}  // namespace ZVK
