#include "engine/widgets/Mask.h"

namespace Engine {

DEFINE_COMPONENT(Mask, FIELDS(), EVENTS())

void Mask::Draw(DrawPass& pass) {
    Vector2 size = Object().Size();
    Rect area = PlaceIn(pass).Bounds({0, 0, size.X, size.Y});
    _around = pass.Visible;
    pass.Visible = pass.Visible.Intersect(area);
    pass.Target.PushClip(area);
}

void Mask::EndDraw(DrawPass& pass) {
    pass.Target.PopClip();
    pass.Visible = _around;
}

}  // namespace Engine
