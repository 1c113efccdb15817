/*
 * Keeps a battle's setup by slot: heroes go in as copies, and their maximum health is read back
 * from those copies, not from the originals.
 */
#include "simulation/BattleInfo.h"

namespace ZVK::Battle {

void BattleInfo::Add(const HeroDetailStat* hero, int idx, std::optional<HeroInfoModifier> modifier,
    const std::optional<HeroStatMultiplier>& multiplier) {
    if (idx < 0 || idx >= SlotCount) return;
    _participants[idx] = hero ? hero->Copy(multiplier) : nullptr;
    // Written for a null hero too, so no former modifier stays behind.
    _modifiers[idx] = modifier;
}

std::array<int, SlotCount> BattleInfo::GetMaxHealthList() const {
    std::array<int, SlotCount> list{};
    for (size_t i = 0; i < list.size(); ++i)
        if (_participants[i]) list[i] = _participants[i]->BattleStat.PrimaryStat.Health;
    return list;
}

}  // namespace ZVK::Battle
