#pragma once

#include "engine/widgets/Image.h"

namespace Engine {

// Where the shown part of a filled image begins and how it grows.
enum class FillWay : uint8_t { Right, Left, Up, Down, Clockwise, Counterclockwise };
ENUM_NAMES(FillWay, Right, Left, Up, Down, Clockwise, Counterclockwise)

// A picture of which only a part is drawn: cut off straight, or like the hand of a clock that starts at the top. For
// cooldowns and for bars whose picture mustn't be stretched; other bars are a `ProgressBar`.
class FilledImage : public Image {
    COMPONENT(FilledImage, Image)
public:
    float Amount = 1;  // from 0 to 1
    FillWay Way = FillWay::Right;

protected:
    void DrawPicture(DrawPass& pass, const Picture* picture, const Affine& place, Vector2 size) override;
};

}  // namespace Engine
