#pragma once

#include "engine/Routine.h"
#include "foundation/ActivitySignals.h"

namespace ZVK {

// Tells lessons that a window is open, once its clip is over.
//
//     void TowerMenuUiHandler::OnEnable() { StartRoutine(TellOpened(_signalManager.get(), "tower_screen")); }
inline Engine::Routine TellOpened(SignalManager* signals, std::string window, float seconds = 0.55f) {
    co_await Engine::Seconds(seconds);
    signals->Fire(WindowOpenedActivitySignal(window));
}

}  // namespace ZVK
