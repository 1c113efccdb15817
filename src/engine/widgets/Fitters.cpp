#include "engine/widgets/Fitters.h"

#include "engine/Screen.h"
#include "engine/widgets/Image.h"

namespace Engine {

DEFINE_COMPONENT(FitToContent, FIELDS(Across, Down), EVENTS())
DEFINE_COMPONENT(AspectFitter, FIELDS(Ratio, Way), EVENTS())
DEFINE_COMPONENT(SafeArea, FIELDS(), EVENTS())

bool FitToContent::Arrange() {
    if (!_content) _content = Object().Get<IMeasured>();
    if (!_content) return false;
    Vector2 size = Object().Size(), needed = _content->NeededSize(Across ? 0 : size.X);
    return Resize(Object(), {Across ? needed.X : size.X, Down ? needed.Y : size.Y});
}

bool AspectFitter::Arrange() {
    float ratio = Ratio;
    if (ratio <= 0) {
        if (!_image) _image = Object().Get<Image>();
        if (!_image || !_image->Shown || _image->Shown->Size.Y <= 0) return false;
        ratio = _image->Shown->Size.X / _image->Shown->Size.Y;
    }
    Vector2 size = Object().Size();
    bool widthCounts = Way == AspectWay::WidthCounts;
    if (Way == AspectWay::Inside || Way == AspectWay::Cover) {
        if (!Object().Parent()) return false;
        size = Object().Parent()->Size();
        bool isTall = size.X < size.Y * ratio;  // the parent, beside the widget
        widthCounts = isTall == (Way == AspectWay::Inside);
    }
    return Resize(Object(), widthCounts ? Vector2{size.X, size.X / ratio} : Vector2{size.Y * ratio, size.Y});
}

bool SafeArea::Arrange() {
    Rect area = _screen->SafeArea();
    bool hasMoved = Resize(Object(), area.Size());
    return _spot.Put(Object(), {area.X, area.Y}) || hasMoved;
}

}  // namespace Engine
