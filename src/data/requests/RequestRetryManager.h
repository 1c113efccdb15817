#pragma once

#include "data/requests/RequestSignals.h"

#include <deque>

namespace Engine {
class Device;
}

namespace ZVK {

// Collects the requests that nobody answered, and offers once for all of them to send them again.
class RequestRetryManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void ReceiveSignal(const TimeoutSignal& signal);
    void OpenPopup();
    void RetryAll();

    Inject<SignalManager> _signalManager;
    Inject<Device> _device;
    std::deque<TimeoutSignal> _signalReceived;
    bool _isRetrying = false, _isAsking = false;
};

}  // namespace ZVK
