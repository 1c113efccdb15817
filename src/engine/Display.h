#pragma once

#include "engine/Container.h"
#include "engine/Geometry.h"

namespace Engine {

// How the device's screen is to be used. The window follows it from frame to frame.
class Display : public Service {
public:
    int FrameRate = 60;          // frames a second, at most
    bool WaitsForScreen = true;  // shows a frame only when the screen is ready for a whole one
    // How many pixels are drawn, to be stretched over the window. Zero: as many as the window has.
    Vector2 Resolution;
};

}  // namespace Engine
