#include "heroes/ZiviDetailCharHandler.h"

#include "engine/Animator.h"
#include "engine/ParticleSystem.h"
#include "heroes/ZiviDetailCharacterView.h"

namespace ZVK {

DEFINE_COMPONENT(ZiviDetailCharHandler,
    FIELDS(ZiviDetailCharacter, _backgrounds, _levelUpVfx, _levelUpRepeatableVfx, _animator), EVENTS())

void ZiviDetailCharHandler::DisplayBackground(Hero::FactionType faction) {
    for (size_t i = 0; i < _backgrounds.size(); ++i)
        _backgrounds[i]->SetActive(static_cast<int>(i) + 1 == static_cast<int>(faction));
}

void ZiviDetailCharHandler::PlayZiviViewFadeAnimation(bool isFadeIn) {
    _animator->SetTrigger(isFadeIn ? "ZiviViewFadeIn" : "ZiviViewFadeOut");
}

void ZiviDetailCharHandler::Flip() {
    if (ZiviDetailCharacter->Object().IsActiveInHierarchy()) ZiviDetailCharacter->Flip();
}

// Under a quick finger no more than that fly at once, or they would flicker.
void ZiviDetailCharHandler::PlayLevelUpVfx() { _levelUpVfx->Emit(30 - static_cast<int>(_levelUpVfx->Live().size())); }

void ZiviDetailCharHandler::PlayLevelUpRepeatableVfx() {
    if (!_levelUpRepeatableVfx->IsPlaying()) _levelUpRepeatableVfx->Play();
}

void ZiviDetailCharHandler::StopLevelUpRepeatableVfx() { _levelUpRepeatableVfx->Stop(); }

}  // namespace ZVK
