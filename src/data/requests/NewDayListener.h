#pragma once

#include "engine/DateTime.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Device;
class Scenes;
class Time;
}  // namespace Engine

namespace ZVK {

class BaseUiHandler;
class GameClock;
class HttpRequestWorker;
struct ICampaignState;
struct ITutorialState;

// The server tells with a reply that the game's day has changed. The client then starts anew, so that it begins the day
// with what the server knows. The player first sees what that reply has brought him, such as heroes from a summon. A
// battle is fought to its end before, and a story read: whoever closes the client there has lost it. Who hasn't tapped
// the title yet hears nothing: the new day is loaded before he sees anything of the old one.
class NewDayListener : public Service, public IInitializable, public ITickable {
public:
    void Initialize() override;
    void Tick() override;

private:
    void Restart();
    std::string_view Scene() const;
    bool IsBusy() const;

    Inject<SignalManager> _signalManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Inject<Device> _device;
    Inject<Scenes, Maybe> _scenes;
    Inject<GameClock> _clock;
    Inject<Time> _time;
    Inject<HttpRequestWorker, Maybe> _worker;
    std::optional<DateTime> _reset;           // that the player hasn't heard of
    DateTime _startedAt;                      // with the day that is shown, by the server's clock
    std::vector<Ref<BaseUiHandler>> _opened;  // popups
    double _dueSince = 0, _quietSince = 0;    // in seconds: he could hear of it, and nothing else is going on
    bool _showing = false;
};

}  // namespace ZVK
