#include "heroes/LevelCapView.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Image.h"

namespace ZVK {

DEFINE_COMPONENT(LevelCapView, FIELDS(Glow, Star), EVENTS())

void LevelCapView::SetView(bool root, bool glow, bool star) {
    Object().SetActive(root);
    Glow->SetEnabled(glow);
    Star->SetEnabled(star);
}

}  // namespace ZVK
