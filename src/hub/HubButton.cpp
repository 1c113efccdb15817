#include "hub/HubButton.h"

#include "engine/Animator.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace ZVK {

DEFINE_COMPONENT(
    HubButton, FIELDS(_button, _faded, _whenLocked, _fadedOpacity, _badge, _count, _whenLit, _whenDark), EVENTS())

void HubButton::SetLocked(bool isLocked) {
    _isLocked = isLocked;
    for (const auto& part : _whenLocked) part->SetActive(isLocked);
    for (const auto& part : _faded) part->Opacity = isLocked ? _fadedOpacity : 1;
    ShowBadge();
}

void HubButton::SetNotification(int count) {
    _waiting = count;
    if (_count) _count->SetValue(std::to_string(count));
    ShowBadge();
}

void HubButton::ShowBadge() {
    if (_badge) _badge->SetActive(_waiting > 0 && !_isLocked);
}

void HubButton::SetLit(bool isLit) {
    for (const auto& part : _whenLit) {
        if (part->IsActive() == isLit) continue;
        part->SetActive(isLit);
        auto* animator = part->Get<Animator>();
        if (!animator || !isLit) continue;
        animator->SetKeepsState(true);  // it doesn't come once more when the whole bar was away
        animator->Restart();
    }
    for (const auto& part : _whenDark) part->SetActive(!isLit);
}

}  // namespace ZVK
