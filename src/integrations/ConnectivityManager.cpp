/*
 * Keeps one connectivity state and tells listeners when it changes. Init starts an endless polling
 * routine and hooks the pause and focus events; each of these ends in RefreshConnectivityState,
 * which compares the device's answer with the stored state. A difference goes on to
 * SetConnectivityState, where the event is raised.
 */
#include "integrations/ConnectivityManager.h"

#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "integrations/DebugManager.h"
#include "integrations/GeneralCoroutine.h"
#include "records/UrlPresets.h"

namespace QXT {

void ConnectivityManager::Init() {
    if (std::exchange(_isInitialized, true)) return;
    _routines->Start(this, CheckStatus());
    for (Event<bool>* change : {&_lifecycle->Paused, &_lifecycle->Focused})
        change->Add(On([this](bool) { RefreshConnectivityState(); }));
    constexpr char tab[] = "QXT/Package/Connectivity";
    _debug->AddInspector("Connection State", tab, [this] { return NameOf(State()); });
    _debug->AddInspector("Is Connected", tab, [this] { return IsConnected(); });
    // The state is still NotInitialized unless someone refreshed earlier, so this first look
    // always differs and raises the event, even without a network.
    RefreshConnectivityState();
}

Routine ConnectivityManager::CheckStatus() {
    for (;;) {
        co_await Seconds(3);
        RefreshConnectivityState();
    }
}

// A server on this very machine needs no network.
bool ConnectivityManager::IsConnectedToNetwork() const { return _device->HasWayTo(_urls->RootUrl); }

void ConnectivityManager::RefreshConnectivityState() {
    auto state = IsConnectedToNetwork() ? ConnectivityState::Connected : ConnectivityState::NotConnected;
    if (state != _state) SetConnectivityState(state);
}

void ConnectivityManager::SetConnectivityState(ConnectivityState state) {
    Log::Info("Connectivity Status Updated to {}", NameOf(state));
    // The new state is stored before the event is raised, so a listener that asks State() or
    // IsConnected() sees the new value. Setting the same state again is logged but raises nothing.
    if (std::exchange(_state, state) != state) OnConnectivityStateChanged(state);
}

void ConnectivityManager::CallWhenConnected(Callback<> action) {
    // Without Init nobody would look at the network regularly, and the wait could go on although a
    // connection has come.
    Init();
    _waits->WaitUntilReady([this] { return IsConnected(); }, std::move(action));
}

}  // namespace QXT
