#pragma once

#include "data/requests/Endpoint.h"
#include "records/ModeMessages.h"

namespace ZVK {

// The event dungeon.
struct DungeonRequestManager : Service {
    DualEndpoint<GetAvailableDungeonMessageRequest, GetAvailableDungeonsResponse> GetAvailableDungeon{
        "DungeonGetAvailable", GET};
    Endpoint<EnterDungeonMessage, EnterDungeonResponse> EnterDungeon{"DungeonEnter", POST};
    Endpoint<CompleteRoomBattleMessage, CompleteDungeonRoomResponse> CompleteDungeonRoomBattle{
        "DungeonRoomBattleComplete", POST};
    Endpoint<CompleteRoomOpenChestMessage, CompleteDungeonRoomResponse> RoomOpenChest{"DungeonRoomOpenChest", POST};
};

struct FightClubRequestManager : Service {
    Endpoint<GetActiveSeasonMessage, GetActiveSeasonsResponse> GetActiveSeasons{"FightClubGet", GET};
    Endpoint<GetTiersResponseMessage, GetTiersResponse> GetTiers{"FightClubTiersGet", GET};
    Endpoint<GetPlayerFightClubMessage, GetPlayerFightClubResponse> GetPlayerFightClub{"FightClubPlayerGet", POST};
    Endpoint<GetHeroHighlightMessage, GetHeroHighlightResponse> GetHighlight{"FightClubGetHighlight", ASK};
    Endpoint<JoinFightClubMessage, FightClubSeasonJoinSuccess> Join{"FightClubJoin", POST};
    Endpoint<UpdateFormationMessage, GetPlayerFightClubResponse> UpdateFormation{"FightClubUpdateFormation", POST};
    Endpoint<MatchMakingMessage, MatchMakingResponse> MatchMaking{"FightClubMatchMaking", POST};
    Endpoint<FightClubPeekOpponentMessage, FightClubPeekOpponentResponse> PeekOpponent{"FightClubPeekOpponent", ASK};
    Endpoint<FightClubChallengeMessage, FightClubChallengeResponse> Challenge{"FightClubChallenge", POST};
    Endpoint<ConfirmBattleFormation, GetPlayerFightClubResponse> ConfirmBattle{"FightClubConfirmBattleFormation", POST};
    Endpoint<FightClubBattleResultMessage, FightClubBattleResultResponse> SendBattleResult{
        "FightClubBattleResult", POST};
    Endpoint<FightClubHistoryMessage, FightClubHistoryResponse> GetHistory{"FightClubPlayerHistory", ASK};
    Endpoint<UpdatePlayerFightClubInfoMessage, GetPlayerFightClubResponse> SendUpdateInfo{"FightClupUpdateInfo", POST};
    Endpoint<RefillCostMessage, FightClubRefillResponse> RefillCost{"RefillCost", POST};
};

// The older leaderboard.
struct ArenaRequestManager : Service {
    Endpoint<SetTeamMessage, SetTeamResponse> SetTeam{"SetArenaTeam", POST};
    Endpoint<GetLeaderboardMessage, GetLeaderboardResponse> Get{"GetLeaderboard", ASK};
    Endpoint<GetLeaderboardMemberMessage, GetLeaderboardMemberResponse> GetMembers{"GetLeaderboardMember", ASK};
    Endpoint<GetArenaRewardMessage, GetArenaRewardResponse> GetReward{"GetArenaReward", GET};
    Endpoint<GetOpponentMessage, GetOpponentResponse> GetOpponent{"GetArenaOpponent", ASK};
};

struct LabyrinthRequestManager : Service {
    DualEndpoint<LabyrinthDataMessage, LabyrinthDataResponse> GetData{"LabyrinthPlayerData", ASK};
    Endpoint<LabyrinthOpenDoorMessage, LabyrinthOpenDoorResponse> OpenDoor{"LabyrinthOpenDoor", POST};
    Endpoint<LabyrinthBattleMessage, LabyrinthBattleResponse> Battle{"LabyrinthBattle", POST};
    Endpoint<LabyrinthHealMessage, LabyrinthHealResponse> Heal{"LabyrinthHeal", POST};
    Endpoint<LabyrinthResurrectMessage, LabyrinthResurrectResponse> Resurrect{"LabyrinthResurrect", POST};
    Endpoint<LabyrinthEventMessage, LabyrinthEventResponse> FinishEvent{"LabyrinthEvent", POST};
    Endpoint<LabyrinthDoorRewardMessage, LabyrinthDoorRewardResponse> GetDoorReward{"LabyrinthDoorReward", ASK};
    Endpoint<LabyrinthFloorRewardMessage, LabyrinthFloorRewardResponse> GetFloorReward{"LabyrinthFloorReward", ASK};
    Endpoint<LabyrinthAdvanceMessage, LabyrinthAdvanceResponse> Advance{"LabyrinthAdvance", POST};
    Endpoint<LabyrinthElixirMessage, LabyrinthDataResponse> Elixir{"LabyrinthElixir", POST};
};

struct TowerRequestManager : Service {
    Endpoint<TowerGetMessage, TowerGetResponse> GetData{"TowerGet", ASK};
    Endpoint<TowerGetByFloorMessage, TowerGetByFloorResponse> GetDataByFloor{"TowerGetByFloor", ASK};
    Endpoint<TowerEventMessage, TowerEventResponse> Event{"TowerEvent", POST};
    Endpoint<TowerBattleMessage, TowerBattleResponse> Battle{"TowerBattle", POST};
};

}  // namespace ZVK
