#pragma once

#include "engine/Container.h"
#include "engine/Geometry.h"

#include <algorithm>
#include <string>
#include <vector>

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

// All fingers that lie on the screen, the first one first. Widgets follow only one, through `Pointer`.
class Touches : public Service {
public:
    struct Finger {
        int64_t Id;
        Vector2 Place;  // in design pixels
    };
    bool AreSeveralHeard = true;  // or else only the first one is
    std::vector<Finger> Fingers;

    void Move(int64_t finger, Vector2 place) {
        auto known = std::ranges::find(Fingers, finger, &Finger::Id);
        if (known != Fingers.end())
            known->Place = place;
        else if (AreSeveralHeard || Fingers.empty())
            Fingers.push_back({finger, place});
    }
    void Lift(int64_t finger) {
        std::erase_if(Fingers, [finger](const Finger& other) { return other.Id == finger; });
    }
};

std::string EngineVersion();  // that of the library below it

}  // namespace Engine
