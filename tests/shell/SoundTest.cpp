#include "battle/view/BattleScreenSignals.h"
#include "quests/errands/ErrandSignals.h"

#include <gtest/gtest.h>

namespace ZVK {

// What players hear when these are fired, whoever fires them.
TEST(Sounds, BelongToTheirSignals) {
    auto sounds = [](const ISignal& signal, std::string_view name) { EXPECT_EQ(signal.SoundName(), name); };
    sounds(BackFromBattleSignal(), "SFX_ButtonCancel");
    sounds(ZiviEnergyFullSignal(), "SFX_Skill_Ready");
    sounds(ZiviReadyActiveSkillSignal(), "SFX_Skill_Activated");
    sounds(ZiviCastActiveSkillSignal(), "SFX_Skill_Casted");
    sounds(ErrandZiviSelectedSignal(nullptr), "SFX_ItemEquip");
    sounds(ErrandZiviUnselectedSignal(nullptr), "SFX_ItemUnequip");
    sounds(ErrandDeploySignal(), "SFX_ZiviSelect");
    sounds(ErrandDetailBackSignal(), "SFX_ScreenBack");
    sounds(ErrandSpeedUpSuccessSignal(""), "SFX_StorePurchaseIap");
}

}  // namespace ZVK
