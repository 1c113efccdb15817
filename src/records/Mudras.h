#pragma once

#include "records/Rewards.h"
#include "records/Settings.h"

// Mudras: what each hero's mudra can become and costs, and what the player has made of it.

namespace ZVK::Shared {

enum class MudraStatus { HP = 1, ATK, CRT, CRD, BLK, AST };
ENUM_NAMES(MudraStatus, HP, ATK, CRT, CRD, BLK, AST)

enum class SlotPoolType { Primary, Secondary };
ENUM_NAMES(SlotPoolType, Primary, Secondary)

enum class PlayerMudraPower { Low, High };
ENUM_NAMES(PlayerMudraPower, Low, High)

// What it takes for a hero to have one, beside being the player's: assets/presets/mudra.json.
struct MudraConditions {
    int32_t ChapterNeeded = 11, LevelNeeded = 100;
    RECORD(MudraConditions, ChapterNeeded, LevelNeeded)
};

struct MudraCost {
    std::vector<std::shared_ptr<RewardItem>> CostItems;
    RECORD_FAMILY(MudraCost, CostItems)
};
struct MudraCostLevelValuePairs : MudraCost {
    Engine::Dictionary<int32_t, RewardDataModel> CostLevelPairs;  // by the present level or rank
    RECORD_OF(MudraCostLevelValuePairs, MudraCost, CostLevelPairs)
};
RECORD_KIND(LevelUpCostTable, MudraCostLevelValuePairs);
RECORD_KIND(RankUpCostTable, MudraCostLevelValuePairs);
RECORD_KIND(KeepStatusCostTable, MudraCostLevelValuePairs);  // to keep the status slots at a level-up
RECORD_KIND(RerollStatusCostTable, MudraCostLevelValuePairs);

struct MudraStatusSlot {
    MudraStatus Status{};  // none when 0
    float Initial = 0, BonusPerLevel = 0;
    RECORD_FAMILY(MudraStatusSlot, Status, Initial, BonusPerLevel)
};
RECORD_KIND(MudraStatusSlotAdd, MudraStatusSlot);
RECORD_KIND(MudraStatusSlotPercent, MudraStatusSlot);

struct MudraStatusSlotPoolItem {
    SlotPoolType Type = SlotPoolType::Primary;
    std::shared_ptr<MudraStatusSlot> Slot;
    RECORD(MudraStatusSlotPoolItem, Type, Slot)
};

struct MilestoneMudraUpdate {
    std::string MilestoneId;
    RECORD_FAMILY(MilestoneMudraUpdate, MilestoneId)
};
struct LevelUpMilestoneMudraUpdate : MilestoneMudraUpdate {
    int32_t Level = 0;
    RECORD_OF(LevelUpMilestoneMudraUpdate, MilestoneMudraUpdate, Level)
};
struct RankUpMilestoneMudraUpdate : MilestoneMudraUpdate {
    int32_t Rank = 0;
    RECORD_OF(RankUpMilestoneMudraUpdate, MilestoneMudraUpdate, Rank)
};
struct RankUpMilestoneSlotIncrease : RankUpMilestoneMudraUpdate {
    int32_t SlotInc = 0;
    RECORD_OF(RankUpMilestoneSlotIncrease, RankUpMilestoneMudraUpdate, SlotInc)
};

struct MudraDataModel : MongoModelWithFixSharding {
    std::string MudraId;
    std::vector<std::string> EquipableFor;  // hero ids
    std::vector<std::shared_ptr<MudraCost>> Costs;
    std::vector<MudraStatusSlotPoolItem> Slots;
    Engine::Dictionary<int32_t, int32_t> RankMaxLevels;
    Engine::Dictionary<PlayerMudraPower, int32_t> PowerMaxRanks;
    std::vector<std::shared_ptr<Shared::MilestoneMudraUpdate>> MilestoneMudraUpdate;
    RECORD_OF(MudraDataModel, MongoModelWithFixSharding, MudraId, EquipableFor, Costs, Slots, RankMaxLevels,
        PowerMaxRanks, MilestoneMudraUpdate)
};
RECORD_KIND(MudraSetting, StringValuePairOptionSetting);

// One of each kind makes the state of a mudra; a missing one counts as 0.
RECORD_ROOT(PlayerMudraState);
struct PlayerMudraStateMax : PlayerMudraState {
    int32_t Max = 0;
    RECORD_OF(PlayerMudraStateMax, PlayerMudraState, Max)
};
struct PlayerMudraStateCurrentMax : PlayerMudraStateMax {
    int32_t Current = 0;
    RECORD_OF(PlayerMudraStateCurrentMax, PlayerMudraStateMax, Current)
};
RECORD_KIND(PlayerMudraLevelState, PlayerMudraStateCurrentMax);
RECORD_KIND(PlayerMudraRankState, PlayerMudraStateCurrentMax);
struct PlayerMudraPowerState : PlayerMudraState {
    PlayerMudraPower Power = PlayerMudraPower::Low;
    RECORD_OF(PlayerMudraPowerState, PlayerMudraState, Power)
};
struct PlayerMudraStatusSlotState : PlayerMudraStateMax {
    std::vector<std::shared_ptr<MudraStatusSlot>> Slots;  // as rolled
    RECORD_OF(PlayerMudraStatusSlotState, PlayerMudraStateMax, Slots)
};
struct PlayerMudraMilestones : PlayerMudraState {
    std::vector<std::string> Milestones;  // ids of those reached
    RECORD_OF(PlayerMudraMilestones, PlayerMudraState, Milestones)
};

struct PlayerMudraModel {
    std::string PlayerId, HeroRosterId;
    std::string MudraSettingId;  // of the `MudraDataModel` that it follows
    std::vector<std::shared_ptr<PlayerMudraState>> States;
    RECORD(PlayerMudraModel, PlayerId, HeroRosterId, MudraSettingId, States)
};

}  // namespace ZVK::Shared
