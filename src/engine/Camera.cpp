#include "engine/Camera.h"

#include "engine/World.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(Camera, FIELDS(Layers, Depth, IsOrthographic, HalfHeight, FieldOfView), EVENTS())

void Camera::OnEnable() {
    _window = Object().GetAbove<WorldWindow>();
    if (_window) {
        _window->_camera = this;
        return;
    }
    auto& cameras = _screen->_cameras;
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), this,
                       [](const Camera* a, const Camera* b) { return a->Depth < b->Depth; }),
        this);
}
void Camera::OnDisable() { std::erase(_screen->_cameras, this); }

Rect Camera::View() const {
    if (_window) return _window->Object().ScreenArea();
    // A taller screen sees more above and below, and as much across.
    Vector2 screen = _screen->Size();
    float height = std::min(screen.Y, screen.X * 16 / 9);
    return {0, (screen.Y - height) / 2, screen.X, height};
}

float Camera::PixelsPerUnit(float distance) const {
    float halfHeight = HalfHeight;
    if (!IsOrthographic) halfHeight = std::max(distance, Nearest) * std::tan(FieldOfView * 0.00872664626f);
    return View().Height / 2 / halfHeight;
}

Vector3 Camera::WorldToScreen(Vector3 place) const {
    Vector3 seen = Object().ToWorld().Inverse() * place;
    float scale = PixelsPerUnit(seen.Z);
    Vector2 middle = View().Center();
    return {middle.X + seen.X * scale, middle.Y - seen.Y * scale, seen.Z};
}

Affine Camera::ToScreen(const Matrix& thing) const {
    Matrix seen = Object().ToWorld().Inverse() * thing;
    float scale = PixelsPerUnit(seen.Origin.Z);
    Vector2 middle = View().Center();
    return {seen.AxisX.X * scale, seen.AxisY.X * scale, -seen.AxisX.Y * scale, -seen.AxisY.Y * scale,
        middle.X + seen.Origin.X * scale, middle.Y - seen.Origin.Y * scale};
}

SceneObject* Camera::HitAt(Vector2 place, uint32_t layers, float farthest) const {
    Vector3 from = ScreenToWorld({place.X, place.Y, Nearest}), way = ScreenToWorld({place.X, place.Y, 1}) - from;
    return _world->HitBy(from, way * (1 / way.Length()), layers & Layers, farthest);
}

std::shared_ptr<Texture> Camera::TakePicture(int width) {
    Camera* self = this;
    return _screen->TakePicture({&self, 1}, width);
}

Vector3 Camera::ScreenToWorld(Vector3 place) const {
    float scale = PixelsPerUnit(place.Z);
    Vector2 middle = View().Center();
    return Object().ToWorld() * Vector3((place.X - middle.X) / scale, (middle.Y - place.Y) / scale, place.Z);
}

// ---- Windows

DEFINE_COMPONENT(WorldWindow, FIELDS(), EVENTS())

void WorldWindow::Draw(DrawPass& pass) {
    if (!_camera || !_camera->IsActiveAndEnabled()) return;
    float around = pass.Opacity;
    _world->Draw(*_camera, pass);
    pass.Opacity = around;
}

}  // namespace Engine
