#pragma once

#include "records/Bases.h"

#include <vector>

// Records of the game server that no client has had a use for yet. Most say nothing but their name.

namespace ZVK::Shared {

RECORD_EMPTY(ResultWithReward);
RECORD_EMPTY(CompareOrder);
RECORD_EMPTY(FilterResult);
RECORD_EMPTY(EmptyFilterResult);
RECORD_EMPTY(FakeResult);
RECORD_EMPTY(PlayerUpdater);
RECORD_EMPTY(PlayerGuildData);
RECORD_EMPTY(PlayerVipData);
RECORD_EMPTY(FriendCodeGenerator);
RECORD_EMPTY(FriendSuggestionResult);
RECORD_EMPTY(FightClubOptions);
RECORD_EMPTY(MatchOpponent);
RECORD_EMPTY(LabyrinthGeneratorConfig);

// What the steps of a draw tell each other.
RECORD_EMPTY(SummonPipelineOptions);
RECORD_ROOT(ISummonOptionItem);
RECORD_KIND(BonusDrawCount, ISummonOptionItem);
RECORD_KIND(CurrentRarityChances, ISummonOptionItem);
RECORD_KIND(DrawTypeTemporary, ISummonOptionItem);
RECORD_KIND(FocusOptionItem, ISummonOptionItem);
RECORD_KIND(RarityChanceShiftIncrease, ISummonOptionItem);
RECORD_KIND(RarityIncrease, ISummonOptionItem);
RECORD_KIND(RateIncreaseList, ISummonOptionItem);
struct RarityOptionItem : ISummonOptionItem {
    std::vector<int32_t> Rarities;
    RECORD_OF(RarityOptionItem, ISummonOptionItem, Rarities)
};
RECORD_EMPTY(DefaultGroupRate);
RECORD_EMPTY(DefaultHeroRate);
RECORD_EMPTY(FocusRateComponent);
RECORD_EMPTY(RarityRateComponent);

RECORD_ROOT(BattleActionMessage);
struct TowerBattleActionMessage : BattleActionMessage {
    int32_t Floor = 0;
    RECORD_OF(TowerBattleActionMessage, BattleActionMessage, Floor)
};

}  // namespace ZVK::Shared
