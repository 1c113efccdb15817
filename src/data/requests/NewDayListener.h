#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Clock;
class Device;
class Scenes;
}  // namespace Engine

namespace ZVK {

struct ITutorialState;

// The server tells with a reply that the game's day has changed. The client then starts anew, so that it begins the day
// with what the server knows. A battle is fought to its end before: whoever closes the client there has lost it.
class NewDayListener : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void Tell();
    void Restart();
    bool IsAtBattle() const;

    Inject<SignalManager> _signalManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<Device> _device;
    Inject<Scenes, Maybe> _scenes;
    Inject<Clock> _clock;
    std::optional<DateTime> _reset;  // that the player hasn't heard of
    DateTime _loadedAt;
    bool _showing = false;
};

}  // namespace ZVK
