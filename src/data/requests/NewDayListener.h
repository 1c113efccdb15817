#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Clock;
class Device;
}  // namespace Engine

namespace ZVK {

struct ITutorialState;

// The server tells with a reply that the game's day has changed. The client then starts anew, so that it begins the day
// with what the server knows.
class NewDayListener : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void Tell();
    void Restart();

    Inject<SignalManager> _signalManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<Device> _device;
    Inject<Clock> _clock;
    std::optional<DateTime> _reset;  // that the player hasn't heard of
    DateTime _loadedAt;
    bool _showing = false;
};

}  // namespace ZVK
