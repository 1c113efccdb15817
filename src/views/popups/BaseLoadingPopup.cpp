#include "views/popups/BaseLoadingPopup.h"

namespace ZVK {

DEFINE_COMPONENT(BaseLoadingPopup, FIELDS(), EVENTS(FadeInFinished))

void BaseLoadingPopup::Update() {
    if (!FadeInComplete || !ProcessComplete) return;
    FadeInComplete = ProcessComplete = false;
    FadeOut();
}

}  // namespace ZVK
