#include "views/Garland.h"

#include "engine/SceneObject.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(Garland, FIELDS(_lists), EVENTS())

void Garland::LateUpdate() {
    float top = Object().ScreenArea().Y;
    bool isFree = std::ranges::none_of(_lists, [top](const Ref<SceneObject>& list) {
        return list->IsActiveInHierarchy() && list->ScreenArea().Bottom() > top;
    });
    Object().Opacity = isFree ? 1 : 0;
}

}  // namespace ZVK
