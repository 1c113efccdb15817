#include "battle/view/BattleNumberAnimHandler.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleNumberAnimHandler, FIELDS(_label), EVENTS(AnimationEnd))

void BattleNumberAnimHandler::AnimationEnd() {
    _isDoneAnimating = true;
    (_label ? *_label : Object()).SetActive(false);
}

void BattleNumberAnimHandler::OnDisable() {
    if (Object().IsActive()) return AnimationEnd();  // something around it was hidden: its clip won't go on
    _isDoneAnimating = true;
}

}  // namespace ZVK::Battle
