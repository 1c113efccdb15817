#include "records/Mudras.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(MudraRecords, MudraConditions, MudraCost, MudraCostLevelValuePairs, LevelUpCostTable, RankUpCostTable,
    KeepStatusCostTable, RerollStatusCostTable, MudraStatusSlot, MudraStatusSlotAdd, MudraStatusSlotPercent,
    MudraStatusSlotPoolItem, MilestoneMudraUpdate, LevelUpMilestoneMudraUpdate, RankUpMilestoneMudraUpdate,
    RankUpMilestoneSlotIncrease, MudraDataModel, MudraSetting, PlayerMudraState, PlayerMudraStateMax,
    PlayerMudraStateCurrentMax, PlayerMudraLevelState, PlayerMudraRankState, PlayerMudraPowerState,
    PlayerMudraStatusSlotState, PlayerMudraMilestones, PlayerMudraModel)

}  // namespace ZVK::Shared
