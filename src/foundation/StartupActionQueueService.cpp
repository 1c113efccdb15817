#include "foundation/StartupActionQueueService.h"

namespace ZVK {

DEFINE_COMPONENT(StartupActionQueueService, FIELDS(), EVENTS())

void StartupActionQueueService::OnCreate() {
    _signalManager->Subscribe<RegisterActionQueueSignal>(this, &StartupActionQueueService::OnRegisterActionQueueSignal);
}

void StartupActionQueueService::OnRegisterActionQueueSignal(const RegisterActionQueueSignal& signal) {
    _actionQueue.push_back(signal.Action);
    if (!_isInvoking) ProcessActionQueue();
}

void StartupActionQueueService::ProcessActionQueue() {
    _isInvoking = false;
    while (!_actionQueue.empty() && !_isInvoking) {
        auto action = std::move(_actionQueue.front());
        _actionQueue.pop_front();
        if (!action) continue;  // whoever wanted to show something is gone
        _isInvoking = true;
        // A step that reports done again later doesn't end the one that runs by then.
        action(On([this, step = ++_steps] {
            if (step == _steps && _isInvoking) ProcessActionQueue();
        }));
    }
}

}  // namespace ZVK
