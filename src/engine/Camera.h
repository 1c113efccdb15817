#pragma once

#include "engine/Screen.h"

#include <limits>

namespace Engine {

class WorldWindow;

// Looks at the world along its z axis, and draws the screens that name it. One that stands below a `WorldWindow` shows
// the world there alone.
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
    SceneObject* HitAt(
        Vector2 place, uint32_t layers = ~0u, float farthest = std::numeric_limits<float>::infinity()) const;

    // What it shows now, also while it is disabled. As wide as the screen unless told otherwise.
    std::shared_ptr<Texture> TakePicture(int width = 0);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float Nearest = 0.1f;
    Rect View() const;  // the part of the screen that is as high as it is said to see

    Inject<Screen> _screen;
    Inject<World> _world;
    Ref<WorldWindow> _window;
};

// A widget that opens on the world: a small battle between the pictures and the buttons of a menu. The camera stands
// below it, and so may what it shows. Nothing is cut off at its sides.
class WorldWindow : public Graphic {
    COMPONENT(WorldWindow, Graphic)
public:
    void Draw(DrawPass& pass) override;
    bool IsHit(Vector2) const override { return false; }

private:
    friend class Camera;
    Ref<Camera> _camera;
    Inject<World> _world;
};

}  // namespace Engine
