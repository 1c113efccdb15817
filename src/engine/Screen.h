#pragma once

#include "engine/Graphic.h"

#include <span>
#include <vector>

namespace Engine {

class Arranger;
class Camera;
class Screen;
class World;

// The root of a tree of widgets. It is as large as the screen: 720 to 960 design pixels wide and at least 1280 high.
class ScreenRoot : public Component {
    COMPONENT(ScreenRoot, Component)
public:
    int Order = 0;             // higher ones are drawn over lower ones
    Optional<Camera> DrawnBy;  // without one it is drawn after all cameras

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Inject<Screen> _screen;
};

// Draws the frame: the cameras by depth, each with its part of the world and its screens, then the other screens.
// It also answers what lies under a pointer, which follows the same order.
class Screen : public Service {
public:
    static constexpr Vector2 Design{720, 1280};
    // A tablet of 3:4. In a wider window the screen stands in the middle.
    static constexpr float Widest = 960;

    // Before anything is laid out. Sizes in pixels of the canvas.
    void SetCanvas(Canvas& canvas);
    Event<> Resized;                        // it has got another canvas
    Vector2 Size() const { return _size; }  // in design pixels
    float PixelsPerUnit() const { return _toPixels.XX; }
    Vector2 ToDesign(Vector2 pixels) const { return _toPixels.Inverse() * pixels; }
    // What no notch or rounded corner of the device covers, in design pixels.
    Rect SafeArea() const { return _safeArea; }
    void SetSafeArea(Rect area) { _safeArea = area; }

    // Lets rows, grids and fitters put everything where it belongs. `Draw` does it too.
    void Arrange();
    void Draw();
    // What the cameras show, for stills that stand in for what isn't drawn any more.
    std::shared_ptr<Texture> TakePicture() { return TakePicture(_cameras, 0); }
    // The topmost widget at a place in design pixels that takes presses or drags or catches pointers, or a thing in the
    // world that has a `TriggerBox`, or null.
    SceneObject* HitAt(Vector2 place) const;

private:
    friend class Arranger;
    friend class ScreenRoot;
    friend class Camera;

    void Fit(const ScreenRoot& root) const;
    DrawPass PassOn(Canvas& canvas, const Affine& toPixels) const;
    std::shared_ptr<Texture> TakePicture(std::span<Camera* const> cameras, int width);
    void DrawCamera(const Camera& camera, DrawPass& pass);
    void DrawRoots(const Camera* camera, DrawPass& pass);
    void DrawWidgets(const SceneObject& object, DrawPass& pass);
    SceneObject* Hit(SceneObject& object, Vector2 place, uint32_t layers) const;

    Inject<Graphics> _graphics;
    Inject<World> _world;
    Canvas* _canvas = nullptr;
    Vector2 _size = Design;
    Rect _safeArea{0, 0, Design.X, Design.Y};
    Affine _toPixels;
    std::vector<ScreenRoot*> _roots;  // by order
    std::vector<Camera*> _cameras;    // by depth
    std::vector<Arranger*> _arrangers;
};

}  // namespace Engine
