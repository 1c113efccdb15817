#pragma once

#include "foundation/PlayerSignals.h"

#include <functional>

namespace ZVK {

// A subscription for views that fill themselves when they are opened: it is heard only while the view is shown.
//
//     WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &BlacksmithMenuUiHandler::Refresh);
//
// Whatever shows what the player has subscribes to that signal: the server's correction may take away heroes, items and
// money at any time.
template <class T, class View, class F>
void WhileShown(SignalManager& signals, View* view, F redraw) {
    signals.Subscribe<T>(view, [view, redraw] {
        if (!view->IsActiveAndEnabled()) return;
        if constexpr (std::is_member_function_pointer_v<F>)
            std::invoke(redraw, view);
        else
            redraw();
    });
}

}  // namespace ZVK
