#pragma once

#include "engine/Screen.h"

#include <limits>

namespace Engine {

// Looks at the world along its z axis, and draws the screens that name it.
class Camera : public Component {
    COMPONENT(Camera, Component)
public:
    uint32_t Layers = ~0u;  // a bit for each layer that it shows
    int Depth = 0;          // higher ones are drawn over lower ones
    bool IsOrthographic = true;
    // Of a screen of 9:16, from the middle to the top in units of the world, and from top to bottom in degrees.
    float HalfHeight = 5, FieldOfView = 60;

    // Places on the screen are in design pixels, with the distance from the camera as Z.
    Vector3 WorldToScreen(Vector3 place) const;
    Vector3 ScreenToWorld(Vector3 place) const;
    // How long a unit of the world is at a distance, in design pixels.
    float PixelsPerUnit(float distance) const;
    bool Sees(float distance) const { return IsOrthographic || distance > Nearest; }
    // Where a flat thing appears, from its own x and y. Far ones are smaller, but none is slanted by the distance.
    Affine ToScreen(const Matrix& thing) const;

    // The nearest thing in the world under a place on the screen that has a `TriggerBox`, or null.
    SceneObject* HitAt(Vector2 place, uint32_t layers = ~0u,
                       float farthest = std::numeric_limits<float>::infinity()) const;

    // What it shows now, also while it is disabled. As wide as the screen unless told otherwise.
    std::shared_ptr<Texture> TakePicture(int width = 0) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float Nearest = 0.1f;
    Inject<Screen> _screen;
    Inject<World> _world;
};

}  // namespace Engine
