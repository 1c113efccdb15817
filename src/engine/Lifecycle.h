#pragma once

#include "engine/Event.h"

namespace Engine {

// What the device does to the application.
class Lifecycle : public Service {
public:
    Event<bool> Paused;  // true when it goes to the background, false when it comes back
    Event<bool> Focused;
    Event<> LowMemory;
    Event<> Quitting;  // the last chance to store something

    // Ends the application after this frame.
    void Quit() { _isQuitting = true; }
    bool IsQuitting() const { return _isQuitting; }

private:
    bool _isQuitting = false;
};

}  // namespace Engine
