#pragma once

#include "engine/Event.h"
#include "engine/Record.h"
#include "engine/Routine.h"

namespace Engine {
class Device;
class Lifecycle;
}  // namespace Engine
namespace ZVK {
struct ServerUrlPreset;
}

namespace QXT {

using namespace Engine;

class DebugManager;
class GeneralCoroutine;

enum class ConnectivityState { NotInitialized, Connected, NotConnected };
ENUM_NAMES(ConnectivityState, NotInitialized, Connected, NotConnected)

// Knows whether there is a way to the game server. It looks every three seconds of game time, and whenever the game is
// paused, comes back, or gains or loses the focus. Whoever is about to need the network asks for a fresh look, and
// tells the player himself when there is none.
class ConnectivityManager : public Service {
public:
    Event<ConnectivityState> OnConnectivityStateChanged;  // also when it is known for the first time

    void Init();  // once in a run
    bool IsInitialized() const { return _isInitialized; }
    ConnectivityState State() const { return _state; }
    bool IsConnected() const { return _state == ConnectivityState::Connected; }
    void RefreshConnectivityState();
    void SetConnectivityState(ConnectivityState state);
    // In one of the next frames, or right after a network has come.
    void CallWhenConnected(Callback<> action);

private:
    bool IsConnectedToNetwork() const;
    Routine CheckStatus();

    ConnectivityState _state = ConnectivityState::NotInitialized;
    bool _isInitialized = false;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<RoutineRunner> _routines;
    Inject<GeneralCoroutine> _waits;
    Inject<const ZVK::ServerUrlPreset> _urls;
    Inject<DebugManager> _debug;
};

}  // namespace QXT
