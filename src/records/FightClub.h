#pragma once

#include "records/Formations.h"
#include "records/Settings.h"

// Fights against other players: the fight club with its seasons and tiers, and the older arena with its leaderboards.
// Most of a season's rules are only carried: the server applies them.

namespace ZVK::Shared {

// Who may fight in an arena.
struct ArenaRestriction : IFormationRestriction {
    std::string Desc;
    RECORD_FAMILY(ArenaRestriction, Desc)
};
RECORD_KIND(IgnoreEquipment, ArenaRestriction);
RECORD_KIND(FormationArenaRestriction, ArenaRestriction);
struct ClassArenaRestriction : FormationArenaRestriction, IFormationClassRestriction {
    RECORD_OF(ClassArenaRestriction, FormationArenaRestriction, Class)
};
struct FactionArenaRestriction : FormationArenaRestriction, IFormationFactionRestriction {
    RECORD_OF(FactionArenaRestriction, FormationArenaRestriction, Faction)
};
struct RaritiesArenaRestriction : FormationArenaRestriction, IFormationRaritiesRestriction {
    RECORD_OF(RaritiesArenaRestriction, FormationArenaRestriction, AllowedRarities)
};
struct NoDuplicatesArenaRestriction : FormationArenaRestriction, IFormationNoDuplicatesRestriction {
    RECORD_OF(NoDuplicatesArenaRestriction, FormationArenaRestriction)
};
struct MultipleArenaRestriction : ArenaRestriction {
    std::vector<std::shared_ptr<ArenaRestriction>> Restrictions;
    RECORD_OF(MultipleArenaRestriction, ArenaRestriction, Restrictions)
    std::vector<const IFormationRestriction*> Unbundled() const override;
};

RECORD_ROOT(LadderPointCalculator);
struct BotLadderPointCalculator : LadderPointCalculator {
    int32_t Point = 0;
    RECORD_OF(BotLadderPointCalculator, LadderPointCalculator, Point)
};
struct DefaultLadderPointCalculator : LadderPointCalculator {
    int32_t MinPoint = 0, Base = 0, Div = 0;
    RECORD_OF(DefaultLadderPointCalculator, LadderPointCalculator, MinPoint, Base, Div)
};

RECORD_ROOT(MatchingAction);
struct PlayerPointBaseMatching : MatchingAction {
    int32_t PointBase = 0, Tier = 0;
    RECORD_OF(PlayerPointBaseMatching, MatchingAction, PointBase, Tier)
};
struct BotMatching : PlayerPointBaseMatching {
    int32_t LadderAdd = 0;
    RECORD_OF(BotMatching, PlayerPointBaseMatching, LadderAdd)
};
RECORD_KIND(CurrentTierBoundMatching, PlayerPointBaseMatching);
struct FixLowerBoundMatching : PlayerPointBaseMatching {
    int32_t LowerBound = 0;
    RECORD_OF(FixLowerBoundMatching, PlayerPointBaseMatching, LowerBound)
};
struct FixUpperBoundMatching : PlayerPointBaseMatching {
    int32_t UpperBound = 0;
    RECORD_OF(FixUpperBoundMatching, PlayerPointBaseMatching, UpperBound)
};
struct NextTierBoundMatching : PlayerPointBaseMatching {
    int32_t AddPoint = 0;
    RECORD_OF(NextTierBoundMatching, PlayerPointBaseMatching, AddPoint)
};
struct MultiBoundAction : MatchingAction {
    std::shared_ptr<MatchingAction> LowerMatching, UpperMatching;
    RECORD_OF(MultiBoundAction, MatchingAction, LowerMatching, UpperMatching)
};

RECORD_ROOT(OpponentCount);
RECORD_KIND(FillRemainsOpponentCount, OpponentCount);
struct FixedOpponentCount : OpponentCount {
    int32_t Count = 0;
    RECORD_OF(FixedOpponentCount, OpponentCount, Count)
};
struct RandomRangeOpponentCount : OpponentCount {
    int32_t Min = 0, Max = 0;
    RECORD_OF(RandomRangeOpponentCount, OpponentCount, Min, Max)
};

struct MatchmakingPipeline {
    std::shared_ptr<Shared::OpponentCount> OpponentCount;
    std::vector<std::shared_ptr<MatchingAction>> Actions;
    RECORD(MatchmakingPipeline, OpponentCount, Actions)
};

struct ParticipantCollector {
    int32_t MaxCount = 0;
    RECORD(ParticipantCollector, MaxCount)
};

// The rules of a season.
struct FightClubArenaDataModel : MongoModelWithFixSharding {
    std::string ArenaId;
    Shared::FightCost FightCost;
    std::shared_ptr<Shared::RefillCost> RefillCost;
    ParticipantCollector Collector;
    std::shared_ptr<ArenaRestriction> Restriction;
    std::vector<std::shared_ptr<SystemHook>> Hooks;
    std::vector<std::shared_ptr<LadderPointCalculator>> LadderPointCalculators;
    std::vector<MatchmakingPipeline> MatchmakingPipelines;
    RECORD_OF(FightClubArenaDataModel, MongoModelWithFixSharding, ArenaId, FightCost, RefillCost, Collector,
        Restriction, Hooks, LadderPointCalculators, MatchmakingPipelines)
};

enum class SeasonStatus { Upcoming, Ongoing, Finished, Terminated };
ENUM_NAMES(SeasonStatus, Upcoming, Ongoing, Finished, Terminated)

struct FightClubActiveSeasonDataModel : MongoModelWithFixSharding {
    std::string SeasonId, ArenaId;
    std::string SeasonSettingId;  // of the `FightClubSeasonDataModel` that it was made from
    int32_t Number = 0;
    Engine::DateTime Start, End, LastUpdate;
    SeasonStatus Status = SeasonStatus::Upcoming;
    std::string LastSeasonId;
    RECORD_OF(FightClubActiveSeasonDataModel, MongoModelWithFixSharding, SeasonId, ArenaId, SeasonSettingId, Number,
        Start, End, LastUpdate, Status, LastSeasonId)
};

struct FightClubSeasonDataModel : MongoModelWithFixSharding {
    std::string ArenaId;
    bool AutoRenew = false;
    bool AutoDeleteOnEnd = false;
    Engine::TimeSpan SeasonDuration, BreakDuration;
    int32_t Count = 0;
    RECORD_OF(FightClubSeasonDataModel, MongoModelWithFixSharding, ArenaId, AutoRenew, AutoDeleteOnEnd, SeasonDuration,
        BreakDuration, Count)
};

RECORD_ROOT(TierInfo);
struct TierBadgeInfo : TierInfo {
    std::string BadgeName, TextColor;
    RECORD_OF(TierBadgeInfo, TierInfo, BadgeName, TextColor)
};
struct TierCheckPoint : TierInfo {
    bool IsCheckPoint = false;
    RECORD_OF(TierCheckPoint, TierInfo, IsCheckPoint)
};
struct TierName : TierInfo {
    std::string Name;
    RECORD_OF(TierName, TierInfo, Name)
};

struct TierRewards {
    std::vector<std::shared_ptr<RewardItem>> Items;
    RECORD_FAMILY(TierRewards, Items)
};
RECORD_KIND(TierDailyRewards, TierRewards);
RECORD_KIND(TierSeasonRewards, TierRewards);

struct FightClubTierDataModel : MongoModelWithFixSharding {
    int32_t Tier = 0;
    int32_t Point = 0;  // ladder points
    std::vector<std::shared_ptr<TierInfo>> Info;
    std::vector<std::shared_ptr<TierRewards>> Rewards;
    RECORD_OF(FightClubTierDataModel, MongoModelWithFixSharding, Tier, Point, Info, Rewards)
};

struct FightClubDataHighlightPartyDataModel : MongoModelWithFixSharding {
    std::string SeasonId;
    Engine::DateTime Start, End;
    std::vector<std::string> HeroList;
    RECORD_OF(FightClubDataHighlightPartyDataModel, MongoModelWithFixSharding, SeasonId, Start, End, HeroList)
};

struct HighlightHeroLadderPointBonus : SystemHook {
    float BonusModifier = 0;  // a factor
    RECORD_OF(HighlightHeroLadderPointBonus, SystemHook, BonusModifier)
};
RECORD_KIND(HighlightHeroUsedCount, SystemHook);
RECORD_KIND(InvalidateMatchingOpponentAfterBattle, SystemHook);
RECORD_KIND(PlayerDailyLoginHook, SystemHook);
struct PlayerTokenReset : PlayerDailyLoginHook {
    int32_t TokenAmount = 0;
    RECORD_OF(PlayerTokenReset, PlayerDailyLoginHook, TokenAmount)
};
RECORD_KIND(PlayerLadderUpdateHook, SystemHook);
struct PlayerSaveMatchMakingResult : SystemHook {
    std::optional<Engine::TimeSpan> Duration, RefreshCooldown;
    RECORD_OF(PlayerSaveMatchMakingResult, SystemHook, Duration, RefreshCooldown)
};
struct PlayerTierPlacementOnJoin : SystemHook {
    std::shared_ptr<FightClubTierDataModel> DefaultTier;
    RECORD_OF(PlayerTierPlacementOnJoin, SystemHook, DefaultTier)
};
RECORD_KIND(PlayerTierUpdateHook, SystemHook);
struct StaticCombatPoint : SystemHook {
    int32_t CombatPoint = 0;
    RECORD_OF(StaticCombatPoint, SystemHook, CombatPoint)
};
struct TierRewardsHook : SystemHook {
    std::string RewardsTitle, RewardDescription;
    RECORD_OF(TierRewardsHook, SystemHook, RewardsTitle, RewardDescription)
};
RECORD_KIND(DailyTierRewards, TierRewardsHook);
RECORD_KIND(SeasonTierRewards, TierRewardsHook);

// What is known of a player in the club; each kind stands there once at most.
RECORD_ROOT(PlayerFightClubItem);
struct ActiveWinCount : PlayerFightClubItem {
    int32_t Wins = 0;
    RECORD_OF(ActiveWinCount, PlayerFightClubItem, Wins)
};
struct LadderPointAdd : PlayerFightClubItem {
    int32_t Point = 0;
    RECORD_OF(LadderPointAdd, PlayerFightClubItem, Point)
};
struct LastTierUpTime : PlayerFightClubItem {
    Engine::DateTime Date;
    RECORD_OF(LastTierUpTime, PlayerFightClubItem, Date)
};
struct LatestFightClubBattle : PlayerFightClubItem {
    int32_t Seed = 0;
    std::string OpponentId;
    RECORD_OF(LatestFightClubBattle, PlayerFightClubItem, Seed, OpponentId)
};
struct PlayerAttackFormation : PlayerFightClubItem {
    int32_t Number = 0;
    PlayerHeroFormation Formation;
    RECORD_OF(PlayerAttackFormation, PlayerFightClubItem, Number, Formation)
};
struct PlayerAvatarItem : PlayerFightClubItem {
    std::string Avatar;
    RECORD_OF(PlayerAvatarItem, PlayerFightClubItem, Avatar)
};
struct PlayerCombatPoint : PlayerFightClubItem {
    int32_t Point = 0;
    RECORD_OF(PlayerCombatPoint, PlayerFightClubItem, Point)
};
struct PlayerDefenseFormation : PlayerFightClubItem {
    PlayerHeroFormation Formation;
    RECORD_OF(PlayerDefenseFormation, PlayerFightClubItem, Formation)
};
struct PlayerFrameItem : PlayerFightClubItem {
    std::string Frame;
    RECORD_OF(PlayerFrameItem, PlayerFightClubItem, Frame)
};
struct PlayerNameItem : PlayerFightClubItem {
    std::string Name;
    RECORD_OF(PlayerNameItem, PlayerFightClubItem, Name)
};

struct MatchingOpponent {
    std::string PlayerId;  // of a bot its own id
    int32_t LadderPoint = 0, Tier = 0, CombatPoint = 0;
    PlayerHeroFormation Formation;  // for defence
    std::vector<std::shared_ptr<PlayerFightClubItem>> Items;
    RECORD_FAMILY(MatchingOpponent, PlayerId, LadderPoint, Tier, CombatPoint, Formation, Items)
};
RECORD_KIND(BotOpponent, MatchingOpponent);
RECORD_KIND(PlayerOpponentReference, MatchingOpponent);

struct PlayerMatchingOpponents : PlayerFightClubItem {
    std::optional<Engine::DateTime> ExpiredAt;
    std::optional<Engine::DateTime> EligibleForRefreshAt;  // no other opponents before
    std::vector<std::shared_ptr<MatchingOpponent>> Opponents;
    RECORD_OF(PlayerMatchingOpponents, PlayerFightClubItem, ExpiredAt, EligibleForRefreshAt, Opponents)
};

struct PlayerFightClubDataModel {
    std::string PlayerId, SeasonId;
    int32_t Tier = 0, LadderPoint = 0;
    int32_t Number = 0;                    // the server's own, as is `Hide`
    std::optional<int32_t> NumberRefresh;  // token refills bought today
    bool Hide = false;
    std::vector<std::shared_ptr<PlayerFightClubItem>> Items;
    RECORD(PlayerFightClubDataModel, PlayerId, SeasonId, Tier, LadderPoint, Number, NumberRefresh, Hide, Items)
};

struct FightClubBattleHistoryDataModel {
    std::string SeasonId, ChallengerId, ChallengedId;
    bool Won = false;  // by the challenger
    std::optional<int32_t> LadderPoint;
    std::shared_ptr<PlayerFightClubDataModel> Detail;  // of the other player
    // To see the battle again.
    std::optional<int32_t> BattleSeed;
    std::vector<std::vector<int32_t>> SkillInputs;
    RECORD(FightClubBattleHistoryDataModel, SeasonId, ChallengerId, ChallengedId, Won, LadderPoint, Detail, BattleSeed,
        SkillInputs)
};

struct BotDataModel {
    std::string BotId, Name;
    int32_t CP = 0;
    bool CanDeleteAutomatically = false;
    std::vector<std::shared_ptr<HeroNPC>> Team;
    RECORD(BotDataModel, BotId, Name, CP, CanDeleteAutomatically, Team)
};
struct BotMatch {
    std::string PlayerId;  // for whom it was found
    int32_t LadderPoint = 0, Tier = 0;
    PlayerHeroFormation Formation;
    RECORD(BotMatch, PlayerId, LadderPoint, Tier, Formation)
};
struct PlayerLadderPointUpdate {
    int32_t LadderPointIncrease = 0, TierIncrease = 0;
    RECORD(PlayerLadderPointUpdate, LadderPointIncrease, TierIncrease)
};

// The older arena

enum class ArenaRewardType { Daily, Weekly };
ENUM_NAMES(ArenaRewardType, Daily, Weekly)

struct ArenaRewardDataModel {
    int32_t MinRank = 0, MaxRank = 0;  // best and worst
    RewardDataModel Reward;
    ArenaRewardType Type = ArenaRewardType::Daily;
    RECORD(ArenaRewardDataModel, MinRank, MaxRank, Reward, Type)
};
struct ArenaSetting : GameSetting {
    Engine::DateTime SeasonStartDate;
    int32_t SeasonInterval = 0;
    RECORD_OF(ArenaSetting, GameSetting, SeasonStartDate, SeasonInterval)
};

struct LeaderboardMemberBatleRecord {
    std::string OpponentLeaderboardMemberId;
    bool IsOffense = false, IsWin = false;
    int32_t Point = 0;
    RECORD(LeaderboardMemberBatleRecord, OpponentLeaderboardMemberId, IsOffense, IsWin, Point)
};
struct LeaderboardMember {
    std::string LeaderboardMemberId;
    int32_t LeaderboardPoint = 0, CombatPoint = 0;
    std::vector<LeaderboardMemberBatleRecord> Records;
    RECORD_FAMILY(LeaderboardMember, LeaderboardMemberId, LeaderboardPoint, CombatPoint, Records)
};
struct BotLeaderboardMember : LeaderboardMember {
    std::string BotId;
    RECORD_OF(BotLeaderboardMember, LeaderboardMember, BotId)
};
struct PlayerLeaderboardMember : LeaderboardMember {
    std::string PlayerId;
    RECORD_OF(PlayerLeaderboardMember, LeaderboardMember, PlayerId)
};
struct LeaderboardDataModel {
    std::string LeaderboardId;
    std::vector<std::shared_ptr<LeaderboardMember>> Members;
    RECORD(LeaderboardDataModel, LeaderboardId, Members)
};

}  // namespace ZVK::Shared
