#pragma once

#include "data/requests/RequestSignals.h"

#include <vector>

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
    std::vector<TimeoutSignal> _signalReceived;  // while there are some, the popup is open
};

}  // namespace ZVK
