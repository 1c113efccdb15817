#include "records/EmptyRecords.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(EmptyRecords, ResultWithReward, CompareOrder, FilterResult, EmptyFilterResult, FakeResult, PlayerUpdater,
    PlayerGuildData, PlayerVipData, FriendCodeGenerator, FriendSuggestionResult, FightClubOptions, MatchOpponent,
    LabyrinthGeneratorConfig, SummonPipelineOptions, ISummonOptionItem, BonusDrawCount, CurrentRarityChances,
    DrawTypeTemporary, FocusOptionItem, RarityChanceShiftIncrease, RarityIncrease, RateIncreaseList, RarityOptionItem,
    DefaultGroupRate, DefaultHeroRate, FocusRateComponent, RarityRateComponent, BattleActionMessage,
    TowerBattleActionMessage)

}  // namespace ZVK::Shared
