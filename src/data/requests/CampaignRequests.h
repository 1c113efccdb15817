#pragma once

#include "data/requests/MasterData.h"
#include "records/CampaignMessages.h"
#include "records/ModeMessages.h"

namespace ZVK {

struct CampaignRequestManager : Service {
    Table<&GetCampaignResponse::Chapters> GetAllCampaign{"GetAllCampaign", "game_chapter"};
    Endpoint<GetChapterTeamPresetMessage, GetChapterSegmentTeamPresetResponse> GetTeamChapterPreset{
        "GetChapterSegmentTeamPreset", GET};
    Endpoint<CompleteSegmentMessage, CompleteSegmentResponse> CompleteSegment{"CompleteSegment", POST, Background};
    Endpoint<ClaimCampaignCompletionRewardMessage, ClaimCampaignCompletionRewardResponse> ClaimCompletionReward{
        "ClaimCampaignCompletionReward", POST};
};

struct BattleRequestManager : Service {
    Endpoint<CampaignBattleResultMessage, CampaignBattleResultResponse> CampaignBattleResult{
        "CampaignBattleResult", POST};
    // Which counts for a quest there, and puts the question for stars off.
    Endpoint<CampaignBattleResultMessage, CampaignBattleResultResponse> TellOfDefeat{
        "CampaignBattleResult", POST, Background | Seen};
    Endpoint<StartBattleMessage, StartBattleResponse> StartCampaignResult{"StartBattle", POST};
    Endpoint<ArenaBattleResultMessage, ArenaBattleResultResponse> ArenaBattleResult{"ArenaBattleResult", POST};
};

// The side stories of heroes.
struct ChronicleRequestManager : Service {
    Endpoint<GetChronicleMessage, GetChronicleResponse> Get{"GetChronicles", GET, Background};
    Endpoint<GetHighlightedChroniclesMessage, GetHighlightedChroniclesResponse> GetHighlighted{
        "GetHighlightedChronicle", GET, Background};
    Endpoint<GetPlayerChronicleMessage, GetPlayerChronicleResponse> GetPlayer{"GetPlayerChronicle", ASK, Background};
    Endpoint<UnlockChronicleMessage, UnlockChronicleResponse> Unlock{"UnlockChronicle", POST};
    Endpoint<CompleteChronicleMessage, CompleteChronicleResponse> Complete{"CompleteChronicle", POST};
    Endpoint<ClaimChronicleMessage, ClaimChronicleResponse> Claim{"ClaimChronicle", POST};
};

}  // namespace ZVK
