#include "battle/view/BattleNumberAnimHandler.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleNumberAnimHandler, FIELDS(_label), EVENTS(AnimationEnd))

void BattleNumberAnimHandler::AnimationEnd() {
    _isDoneAnimating = true;
    (_label ? *_label : Object()).SetActive(false);
}

}  // namespace ZVK::Battle
