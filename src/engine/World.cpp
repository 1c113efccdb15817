#include "engine/World.h"

#include "engine/Camera.h"
#include "engine/Theme.h"
#include "engine/TriggerBox.h"

#include <algorithm>
#include <tuple>

namespace Engine {

DEFINE_COMPONENT(WorldGraphic, FIELDS(SortingOrder, PixelsPerUnit), EVENTS())
DEFINE_COMPONENT(SpriteRenderer, FIELDS(Flash, FlashColor), EVENTS())
DEFINE_COMPONENT(WorldText, FIELDS(_value, _style), EVENTS())

void WorldGraphic::OnEnable() {
    if (!Object().IsWidget()) _world->_graphics.push_back(this);
}
void WorldGraphic::OnDisable() { std::erase(_world->_graphics, this); }

void SpriteRenderer::Draw(DrawPass& pass) {
    const Picture* picture = Current();
    if (!picture || Object().IsWidget()) return;
    float scale = 1 / PixelsPerUnit;
    Affine place = PlaceIn(pass) * Affine::Scale({scale, -scale}) * Affine::Move(-(picture->Size * picture->Pivot));
    if (!pass.Sees(place, picture->Around(picture->Size))) return;
    Color tint = TintIn(pass) * Color(Brightness, Brightness, Brightness);
    pass.Target.Draw(*picture, place, picture->Size, tint, Blending);
    if (Flash <= 0) return;
    Color flash = FlashColor.WithAlpha(FlashColor.A * Flash * Tint.A * pass.Opacity);
    pass.Target.Draw(_pictures->InLook(*picture, PictureLook::White), place, picture->Size, flash, Blending);
}

void WorldText::SetValue(std::string value) {
    if (value == _value) return;
    _value = std::move(value);
    _blockScale = 0;
}

void WorldText::Draw(DrawPass& pass) {
    if (_value.empty() || Object().IsWidget()) return;
    float scale = 1 / PixelsPerUnit;
    Affine place = PlaceIn(pass) * Affine::Scale({scale, -scale});
    // Set anew only when it has come much nearer, or gone: in between it is stretched.
    float sharpness = std::max(0.25f, std::round(std::abs(place.XX) * 4) / 4);
    if (sharpness != _blockScale)
        _block = _graphics->SetText(_value, _theme->GetStyle(_style), 0, TextAlign::Center, false, sharpness);
    _blockScale = sharpness;
    place = place * Affine::Move(-(_block.Size * 0.5f));
    if (_block.Drawn.Pixels && pass.Sees(place, {0, 0, _block.Size.X, _block.Size.Y}))
        pass.Target.Draw(_block.Drawn, place * Affine::Move(_block.Offset), _block.Drawn.Size, TintIn(pass), Blending);
}

void World::Draw(const Camera& camera, DrawPass& pass) {
    Matrix toCamera = camera.Object().ToWorld().Inverse();
    _seen.clear();
    for (size_t i = 0; i < _graphics.size(); ++i) {
        const SceneObject& object = _graphics[i]->Object();
        float distance = (toCamera * object.ToWorld().Origin).Z;
        if (camera.Layers >> object.Layer & 1 && camera.Sees(distance)) _seen.push_back({_graphics[i], i, distance});
    }
    std::sort(_seen.begin(), _seen.end(), [](const Seen& a, const Seen& b) {
        return std::tuple(a.Shown->SortingOrder, -a.Distance, a.Place) <
               std::tuple(b.Shown->SortingOrder, -b.Distance, b.Place);
    });
    pass.Seeing = &camera;
    for (const Seen& seen : _seen) {
        pass.Opacity = 1;
        for (const SceneObject* at = &seen.Shown->Object(); at; at = at->Parent()) pass.Opacity *= at->Opacity;
        if (pass.Opacity > 0) seen.Shown->Draw(pass);
    }
    pass.Seeing = nullptr;
    pass.Opacity = 1;
}

SceneObject* World::HitBy(Vector3 from, Vector3 way, uint32_t layers, float farthest) const {
    SceneObject* nearest = nullptr;
    for (const TriggerBox* box : _boxes) {
        float distance = layers >> box->Object().Layer & 1 ? box->HitBy(from, way) : -1;
        if (distance < 0 || distance > farthest) continue;
        farthest = distance;
        nearest = &box->Object();
    }
    return nearest;
}

}  // namespace Engine
