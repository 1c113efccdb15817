#pragma once

#include "engine/Graphic.h"
#include "engine/Pictures.h"

namespace Engine {

// A picture that fills its widget, or plain colour when there is none. One with borders keeps them; `KeepsAspect` fits
// it in instead of stretching it.
class Image : public Graphic {
    COMPONENT(Image, Graphic)
public:
    Sprite Shown;
    Sprite Instead;  // drawn in its place while it is set: a button's face while it is pressed
    PictureLook Look = PictureLook::Plain;
    bool KeepsAspect = false;
    Blend Blending = Blend::Normal;

    void ShowOrHide(Sprite sprite);  // hides its object without one: it would be a plain area

    // Shows what a camera or somebody else draws into a texture.
    void ShowTexture(std::shared_ptr<Texture> texture);
    void Draw(DrawPass& pass) override;
    void TakeState(const Component& original) override;

protected:
    // What is drawn now, or null for plain colour.
    const Picture* Current() const;
    // Draws `picture`, or plain colour without one, over `size` from the upper left corner of `place`.
    virtual void DrawPicture(DrawPass& pass, const Picture* picture, const Affine& place, Vector2 size);

    Inject<Pictures> _pictures;
};

}  // namespace Engine
