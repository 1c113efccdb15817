#pragma once

#include "battle/view/BattleNumberAnimHandler.h"
#include "battle/view/DamageStatus.h"
#include "engine/widgets/Text.h"

namespace ZVK::Battle {

// How a buff is announced in words. The root has the clips.
struct BattleText : DamageStatusInfo {
    NumberAnimationStyle AnimationStyle = NumberAnimationStyle::AttackJump;
    Ref<SceneObject> Root;
    Ref<Engine::Text> Text;
    RECORD_OF(BattleText, DamageStatusInfo, AnimationStyle, Root, Text)
};

// A text that rises over a figure, such as "Stunned".
class BattleTextHandler : public Component {
    COMPONENT(BattleTextHandler, Component)
public:
    bool HasBuffEffectType(BuffEffectType buff) const { return Find(buff) != nullptr; }
    // Null, with an error in the log, for a buff that has no entry.
    Ref<IAnimating> ShowBattleText(BuffEffectType buff, DamageStatus status);

private:
    const BattleText* Find(BuffEffectType buff) const;

    std::vector<BattleText> _battleTexts;
};

}  // namespace ZVK::Battle
