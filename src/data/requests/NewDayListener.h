#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Device;
}  // namespace Engine

namespace ZVK {

struct ITutorialState;
struct ResponseReceivedSignal;

// The server tells with a reply that the game's day has changed. The client then starts anew, so that it begins the day
// with what the server knows.
class NewDayListener : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void OnResponse(const ResponseReceivedSignal& signal);
    void Restart();

    Inject<SignalManager> _signalManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<Device> _device;
    bool _showing = false;
};

}  // namespace ZVK
