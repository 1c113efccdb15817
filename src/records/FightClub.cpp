#include "records/FightClub.h"

#include "records/Records.h"

namespace ZVK::Shared {

std::vector<const IFormationRestriction*> MultipleArenaRestriction::Unbundled() const {
    std::vector<const IFormationRestriction*> parts;
    for (auto& restriction : Restrictions) parts.push_back(restriction.get());
    return parts;
}

RECORD_TABLE(FightClubRecords, ArenaRestriction, IgnoreEquipment, FormationArenaRestriction, ClassArenaRestriction,
    FactionArenaRestriction, RaritiesArenaRestriction, NoDuplicatesArenaRestriction, MultipleArenaRestriction,
    LadderPointCalculator, BotLadderPointCalculator, DefaultLadderPointCalculator, MatchingAction,
    PlayerPointBaseMatching, BotMatching, CurrentTierBoundMatching, FixLowerBoundMatching, FixUpperBoundMatching,
    NextTierBoundMatching, MultiBoundAction, OpponentCount, FillRemainsOpponentCount, FixedOpponentCount,
    RandomRangeOpponentCount, MatchmakingPipeline, ParticipantCollector, FightClubArenaDataModel,
    FightClubActiveSeasonDataModel, FightClubSeasonDataModel, TierInfo, TierBadgeInfo, TierCheckPoint, TierName,
    TierRewards, TierDailyRewards, TierSeasonRewards, FightClubTierDataModel, FightClubDataHighlightPartyDataModel,
    HighlightHeroLadderPointBonus, HighlightHeroUsedCount, InvalidateMatchingOpponentAfterBattle, PlayerDailyLoginHook,
    PlayerTokenReset, PlayerLadderUpdateHook, PlayerSaveMatchMakingResult, PlayerTierPlacementOnJoin,
    PlayerTierUpdateHook, StaticCombatPoint, TierRewardsHook, DailyTierRewards, SeasonTierRewards, PlayerFightClubItem,
    ActiveWinCount, LadderPointAdd, LastTierUpTime, LatestFightClubBattle, PlayerAttackFormation, PlayerAvatarItem,
    PlayerCombatPoint, PlayerDefenseFormation, PlayerFrameItem, PlayerNameItem, MatchingOpponent, BotOpponent,
    PlayerOpponentReference, PlayerMatchingOpponents, PlayerFightClubDataModel, FightClubBattleHistoryDataModel,
    BotDataModel, BotMatch, PlayerLadderPointUpdate, ArenaRewardDataModel, ArenaSetting, LeaderboardMemberBatleRecord,
    LeaderboardMember, BotLeaderboardMember, PlayerLeaderboardMember, LeaderboardDataModel)

}  // namespace ZVK::Shared
