#include "engine/widgets/Image.h"

namespace Engine {

DEFINE_COMPONENT(Image, FIELDS(Shown, KeepsAspect, Blending), EVENTS())

void Image::SetNativeSize() {
    if (Shown) Object().SetSize(Shown->Size);
}

void Image::TakeState(const Component& original) {
    Graphic::TakeState(original);
    Shown = static_cast<const Image&>(original).Shown;
}

void Image::Draw(DrawPass& pass) {
    if (Tint.A * pass.Opacity <= 0) return;
    Vector2 size = Object().Size();
    Affine place = PlaceIn(pass);
    if (!Shown) return pass.Target.Fill(place, size, TintIn(pass), Blending);
    if (KeepsAspect && Shown->Size.X > 0 && Shown->Size.Y > 0) {
        float scale = std::min(size.X / Shown->Size.X, size.Y / Shown->Size.Y);
        Vector2 fitted = Shown->Size * scale;
        place = place * Affine::Move((size - fitted) * 0.5f);
        size = fitted;
    }
    pass.Target.Draw(*Shown, place, size, TintIn(pass), Blending);
}

}  // namespace Engine
