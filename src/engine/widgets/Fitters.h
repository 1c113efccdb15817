#pragma once

#include "engine/widgets/Arranger.h"

namespace Engine {

class Image;

// Makes its widget as large as what it holds: a text, a row, a column or a grid on the same object.
class FitToContent : public Arranger {
    COMPONENT(FitToContent, Arranger)
public:
    bool Across = false;
    bool Down = true;
    bool Arrange() override;

private:
    const IMeasured* _content = nullptr;
};

enum class AspectWay : uint8_t {
    Inside,        // as large as fits into the parent
    Cover,         // as small as covers the parent, for backgrounds
    WidthCounts,   // the height follows the width
    HeightCounts,  // the width follows the height
};
ENUM_NAMES(AspectWay, Inside, Cover, WidthCounts, HeightCounts)

// Keeps its widget's shape, whatever the screen is like.
class AspectFitter : public Arranger {
    COMPONENT(AspectFitter, Arranger)
public:
    float Ratio = 0;  // width by height; 0 takes that of the image on the same object
    AspectWay Way = AspectWay::Inside;
    bool Arrange() override;

private:
    const Image* _image = nullptr;
};

// Keeps its widget within what no notch or rounded corner of the device covers. It stands on a direct child of a
// screen.
class SafeArea : public Arranger {
    COMPONENT(SafeArea, Arranger)
public:
    bool Arrange() override;

private:
    Spot _spot;
};

}  // namespace Engine
