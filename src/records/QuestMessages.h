#pragma once

#include "records/Envelope.h"
#include "records/Errands.h"
#include "records/Player.h"
#include "records/Quests.h"

// Quests, milestones, community quests and errands.

namespace ZVK::HttpRequest {

RECORD_EMPTY(GetQuestMessage);
struct GetQuestResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::QuestDataModel>> Quests;
    RECORD_OF(GetQuestResponse, BaseZvkResponse, Quests)
};
PLAYER_MESSAGE(GetPlayerQuestStatusMessage);
struct GetPlayerQuestStatusResponse : BaseZvkResponse {
    std::optional<Shared::PlayerQuest> PlayerQuest;
    RECORD_OF(GetPlayerQuestStatusResponse, BaseZvkResponse, PlayerQuest)
};

struct ClaimQuestMessage {
    std::string PlayerId, QuestId, QuestItemId;
    RECORD(ClaimQuestMessage, PlayerId, QuestId, QuestItemId)
};
struct ClaimAllQuestMessage {
    std::string PlayerId, QuestId;
    RECORD(ClaimAllQuestMessage, PlayerId, QuestId)
};
struct ClaimQuestResponse : BaseZvkResponse {
    int32_t Point = 0;                               // quest points gained
    std::optional<Shared::PlayerQuest> PlayerQuest;  // after the claim
    RECORD_OF(ClaimQuestResponse, BaseZvkResponse, Point, PlayerQuest)
};
struct CollectQuestMessage {
    std::string PlayerId, QuestId;
    int32_t Point = 0;  // of the chest
    RECORD(CollectQuestMessage, PlayerId, QuestId, Point)
};
RECORD_KIND(CollectQuestResponse, BaseZvkResponse);

PLAYER_MESSAGE(GetMilestoneMessage);
struct GetMilestoneResponse : BaseZvkResponse {
    std::shared_ptr<Shared::MilestoneDataModel> Milestone;
    RECORD_OF(GetMilestoneResponse, BaseZvkResponse, Milestone)
};
struct ClaimMilestoneMessage {
    std::string PlayerId, MilestoneItemId;
    RECORD(ClaimMilestoneMessage, PlayerId, MilestoneItemId)
};
PLAYER_MESSAGE(ClaimAllMilestoneMessage);
struct ClaimMilestoneResponse : BaseZvkResponse {
    std::shared_ptr<Shared::MilestoneItem> NextMilestone;
    RECORD_OF(ClaimMilestoneResponse, BaseZvkResponse, NextMilestone)
};

PLAYER_MESSAGE(GetCommunityQuestMessage);
struct GetCommunityQuestResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::CommunityQuestEvent>> ActiveQuests;
    RECORD_OF(GetCommunityQuestResponse, BaseZvkResponse, ActiveQuests)
};
struct GetCommunityQuestResultMessage {
    std::string PlayerId, CommunityQuestId, EventId;
    RECORD(GetCommunityQuestResultMessage, PlayerId, CommunityQuestId, EventId)
};
struct GetCommunityQuestResultResponse : BaseZvkResponse {
    std::shared_ptr<Shared::CommunityQuestResult> Result;
    RECORD_OF(GetCommunityQuestResultResponse, BaseZvkResponse, Result)
};
struct ClaimCommnuityQuestRewardsMessage {
    std::string PlayerId, CommunityQuestId, EventId, ItemId;
    RECORD(ClaimCommnuityQuestRewardsMessage, PlayerId, CommunityQuestId, EventId, ItemId)
};
struct ClaimAllCommnuityQuestRewardsMessage {
    std::string PlayerId, CommunityQuestId, EventId;
    RECORD(ClaimAllCommnuityQuestRewardsMessage, PlayerId, CommunityQuestId, EventId)
};
struct ClaimCommnuityQuestRewardsResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerCommunityQuest> PlayerCommunityQuest;
    RECORD_OF(ClaimCommnuityQuestRewardsResponse, BaseZvkResponse, PlayerCommunityQuest)
};

// Errands

PLAYER_MESSAGE(GetErrandMessage);
struct GetErrandResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::ErrandDataModel>> Errands;  // on offer
    RECORD_OF(GetErrandResponse, BaseZvkResponse, Errands)
};
PLAYER_MESSAGE(ResetErrandMessage);
struct ResetErrandResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::ErrandDataModel>> Errands;
    RECORD_OF(ResetErrandResponse, BaseZvkResponse, Errands)
};

struct StartErrandMessage {
    std::string PlayerId, ErrandId;
    std::vector<std::string> RosterIds;
    RECORD(StartErrandMessage, PlayerId, ErrandId, RosterIds)
};
struct StartErrandResponse : BaseZvkResponse {
    std::shared_ptr<Shared::ErrandPerformed> ErrandPerformed;
    RECORD_OF(StartErrandResponse, BaseZvkResponse, ErrandPerformed)
};
struct SpeedupErrandMessage {
    std::string PlayerId, ErrandId;
    RECORD(SpeedupErrandMessage, PlayerId, ErrandId)
};
RECORD_KIND(SpeedupErrandResponse, BaseZvkResponse);
struct ClaimErrandMessage {
    std::string PlayerId, ErrandId;
    RECORD(ClaimErrandMessage, PlayerId, ErrandId)
};
PLAYER_MESSAGE(ClaimAllErrandMessage);
struct ClaimErrandResponse : BaseZvkResponse {
    bool IsLevelUp = false;  // of the errand level
    RECORD_OF(ClaimErrandResponse, BaseZvkResponse, IsLevelUp)
};

struct GetLevelUpRequirementResponse : BaseZvkResponse {
    std::vector<Shared::ErrandLevelUpRequirement> Requirements;
    RECORD_OF(GetLevelUpRequirementResponse, BaseZvkResponse, Requirements)
};
struct GetErrandAvailabilityRespsonse : BaseZvkResponse {
    std::vector<Shared::ErrandAvailability> Availabilities;
    RECORD_OF(GetErrandAvailabilityRespsonse, BaseZvkResponse, Availabilities)
};

}  // namespace ZVK::HttpRequest
