#include "battle/view/BattleTextHandler.h"

#include "engine/Animator.h"
#include "engine/Log.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleTextHandler, FIELDS(_battleTexts), EVENTS())

const BattleText* BattleTextHandler::Find(BuffEffectType buff) const {
    for (const BattleText& text : _battleTexts)
        if (text.BuffEffectType == buff) return &text;
    return nullptr;
}

Ref<IAnimating> BattleTextHandler::ShowBattleText(BuffEffectType buff, DamageStatus status) {
    for (const BattleText& text : _battleTexts) text.Root->SetActive(false);
    const BattleText* shown = Find(buff);
    if (!shown) {
        Log::Error("Battle Text Buff Type {} is Not Available in the Battle Text Array", NameOf(buff));
        return nullptr;
    }
    if (status != DamageStatus::None) shown->Text->SetValue(shown->GetText(status, "BATTEL_TEXT"));
    shown->Root->SetActive(true);
    auto* animation = shown->Root->Get<BattleNumberAnimHandler>();
    animation->StartAnimating();
    shown->Root->Get<Animator>()->SetTrigger(NameOf(shown->AnimationStyle));
    return animation;
}

}  // namespace ZVK::Battle
