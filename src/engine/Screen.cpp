#include "engine/Screen.h"

#include "engine/Camera.h"
#include "engine/Pointer.h"
#include "engine/World.h"
#include "engine/widgets/Arranger.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(ScreenRoot, FIELDS(Order, DrawnBy), EVENTS())

void ScreenRoot::OnEnable() {
    auto& roots = _screen->_roots;
    roots.insert(std::upper_bound(roots.begin(), roots.end(), this,
                     [](const ScreenRoot* a, const ScreenRoot* b) { return a->Order < b->Order; }),
        this);
    _screen->Fit(*this);
}
void ScreenRoot::OnDisable() { std::erase(_screen->_roots, this); }

void Screen::SetCanvas(Canvas& canvas) {
    _canvas = &canvas;
    Vector2 pixels = canvas.Size();
    float scale = std::min(pixels.X / Design.X, pixels.Y / Design.Y);
    _size = pixels * (1 / scale);
    _size.X = std::min(_size.X, Widest);
    // Whole pixels, or all that is drawn would lie between them.
    float left = std::round((pixels.X - _size.X * scale) / 2);
    _toPixels = Affine::Move({left, 0}) * Affine::Scale({scale, scale});
    _safeArea = {0, 0, _size.X, _size.Y};
    for (ScreenRoot* root : _roots) Fit(*root);
    Resized();
}

void Screen::Fit(const ScreenRoot& root) const { root.Object().SetRect({{0, 0}, {0, 0}, {0, 0}, _size}); }

void Screen::Arrange() {
    // What is arranged further down may change the size of what lies above, and the other way round. The ones that woke
    // last mostly lie further down; a few turns settle the rest.
    bool hasMoved = true;
    for (int turn = 0; hasMoved && turn < 10; ++turn) {
        hasMoved = false;
        for (size_t i = _arrangers.size(); i-- > 0;)
            if (i < _arrangers.size() && _arrangers[i]->GetLife()) hasMoved |= _arrangers[i]->Arrange();
    }
}

void Screen::Draw() {
    if (!_canvas) return;
    Arrange();
    DrawPass pass = PassOn(*_canvas, _toPixels);
    for (const Camera* camera : _cameras) DrawCamera(*camera, pass);
    DrawRoots(nullptr, pass);
}

DrawPass Screen::PassOn(Canvas& canvas, const Affine& toPixels) const {
    Vector2 size = canvas.Size();
    return {canvas, toPixels, 1, ~0u, {0, 0, size.X, size.Y}, PixelsPerUnit()};
}

std::shared_ptr<Texture> Screen::TakePicture(std::span<Camera* const> cameras, int width) {
    float scale = width > 0 ? static_cast<float>(width) / _size.X : PixelsPerUnit();
    auto pixels = [scale](float length) { return static_cast<int>(std::lround(length * scale)); };
    std::shared_ptr<Texture> picture = _graphics->MakeTarget(pixels(_size.X), pixels(_size.Y));
    if (!picture) return nullptr;
    std::shared_ptr<Canvas> canvas = _graphics->CanvasOf(picture);
    canvas->Clear({0, 0, 0, 1});
    DrawPass pass = PassOn(*canvas, Affine::Scale({scale, scale}));
    for (const Camera* camera : cameras) DrawCamera(*camera, pass);
    return picture;
}

void Screen::DrawCamera(const Camera& camera, DrawPass& pass) {
    pass.Layers = camera.Layers;
    _world->Draw(camera, pass);
    DrawRoots(&camera, pass);
    pass.Layers = ~0u;
}

void Screen::DrawRoots(const Camera* camera, DrawPass& pass) {
    for (const ScreenRoot* root : _roots)
        if (root->DrawnBy == camera) DrawWidgets(root->Object(), pass);
}

void Screen::DrawWidgets(const SceneObject& object, DrawPass& pass) {
    if (object.Opacity <= 0) return;
    float around = pass.Opacity;
    Affine toPixels = pass.ToPixels;
    pass.Opacity *= object.Opacity;
    if (object.DrawnScale != 1) {
        Vector2 middle = object.ToScreen() * (object.Size() * 0.5f), scale{object.DrawnScale, object.DrawnScale};
        pass.ToPixels = toPixels * Affine::Move(middle) * Affine::Scale(scale) * Affine::Move(-middle);
    }
    bool isShown = pass.Layers >> object.Layer & 1;
    if (isShown)
        for (Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled()) graphic->Draw(pass);
    for (const auto& child : object.Children())
        if (child->IsActiveInHierarchy() && child->IsWidget()) DrawWidgets(*child, pass);
    if (isShown)
        for (Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled()) graphic->EndDraw(pass);
    pass.Opacity = around;
    pass.ToPixels = toPixels;
}

static bool TakesPointers(const SceneObject& object) {
    return std::ranges::any_of(object.Components(), [](const auto& component) {
        return dynamic_cast<IPressTarget*>(component.get()) || dynamic_cast<IDragTarget*>(component.get());
    });
}

SceneObject* Screen::HitAt(Vector2 place) const {
    for (size_t i = _roots.size(); i-- > 0;)
        if (!_roots[i]->DrawnBy)
            if (SceneObject* hit = Hit(_roots[i]->Object(), place, ~0u)) return hit;
    for (size_t c = _cameras.size(); c-- > 0;) {
        for (size_t i = _roots.size(); i-- > 0;)
            if (_roots[i]->DrawnBy == _cameras[c])
                if (SceneObject* hit = Hit(_roots[i]->Object(), place, _cameras[c]->Layers)) return hit;
        if (SceneObject* hit = _cameras[c]->HitAt(place)) return hit;
    }
    return nullptr;
}

SceneObject* Screen::Hit(SceneObject& object, Vector2 place, uint32_t layers) const {
    if (!object.IsActiveInHierarchy() || !object.IsWidget() || object.ToScreen().Determinant() == 0) return nullptr;
    Vector2 inside = object.ToScreen().Inverse() * place;
    for (const Graphic* graphic : object.Graphics())
        if (graphic->IsActiveAndEnabled() && !graphic->LetsThrough(inside)) return nullptr;
    auto& children = object.Children();
    for (size_t i = children.size(); i-- > 0;)
        if (SceneObject* hit = Hit(*children[i], place, layers)) return hit;
    if (layers >> object.Layer & 1)
        for (const Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled() && graphic->IsHit(inside) &&
                (graphic->CatchesPointers || TakesPointers(object)))
                return &object;
    return nullptr;
}

}  // namespace Engine
