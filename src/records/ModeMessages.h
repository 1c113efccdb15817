#pragma once

#include "records/Dungeons.h"
#include "records/Envelope.h"
#include "records/FightClub.h"
#include "records/Labyrinth.h"
#include "records/Mudras.h"
#include "records/Player.h"

// The event dungeon, the fight club, the arena, the labyrinth and the tower.

namespace ZVK::HttpRequest {

RECORD_EMPTY(GetAvailableDungeonMessageRequest);
struct GetAvailableDungeonsResponse : BaseZvkResponse {
    Engine::Dictionary<std::string, std::string> DungeonEvents;  // those running, by event id
    RECORD_OF(GetAvailableDungeonsResponse, BaseZvkResponse, DungeonEvents)
};

struct EnterDungeonMessage {
    std::string PlayerId, EventId;
    RECORD(EnterDungeonMessage, PlayerId, EventId)
};
struct EnterDungeonResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerDungeonEventDataModel> PlayerDungeon;
    std::shared_ptr<Shared::DungeonDataModel> Dungeon;
    RECORD_OF(EnterDungeonResponse, BaseZvkResponse, PlayerDungeon, Dungeon)
};

// Derives from a reply, so that the envelope travels with it. Neither the seed nor the inputs are ever filled.
struct CompleteRoomBattleMessage : BattleResultResponse {
    std::string PlayerId;
    int32_t BattleSeed = 0;
    std::string EventId, RoomId;
    bool IsWin = false;
    std::vector<std::string> Formation;  // roster ids
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;
    RECORD_OF(CompleteRoomBattleMessage, BattleResultResponse, PlayerId, BattleSeed, EventId, RoomId, IsWin, Formation,
        SkillInputs)
};
struct CompleteRoomOpenChestMessage {
    std::string PlayerId, EventId, RoomId;
    RECORD(CompleteRoomOpenChestMessage, PlayerId, EventId, RoomId)
};
struct CompleteDungeonRoomResponse : BaseZvkResponse {
    std::string DungeonId;
    RECORD_OF(CompleteDungeonRoomResponse, BaseZvkResponse, DungeonId)
};

// The fight club

RECORD_EMPTY(GetActiveSeasonMessage);
struct GetActiveSeasonsResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FightClubActiveSeasonDataModel>> ActiveSeasons;
    std::vector<std::shared_ptr<Shared::FightClubArenaDataModel>> Arenas;
    RECORD_OF(GetActiveSeasonsResponse, BaseZvkResponse, ActiveSeasons, Arenas)
};
RECORD_EMPTY(GetTiersResponseMessage);
struct GetTiersResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FightClubTierDataModel>> Tiers;
    RECORD_OF(GetTiersResponse, BaseZvkResponse, Tiers)
};

// What most actions of the club name, and answer with.
struct GetPlayerFightClubMessage {
    std::string PlayerId, SeasonId;
    RECORD(GetPlayerFightClubMessage, PlayerId, SeasonId)
};
struct GetPlayerFightClubResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerFightClubDataModel> PlayerFightClub;
    RECORD_OF(GetPlayerFightClubResponse, BaseZvkResponse, PlayerFightClub)
};
RECORD_KIND(UpdatePlayerFightClubInfoMessage, GetPlayerFightClubMessage);

RECORD_KIND(MatchMakingMessage, GetPlayerFightClubMessage);
RECORD_KIND(MatchMakingResponse, GetPlayerFightClubResponse);

struct UpdateFormationMessage {
    std::string PlayerId, SeasonId;
    int32_t CombatPoint = 0;
    std::vector<std::string> Formations;  // roster ids of one party
    RECORD(UpdateFormationMessage, PlayerId, SeasonId, CombatPoint, Formations)
};
RECORD_KIND(ConfirmBattleFormation, UpdateFormationMessage);
RECORD_KIND(JoinFightClubMessage, UpdateFormationMessage);
struct FightClubSeasonJoinSuccess : GetPlayerFightClubResponse {
    int32_t StartingToken = 0;  // above 0, the player has so many tokens now
    bool Returning = false;     // from an earlier season
    RECORD_OF(FightClubSeasonJoinSuccess, GetPlayerFightClubResponse, StartingToken, Returning)
};

struct GetHeroHighlightMessage {
    std::string PlayerId, SeasonId;
    RECORD(GetHeroHighlightMessage, PlayerId, SeasonId)
};
struct GetHeroHighlightResponse : BaseZvkResponse {
    std::vector<std::string> Heroes;  // hero ids
    RECORD_OF(GetHeroHighlightResponse, BaseZvkResponse, Heroes)
};

struct FightClubPeekOpponentMessage {
    std::string PlayerId, SeasonId, OpponentId;
    RECORD(FightClubPeekOpponentMessage, PlayerId, SeasonId, OpponentId)
};
struct FightClubPeekOpponentResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::HeroPossession>> OpponentParty;
    RECORD_OF(FightClubPeekOpponentResponse, BaseZvkResponse, OpponentParty)
};

struct FightClubChallengeMessage {
    std::string PlayerId, SeasonId, OpponentId;
    RECORD(FightClubChallengeMessage, PlayerId, SeasonId, OpponentId)
};
struct FightClubChallengeResponse : BaseZvkResponse {
    std::string PlayerId;
    std::vector<std::shared_ptr<Shared::HeroPossession>> PlayerParty, OpponentParty;
    std::vector<std::shared_ptr<Shared::PlayerMudraModel>> OpponentMurdras;
    int32_t Seed = 0;  // of the battle
    RECORD_OF(FightClubChallengeResponse, BaseZvkResponse, PlayerId, PlayerParty, OpponentParty, OpponentMurdras, Seed)
};

struct FightClubBattleResultMessage {
    bool Won = false;
    std::optional<int32_t> BattleSeed;
    std::string PlayerId, OpponentId, SeasonId;
    std::optional<int32_t> LadderPoint;
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;  // the slots that cast, by round
    RECORD(FightClubBattleResultMessage, Won, BattleSeed, PlayerId, OpponentId, SeasonId, LadderPoint, SkillInputs)
};
struct FightClubBattleResultResponse : BaseZvkResponse {
    std::string PlayerId;
    std::optional<int32_t> LadderIncrease, TierIncrease;
    std::optional<Engine::DateTime> LastTierUpdate;
    RECORD_OF(FightClubBattleResultResponse, BaseZvkResponse, PlayerId, LadderIncrease, TierIncrease, LastTierUpdate)
};

struct FightClubHistoryMessage {
    std::string PlayerId, SeasonId;
    RECORD(FightClubHistoryMessage, PlayerId, SeasonId)
};
struct FightClubHistoryResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FightClubBattleHistoryDataModel>> History;
    RECORD_OF(FightClubHistoryResponse, BaseZvkResponse, History)
};

struct RefillCostMessage {
    std::string PlayerId, SeasonId;
    RECORD(RefillCostMessage, PlayerId, SeasonId)
};
RECORD_KIND(FightClubRefillResponse, BaseZvkResponse);

// The older arena

struct LeaderboardMemberViewModel {
    std::string LeaderboardMemberId, Name;
    int32_t CombatPoint = 0, LeaderboardPoint = 0;
    std::vector<std::shared_ptr<Shared::HeroPossession>> Heroes;
    RECORD(LeaderboardMemberViewModel, LeaderboardMemberId, Name, CombatPoint, LeaderboardPoint, Heroes)
};

struct GetLeaderboardMessage {
    std::string PlayerId;
    int32_t First = 0, Last = 0;  // places
    RECORD(GetLeaderboardMessage, PlayerId, First, Last)
};
struct GetLeaderboardResponse : BaseResponse {
    int32_t LeaderboardMemberCount = 0;
    std::vector<std::shared_ptr<LeaderboardMemberViewModel>> LeaderboardMembers;
    int32_t PlayerRank = 0;
    std::shared_ptr<Shared::LeaderboardMember> PlayerLeaderboardMemberData;
    RECORD_OF(GetLeaderboardResponse, BaseResponse, LeaderboardMemberCount, LeaderboardMembers, PlayerRank,
        PlayerLeaderboardMemberData)
};
struct GetLeaderboardMemberMessage {
    std::string LeaderboardId;
    std::vector<std::string> LeaderboardMemberIds;
    RECORD(GetLeaderboardMemberMessage, LeaderboardId, LeaderboardMemberIds)
};
struct GetLeaderboardMemberResponse : BaseResponse {
    std::vector<std::shared_ptr<LeaderboardMemberViewModel>> Members;
    RECORD_OF(GetLeaderboardMemberResponse, BaseResponse, Members)
};
PLAYER_MESSAGE(GetOpponentMessage);
struct GetOpponentResponse : BaseResponse {
    std::vector<std::shared_ptr<LeaderboardMemberViewModel>> Members;
    RECORD_OF(GetOpponentResponse, BaseResponse, Members)
};

struct SetTeamMessage {
    std::string PlayerId;
    std::vector<std::string> RosterIds;
    bool IsOffense = true;
    RECORD(SetTeamMessage, PlayerId, RosterIds, IsOffense)
};
RECORD_KIND(SetTeamResponse, BaseResponse);

RECORD_EMPTY(GetArenaRewardMessage);
struct GetArenaRewardResponse : BaseResponse {
    std::vector<Shared::ArenaRewardDataModel> Rewards;
    RECORD_OF(GetArenaRewardResponse, BaseResponse, Rewards)
};

struct ArenaBattleResultMessage {
    std::string PlayerId, OpponentLeaderboardMemberId;
    bool IsWin = false;
    int32_t CombatPoint = 0;
    RECORD(ArenaBattleResultMessage, PlayerId, OpponentLeaderboardMemberId, IsWin, CombatPoint)
};
struct ArenaBattleResultResponse : BaseResponse {
    int32_t CurrentLeaderboardPoint = 0;
    RECORD_OF(ArenaBattleResultResponse, BaseResponse, CurrentLeaderboardPoint)
};

// The labyrinth

struct LabyrinthDataMessage {
    std::string PlayerId;
    int32_t PlayerRating = 0;
    RECORD(LabyrinthDataMessage, PlayerId, PlayerRating)
};
struct LabyrinthDataResponse : BaseZvkResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    std::shared_ptr<Shared::LabyrinthModel> LabyrinthData;
    RECORD_OF(LabyrinthDataResponse, BaseZvkResponse, PlayerData, LabyrinthData)
};

struct LabyrinthAdvanceMessage {
    std::string PlayerId, LabyrinthId;
    int32_t PlayerRating = 0;
    RECORD(LabyrinthAdvanceMessage, PlayerId, LabyrinthId, PlayerRating)
};
struct LabyrinthAdvanceResponse : BaseZvkResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthAdvanceResponse, BaseZvkResponse, PlayerData)
};

struct LabyrinthOpenDoorMessage {
    std::string PlayerId, LabyrinthId;
    int32_t SelectedDoor = 0;
    RECORD(LabyrinthOpenDoorMessage, PlayerId, LabyrinthId, SelectedDoor)
};
struct LabyrinthOpenDoorResponse : BaseResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthOpenDoorResponse, BaseResponse, PlayerData)
};

struct LabyrinthBattleMessage {
    std::string PlayerId;
    int32_t PlayerRating = 0;  // never filled
    std::string LabyrinthId;
    std::vector<Shared::HeroCondition> Heroes;  // as the battle has left them
    std::vector<Shared::EnemiesCondition> Enemies;
    bool IsWin = false;
    int32_t BattleSeed = 0;
    std::vector<std::string> Formation;  // roster ids
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;
    RECORD(LabyrinthBattleMessage, PlayerId, PlayerRating, LabyrinthId, Heroes, Enemies, IsWin, BattleSeed, Formation,
        SkillInputs)
};
struct LabyrinthBattleResponse : BaseZvkResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthBattleResponse, BaseZvkResponse, PlayerData)
};

struct LabyrinthHealMessage {
    std::string PlayerId, LabyrinthId;
    RECORD(LabyrinthHealMessage, PlayerId, LabyrinthId)
};
struct LabyrinthHealResponse : BaseResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthHealResponse, BaseResponse, PlayerData)
};
struct LabyrinthResurrectMessage {
    std::string PlayerId, LabyrinthId;
    RECORD(LabyrinthResurrectMessage, PlayerId, LabyrinthId)
};
struct LabyrinthResurrectResponse : BaseResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthResurrectResponse, BaseResponse, PlayerData)
};
struct LabyrinthEventMessage {
    std::string PlayerId, LabyrinthId;
    RECORD(LabyrinthEventMessage, PlayerId, LabyrinthId)
};
struct LabyrinthEventResponse : BaseResponse {
    std::shared_ptr<Shared::LabyrinthPlayerModel> PlayerData;
    RECORD_OF(LabyrinthEventResponse, BaseResponse, PlayerData)
};
struct LabyrinthElixirMessage {
    std::string PlayerId, LabyrinthId;
    RECORD(LabyrinthElixirMessage, PlayerId, LabyrinthId)
};

struct LabyrinthDoorRewardMessage {
    std::string PlayerId;
    int32_t Value = 0, Floor = 0, Type = 0;
    RECORD(LabyrinthDoorRewardMessage, PlayerId, Value, Floor, Type)
};
struct LabyrinthDoorRewardResponse : BaseResponse {
    std::optional<Shared::RewardDataModel> Reward;
    RECORD_OF(LabyrinthDoorRewardResponse, BaseResponse, Reward)
};
struct LabyrinthFloorRewardMessage {
    std::string PlayerId;
    int32_t Floor = 0, RoomNo = 0;
    RECORD(LabyrinthFloorRewardMessage, PlayerId, Floor, RoomNo)
};
struct LabyrinthFloorRewardResponse : BaseResponse {
    std::vector<Shared::RoomRewardResponseGenerate> Reward;
    RECORD_OF(LabyrinthFloorRewardResponse, BaseResponse, Reward)
};

// The tower

PLAYER_MESSAGE(TowerGetMessage);
struct TowerGetResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::TowerModel>> Tower;  // its floors
    std::optional<Shared::PlayerTower> PlayerData;
    int32_t FloorCap = 0;
    RECORD_OF(TowerGetResponse, BaseZvkResponse, Tower, PlayerData, FloorCap)
};
struct TowerGetByFloorMessage {
    std::string PlayerId;
    int32_t Floor = 0;
    RECORD(TowerGetByFloorMessage, PlayerId, Floor)
};
struct TowerGetByFloorResponse : BaseZvkResponse {
    std::shared_ptr<Shared::TowerModel> Tower;
    std::optional<Shared::PlayerTower> PlayerData;
    RECORD_OF(TowerGetByFloorResponse, BaseZvkResponse, Tower, PlayerData)
};
struct TowerEventMessage {
    std::string PlayerId;
    int32_t Floor = 0;
    RECORD(TowerEventMessage, PlayerId, Floor)
};
struct TowerEventResponse : BaseZvkResponse {
    std::optional<Shared::PlayerTower> PlayerData;
    std::optional<Shared::RewardDataModel> Rewards;
    RECORD_OF(TowerEventResponse, BaseZvkResponse, PlayerData, Rewards)
};
struct TowerBattleMessage {
    std::string PlayerId;
    int32_t Floor = 0;
    bool IsWin = false;
    int32_t BattleSeed = 0;
    std::vector<std::string> Formation;  // roster ids
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;
    RECORD(TowerBattleMessage, PlayerId, Floor, IsWin, BattleSeed, Formation, SkillInputs)
};
struct TowerBattleResponse : BaseZvkResponse {
    std::optional<Shared::PlayerTower> PlayerData;
    std::optional<Shared::RewardDataModel> Rewards;
    RECORD_OF(TowerBattleResponse, BaseZvkResponse, PlayerData, Rewards)
};

}  // namespace ZVK::HttpRequest
