#include "engine/widgets/Arranger.h"

#include "engine/Screen.h"

namespace Engine {

DEFINE_COMPONENT(Arranger, FIELDS(), EVENTS())

void Arranger::Rebuild() { _screen->Arrange(); }
void Arranger::OnEnable() { _screen->_arrangers.push_back(this); }
void Arranger::OnDisable() { std::erase(_screen->_arrangers, this); }

namespace {

// The widget's corner when its position is 0.
Vector2 RestOf(const SceneObject& widget) {
    const RectPose& rect = widget.GetRect();
    Vector2 outer = widget.Parent() ? widget.Parent()->Size() : Vector2();
    return outer * (rect.AnchorMin + (rect.AnchorMax - rect.AnchorMin) * rect.Pivot) - widget.Size() * rect.Pivot;
}

}  // namespace

Vector2 CornerOf(const SceneObject& widget) { return RestOf(widget) + widget.Position().Flat(); }

bool MoveCorner(SceneObject& widget, Vector2 corner) {
    Vector2 position = corner - RestOf(widget);
    if (position == widget.Position().Flat()) return false;
    widget.SetPosition({position.X, position.Y, widget.Position().Z});
    return true;
}

bool Spot::Put(SceneObject& widget, Vector2 corner) {
    Vector2 position = corner - RestOf(widget);
    // A new size has moved the widget, too.
    if (_widget == &widget && _position == position && _size == widget.Size()) return false;
    _widget = &widget;
    _position = position;
    _size = widget.Size();
    return MoveCorner(widget, corner);
}

bool Resize(SceneObject& widget, Vector2 size) {
    Vector2 difference = widget.Size() - size;
    if (std::abs(difference.X) < 0.01f && std::abs(difference.Y) < 0.01f) return false;  // what rounding leaves
    widget.SetSize(size);
    return true;
}

}  // namespace Engine
