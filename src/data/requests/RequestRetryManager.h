#pragma once

#include "data/requests/RequestSignals.h"

#include <vector>

namespace Engine {
class Device;
}

namespace ZVK {

struct ShowPopupSignal;
struct SystemRequestManager;

// Collects the requests that nobody answered, and offers once for all of them to send them again.
// While it is only the first one of the start, the player has asked for nothing yet, and is told so.
class RequestRetryManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void ReceiveSignal(const TimeoutSignal& signal);
    // What to ask is only known when the popup's turn has come: others may have timed out since.
    void ChoosePopup(std::shared_ptr<const ShowPopupSignal>& popup);
    std::shared_ptr<const ShowPopupSignal> AskWhetherToRestart(Callback<> retry);
    void RetryAll();

    Inject<SignalManager> _signalManager;
    Inject<Device> _device;
    Inject<SystemRequestManager> _system;
    std::vector<TimeoutSignal> _signalReceived;  // while there are some, the popup is open
};

}  // namespace ZVK
