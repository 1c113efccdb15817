#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "simulation/BattleInfo.h"

namespace ZVK::Battle {

// A battle's setup as the modes and the battle screen use it: also with the rank of each enemy and with what the heroes
// wear. A mode puts the enemies on the right side, the formation screen the player's party on the left. A mode may
// derive its own from it, with what else it needs to know when the battle is over.
class FrontBattleInfo : public BattleInfo {
public:
    using EquipmentSlots = Hero::HeroFrontDetail::EquipmentSlots;
    using BattleInfo::BattleInfo;

    // As BattleInfo::Add.
    void Add(const Hero::HeroFrontDetail* hero, int idx, std::optional<HeroInfoModifier> modifier = {},
        const std::optional<HeroStatMultiplier>& multiplier = {}, Shared::NPCType type = Shared::NPCType::Normal);
    // By the place within the side, 0 to 5.
    void AddLeftSide(const Hero::HeroFrontDetail* hero, int idx, std::optional<HeroInfoModifier> modifier = {},
        const std::optional<HeroStatMultiplier>& multiplier = {}, Shared::NPCType type = Shared::NPCType::Normal) {
        if (IsPlayerSide(idx)) Add(hero, idx, modifier, multiplier, type);
    }
    void AddRightSide(const Hero::HeroFrontDetail* hero, int idx, std::optional<HeroInfoModifier> modifier = {},
        const std::optional<HeroStatMultiplier>& multiplier = {}, Shared::NPCType type = Shared::NPCType::Normal) {
        if (idx >= 0) Add(hero, idx + SideSize, modifier, multiplier, type);
    }

    Shared::NPCType GetParticipantType(int idx) const {
        return idx < SlotCount ? _types[idx] : Shared::NPCType::Normal;
    }
    // Item ids; empty for an empty slot.
    const EquipmentSlots& GetEquipments(int idx) const { return _equipments[idx]; }

private:
    std::array<Shared::NPCType, SlotCount> _types{};
    std::array<EquipmentSlots, SlotCount> _equipments;
};

}  // namespace ZVK::Battle
