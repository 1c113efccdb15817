#pragma once

#include "simulation/HeroDetail.h"
#include "simulation/Slots.h"

#include <array>
#include <memory>
#include <optional>

namespace ZVK::Battle {

// Rules that can be tuned without touching the simulation. The server computes with the same.
struct BattleSettings {
    int32_t MaxRound = 15;
    double SpeedRandomFactor = 0.2;
    int32_t EnergyStarting = 50;
    int32_t EnergyPerAttack = 50;
    int32_t EnergyPerHit = 10;
    RECORD(BattleSettings, MaxRound, SpeedRandomFactor, EnergyStarting, EnergyPerAttack, EnergyPerHit)
};

// Who fights on which slot, in which condition, and with which seed. Battles only read it, so that one can be fought
// again from the same setup.
class BattleInfo {
public:
    explicit BattleInfo(int seed) : BattleSeed(seed) {}
    virtual ~BattleInfo() = default;

    // Puts a copy of the hero on the slot; null empties it. Without a modifier the hero starts with full health and the
    // settings' energy. Slots that don't exist are ignored.
    void Add(const HeroDetailStat* hero, int idx, std::optional<HeroInfoModifier> modifier = {},
        const std::optional<HeroStatMultiplier>& multiplier = {});

    const HeroDetailStat* GetParticipant(int idx) const { return _participants[idx].get(); }
    const std::optional<HeroInfoModifier>& GetModifier(int idx) const { return _modifiers[idx]; }
    void SetModifier(int idx, std::optional<HeroInfoModifier> modifier) { _modifiers[idx] = modifier; }
    // 0 for an empty slot.
    std::array<int, SlotCount> GetMaxHealthList() const;

    int BattleSeed;

private:
    std::array<std::shared_ptr<const HeroDetailStat>, SlotCount> _participants;
    std::array<std::optional<HeroInfoModifier>, SlotCount> _modifiers;
};

}  // namespace ZVK::Battle
