#include "foundation/StarView.h"

#include "engine/widgets/Image.h"

namespace ZVK {

DEFINE_COMPONENT(StarView, FIELDS(_starBronze), EVENTS())

void StarView::Initialize() {
    if (std::exchange(_isInitialized, true)) return;
    _image = Object().Get<Image>();
    _image->Shown = _starBronze;
}

void StarView::SetView(Sprite star) {
    Initialize();
    _image->Shown = std::move(star);
}

}  // namespace ZVK
