#include "engine/TriggerBox.h"

#include "engine/World.h"

#include <algorithm>
#include <limits>

namespace Engine {

DEFINE_COMPONENT(TriggerBox, FIELDS(Center, Size), EVENTS())

void TriggerBox::OnEnable() { _world->_boxes.push_back(this); }
void TriggerBox::OnDisable() {
    std::erase(_world->_boxes, this);
    _touched.clear();
}

float TriggerBox::HitBy(Vector3 from, Vector3 way) const {
    Matrix toBox = Object().ToWorld().Inverse();
    from = toBox * from - Center;
    way = toBox.Turn(way);
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    auto cut = [&](float from, float way, float size) {
        if (way == 0) {
            if (std::abs(from) > size / 2) leave = -1;
            return;
        }
        float one = (-size / 2 - from) / way, other = (size / 2 - from) / way;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
    };
    cut(from.X, way.X, Size.X);
    cut(from.Y, way.Y, Size.Y);
    cut(from.Z, way.Z, Size.Z);
    return enter <= leave ? enter : -1;
}

bool TriggerBox::Touches(const TriggerBox& other) const {
    auto reach = [](const TriggerBox& box) {
        const Matrix& place = box.Object().ToWorld();
        auto along = [&box](float x, float y, float z) {
            return (std::abs(x) * box.Size.X + std::abs(y) * box.Size.Y + std::abs(z) * box.Size.Z) / 2;
        };
        return Vector3(along(place.AxisX.X, place.AxisY.X, place.AxisZ.X),
            along(place.AxisX.Y, place.AxisY.Y, place.AxisZ.Y), along(place.AxisX.Z, place.AxisY.Z, place.AxisZ.Z));
    };
    Vector3 gap = Object().ToWorld() * Center - other.Object().ToWorld() * other.Center;
    Vector3 room = reach(*this) + reach(other);
    return std::abs(gap.X) <= room.X && std::abs(gap.Y) <= room.Y && std::abs(gap.Z) <= room.Z;
}

void TriggerBox::FixedUpdate() {
    auto tell = [this](TriggerBox& other, void (ITouchTarget::*what)(SceneObject&)) {
        auto& components = Object().Components();
        for (size_t i = 0; i < components.size(); ++i)
            if (auto target = dynamic_cast<ITouchTarget*>(components[i].get()))
                if (components[i]->IsActiveAndEnabled()) (target->*what)(other.Object());
    };
    std::swap(_touched, _touchedBefore);
    _touched.clear();
    for (TriggerBox* box : _world->_boxes)
        if (box != this && Touches(*box)) _touched.push_back(box);
    for (size_t i = 0; i < _touchedBefore.size(); ++i)
        if (TriggerBox* box = _touchedBefore[i].get())
            if (std::find(_touched.begin(), _touched.end(), box) == _touched.end())
                tell(*box, &ITouchTarget::OnTouchEnd);
    for (size_t i = 0; i < _touched.size(); ++i)
        if (TriggerBox* box = _touched[i].get()) tell(*box, &ITouchTarget::OnTouch);
}

}  // namespace Engine
