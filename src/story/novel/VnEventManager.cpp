#include "story/novel/VnEventManager.h"

#include "engine/Animator.h"
#include "engine/widgets/Image.h"
#include "story/novel/CharacterHandler.h"

namespace ZVK::Story {

DEFINE_COMPONENT(VnEventManager,
    FIELDS(_flowchartManager, _vnEvent, _vnEventAnim, _vnEventImage, _vnAsterisk, _vnAsteriskAnim),
    EVENTS(EnableEvent, DisableEvent, HideEvent, EnableAsterisk, DisableAsterisk, HideAsterisk))

void VnEventManager::EnableEvent(float picture) {
    _vnEventImage->Shown = _flowchartManager->Sprites().at(static_cast<size_t>(picture))->Sprite()->Shown;
    _vnEvent->SetActive(true);
    _vnEventAnim->SetBool("fadeOut", false);
}
void VnEventManager::DisableEvent() { _vnEventAnim->SetBool("fadeOut", true); }
void VnEventManager::HideEvent() { _vnEvent->SetActive(false); }

void VnEventManager::EnableAsterisk() {
    _vnAsterisk->SetActive(true);
    _vnAsteriskAnim->SetBool("fadeOut", false);
}
void VnEventManager::DisableAsterisk() { _vnAsteriskAnim->SetBool("fadeOut", true); }
void VnEventManager::HideAsterisk() { _vnAsterisk->SetActive(false); }

}  // namespace ZVK::Story
