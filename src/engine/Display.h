#pragma once

#include "engine/Container.h"
#include "engine/Geometry.h"

#include <string>

namespace Engine {

// How the device's screen is to be used. The window follows it from frame to frame.
class Display : public Service {
public:
    int FrameRate = 60;          // frames a second, at most
    bool WaitsForScreen = true;  // shows a frame only when the screen is ready for a whole one
    // How many of the window's pixels are drawn along each side, to be stretched over it. It stays as it is when the
    // window changes.
    float Sharpness = 1;

    // What the window knows of the device's screen; nothing without a window.
    Vector2 Resolution;  // in pixels
    float Dpi = 0;
    bool IsFullScreen = false;
};

std::string EngineVersion();  // that of the library below it

}  // namespace Engine
