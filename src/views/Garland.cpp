#include "views/Garland.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(Garland, FIELDS(_lists), EVENTS())

bool Garland::Arrange() {
    constexpr float slack = 42;  // the string hangs higher at its ends, and lists end with some room
    float top = Object().ScreenArea().Y + slack;
    bool isFree = std::ranges::none_of(_lists, [top](const Ref<SceneObject>& list) {
        return list->IsActiveInHierarchy() && list->ScreenArea().Bottom() > top;
    });
    Object().Opacity = isFree ? 1 : 0;
    return false;
}

}  // namespace ZVK
