#pragma once

#include "records/Campaign.h"
#include "records/Envelope.h"
#include "records/Player.h"
#include "records/Teams.h"

// The campaign and the chronicles.

namespace ZVK::HttpRequest {

struct GetCampaignResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::ChapterDataModel>> Chapters;
    RECORD_OF(GetCampaignResponse, BaseResponse, Chapters)
};
struct GetChapterTeamPresetMessage {
    std::string chapterId, segmentId;  // they travel in the address
    RECORD(GetChapterTeamPresetMessage, chapterId, segmentId)
};
struct GetChapterSegmentTeamPresetResponse : BaseResponse {
    std::shared_ptr<Shared::TeamPresetDataModel> TeamPreset;
    RECORD_OF(GetChapterSegmentTeamPresetResponse, BaseResponse, TeamPreset)
};

// Of the segment at which the player stands, also when it is a story; that has neither formation nor seed.
struct CampaignBattleResultMessage {
    std::string PlayerId;
    bool IsWin = false;
    int32_t CombatPoint = 0;
    std::vector<std::string> Formation;  // roster ids; none after a defeat
    int32_t BattleSeed = 0;
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;  // the slots that cast, by round
    RECORD(CampaignBattleResultMessage, PlayerId, IsWin, CombatPoint, Formation, BattleSeed, SkillInputs)
};
struct CampaignBattleResultResponse : BattleResultResponse {
    std::optional<Shared::PlayerCurrency> PlayerCurrency;
    std::optional<Shared::PlayerCampaign> PlayerCampaign;
    RECORD_OF(CampaignBattleResultResponse, BattleResultResponse, PlayerCurrency, PlayerCampaign)
};

struct StartBattleMessage {
    std::string PlayerId, ChapterId, SegmentId;
    RECORD(StartBattleMessage, PlayerId, ChapterId, SegmentId)
};
RECORD_KIND(StartBattleResponse, BaseResponse);

// Of one that was played again.
struct CompleteSegmentMessage {
    std::string PlayerId, ChapterId, SegmentId;
    RECORD(CompleteSegmentMessage, PlayerId, ChapterId, SegmentId)
};
struct CompleteSegmentResponse : BaseResponse {
    std::optional<Shared::PlayerCampaign> Campaign;
    RECORD_OF(CompleteSegmentResponse, BaseResponse, Campaign)
};

struct ClaimCampaignCompletionRewardMessage {
    std::string PlayerId, ChapterId;
    RECORD(ClaimCampaignCompletionRewardMessage, PlayerId, ChapterId)
};
struct ClaimCampaignCompletionRewardResponse : BaseResponse {
    std::optional<Shared::RewardDataModel> Reward;
    std::string CompletedChapterId;
    RECORD_OF(ClaimCampaignCompletionRewardResponse, BaseResponse, Reward, CompletedChapterId)
};

// Chronicles

RECORD_EMPTY(GetChronicleMessage);
struct GetChronicleResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::ChronicleDataModel>> Chronicles;
    RECORD_OF(GetChronicleResponse, BaseResponse, Chronicles)
};
RECORD_EMPTY(GetHighlightedChroniclesMessage);
struct GetHighlightedChroniclesResponse : BaseResponse {
    std::vector<std::string> Highlighted;  // chronicle ids
    RECORD_OF(GetHighlightedChroniclesResponse, BaseResponse, Highlighted)
};
PLAYER_MESSAGE(GetPlayerChronicleMessage);
struct GetPlayerChronicleResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerChronicleDataModel> PlayerChronicle;
    RECORD_OF(GetPlayerChronicleResponse, BaseResponse, PlayerChronicle)
};

struct UnlockChronicleMessage {
    std::string PlayerId, ChronicleId;
    RECORD(UnlockChronicleMessage, PlayerId, ChronicleId)
};
RECORD_KIND(UnlockChronicleResponse, BaseZvkResponse);

struct CompleteChronicleMessage {
    std::string PlayerId, ChronicleId, SegmentId;
    bool IsWin = false;
    int32_t BattleSeed = 0;
    std::vector<std::string> Formation;  // roster ids; none after a story
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;
    RECORD(CompleteChronicleMessage, PlayerId, ChronicleId, SegmentId, IsWin, BattleSeed, Formation, SkillInputs)
};
RECORD_KIND(CompleteChronicleResponse, BattleResultResponse);

struct ClaimChronicleMessage {
    std::string PlayerId, ChronicleId;
    RECORD(ClaimChronicleMessage, PlayerId, ChronicleId)
};
RECORD_KIND(ClaimChronicleResponse, BaseZvkResponse);

}  // namespace ZVK::HttpRequest
