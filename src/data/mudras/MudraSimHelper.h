#pragma once

#include "engine/Dictionary.h"
#include "records/Mudras.h"

// For those who balance the game: what a mudra can give at a level, and what a choice of it does to a hero.

namespace ZVK::Battle {

// What a tool lets them choose from: points first, then the same in percent.
enum class MudraStatOptions { NONE, HP, ATK, CRT, CRD, BLK, AST, HPP, ATKP, CRTP, CRDP, BLKP, ASTP };
ENUM_NAMES(MudraStatOptions, NONE, HP, ATK, CRT, CRD, BLK, AST, HPP, ATKP, CRTP, CRDP, BLKP, ASTP)

struct MudraStatView {
    Shared::MudraStatus Status;
    float Value;
    bool IsPercent;

    std::string Name() const;      // "HP", or "HP%"
    std::string ToString() const;  // "+26", or "+10.00%"
    MudraStatOptions Option() const;
};

class MudraSimHelper {
public:
    using SlotItems = std::vector<Shared::MudraStatusSlotPoolItem>;

    explicit MudraSimHelper(const Shared::MudraDataModel& mudra) { UpdateStatusSlot(mudra.Slots); }
    void UpdateStatusSlot(const SlotItems& items);

    std::vector<MudraStatView> GetMudraStats(int level) const;
    std::optional<MudraStatView> GetMudraStat(std::string_view name, int level) const;
    // The bonuses of the stats with these names.
    Engine::Dictionary<Hero::StatusModifierType, float> GetMudraBattleStats(
        int level, const std::vector<std::string>& names) const;

private:
    std::vector<std::shared_ptr<Shared::MudraStatusSlot>> _slots;
};

}  // namespace ZVK::Battle
