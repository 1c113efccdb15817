#include "engine/Screen.h"

#include "engine/Camera.h"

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
    _toPixels = Affine::Scale({scale, scale});
    _size = pixels * (1 / scale);
    for (ScreenRoot* root : _roots) Fit(*root);
}

void Screen::Fit(const ScreenRoot& root) const { root.Object().SetRect({{0, 0}, {0, 0}, {0, 0}, _size}); }

bool Screen::IsDrawnBy(const ScreenRoot& root, const Camera* camera) const {
    return root.DrawnBy ? root.DrawnBy == camera && camera : !camera;
}

void Screen::Draw() {
    if (!_canvas) return;
    for (const Camera* camera : _cameras) DrawRoots(camera, camera->Layers);
    DrawRoots(nullptr, ~0u);
}

void Screen::DrawRoots(const Camera* camera, uint32_t layers) {
    DrawPass pass{*_canvas, _toPixels, 1, layers};
    for (const ScreenRoot* root : _roots)
        if (IsDrawnBy(*root, camera)) DrawWidgets(root->Object(), pass);
}

void Screen::DrawWidgets(const SceneObject& object, DrawPass& pass) {
    bool isShown = pass.Layers >> object.Layer & 1;
    if (isShown)
        for (Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled()) graphic->Draw(pass);
    for (const auto& child : object.Children())
        if (child->IsActiveInHierarchy()) DrawWidgets(*child, pass);
    if (isShown)
        for (Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled()) graphic->EndDraw(pass);
}

SceneObject* Screen::HitAt(Vector2 place) const {
    for (size_t i = _roots.size(); i-- > 0;)
        if (!_roots[i]->DrawnBy)
            if (SceneObject* hit = Hit(_roots[i]->Object(), place, ~0u)) return hit;
    for (size_t c = _cameras.size(); c-- > 0;)
        for (size_t i = _roots.size(); i-- > 0;)
            if (_roots[i]->DrawnBy == _cameras[c])
                if (SceneObject* hit = Hit(_roots[i]->Object(), place, _cameras[c]->Layers)) return hit;
    return nullptr;
}

SceneObject* Screen::Hit(SceneObject& object, Vector2 place, uint32_t layers) const {
    if (!object.IsActiveInHierarchy() || object.ToScreen().Determinant() == 0) return nullptr;
    Vector2 inside = object.ToScreen().Inverse() * place;
    for (const Graphic* graphic : object.Graphics())
        if (graphic->IsActiveAndEnabled() && !graphic->LetsThrough(inside)) return nullptr;
    auto& children = object.Children();
    for (size_t i = children.size(); i-- > 0;)
        if (SceneObject* hit = Hit(*children[i], place, layers)) return hit;
    if (layers >> object.Layer & 1)
        for (const Graphic* graphic : object.Graphics())
            if (graphic->IsActiveAndEnabled() && graphic->CatchesPointers && graphic->IsHit(inside)) return &object;
    return nullptr;
}

}  // namespace Engine
