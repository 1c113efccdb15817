/*
 * Fills a slot in the base setup and in the two arrays beside it, which must stay in step.
 */
#include "battle/FrontBattleInfo.h"

namespace ZVK::Battle {

void FrontBattleInfo::Add(const Hero::HeroFrontDetail* hero, int idx, std::optional<HeroInfoModifier> modifier,
    const std::optional<HeroStatMultiplier>& multiplier, Shared::NPCType type) {
    // Checked first, as the index goes straight into the arrays.
    if (idx < 0 || idx >= SlotCount) return;
    BattleInfo::Add(hero ? hero->HeroDetail.get() : nullptr, idx, modifier, multiplier);
    _types[idx] = type;
    _equipments[idx] = hero ? hero->Equipments() : EquipmentSlots();
}

}  // namespace ZVK::Battle
