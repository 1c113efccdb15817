#include "battle/view/BattleNumberAnimHandler.h"

#include "engine/Animator.h"
#include "engine/Time.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleNumberAnimHandler, FIELDS(_label), EVENTS(AnimationEnd))

void BattleNumberAnimHandler::StartAnimating() {
    _isDoneAnimating = false;
    _startedAt = _time->Now;
}

bool BattleNumberAnimHandler::DoneAnimating() const {
    if (_isDoneAnimating) return true;
    // When the clip would have ended at the battle's speed. Like its own end, that counts from the next frame on.
    double played = _time->Now - static_cast<double>(_time->Delta) - _startedAt;
    return played >= static_cast<double>(Object().Get<Animator>()->ClipLength());
}

void BattleNumberAnimHandler::AnimationEnd() {
    _isDoneAnimating = true;
    (_label ? *_label : Object()).SetActive(false);
}

void BattleNumberAnimHandler::OnDisable() {
    if (Object().IsActive()) return AnimationEnd();  // something around it was hidden: its clip won't go on
    _isDoneAnimating = true;
}

}  // namespace ZVK::Battle
