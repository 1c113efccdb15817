#pragma once

#include "engine/Screen.h"

namespace Engine {

// Looks at the world along its z axis, and draws the screens that name it.
class Camera : public Component {
    COMPONENT(Camera, Component)
public:
    uint32_t Layers = ~0u;  // a bit for each layer that it shows
    int Depth = 0;          // higher ones are drawn over lower ones
    bool IsOrthographic = true;
    float HalfHeight = 5;    // of what an orthographic camera sees, in units of the world
    float FieldOfView = 60;  // from top to bottom, in degrees

    // Places on the screen are in design pixels. `WorldToScreen` gives the distance from the camera as Z.
    Vector3 WorldToScreen(Vector3 place) const;
    Vector3 ScreenToWorld(Vector3 place) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    float PixelsPerUnit(float distance) const;
    Inject<Screen> _screen;
};

}  // namespace Engine
