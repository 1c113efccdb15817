#include "engine/widgets/Image.h"

namespace Engine {

DEFINE_COMPONENT(Image, FIELDS(Shown, Look, KeepsAspect, Blending), EVENTS())

void Image::ShowOrHide(Sprite sprite) {
    Object().SetActive(sprite != nullptr);
    Shown = std::move(sprite);
}

void Image::ShowTexture(std::shared_ptr<Texture> texture) {
    if (!texture) return void(Shown = nullptr);
    auto picture = std::make_shared<Picture>();
    picture->Source = {0, 0, static_cast<float>(texture->Width), static_cast<float>(texture->Height)};
    picture->Size = picture->Source.Size();
    picture->Pixels = std::move(texture);
    Shown = picture;
}

void Image::TakeState(const Component& original) {
    Graphic::TakeState(original);
    auto& other = static_cast<const Image&>(original);
    Shown = other.Shown;
    Look = other.Look;
}

const Picture* Image::Current() const {
    const Picture* picture = Instead ? Instead.get() : Shown.get();
    return picture && Look != PictureLook::Plain ? &_pictures->InLook(*picture, Look) : picture;
}

void Image::Draw(DrawPass& pass) {
    if (Tint.A * pass.Opacity <= 0) return;
    const Picture* picture = Current();
    Vector2 size = Object().Size();
    Affine place = PlaceIn(pass);
    if (!pass.Sees(place, picture ? picture->Around(size) : Rect{0, 0, size.X, size.Y})) return;
    if (picture && KeepsAspect && picture->Size.X > 0 && picture->Size.Y > 0) {
        float scale = std::min(size.X / picture->Size.X, size.Y / picture->Size.Y);
        Vector2 fitted = picture->Size * scale;
        place = place * Affine::Move((size - fitted) * 0.5f);
        size = fitted;
    }
    DrawPicture(pass, picture, place, size);
}

void Image::DrawPicture(DrawPass& pass, const Picture* picture, const Affine& place, Vector2 size) {
    if (picture)
        pass.Target.Draw(*picture, place, size, TintIn(pass), Blending);
    else
        pass.Target.Fill(place, size, TintIn(pass), Blending);
}

}  // namespace Engine
