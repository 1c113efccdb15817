#pragma once

#include "data/requests/MasterData.h"
#include "records/QuestMessages.h"

namespace ZVK {

struct QuestRequestManager : Service {
    Endpoint<GetQuestMessage, GetQuestResponse> GetAll{"GetQuest", GET, Background};
    Endpoint<ClaimQuestMessage, ClaimQuestResponse> Claim{"ClaimQuest", POST};
    Endpoint<ClaimAllQuestMessage, ClaimQuestResponse> ClaimAll{"ClaimAllQuest", POST};
    Endpoint<CollectQuestMessage, CollectQuestResponse> Collect{"CollectQuest", POST};
    DualEndpoint<GetMilestoneMessage, GetMilestoneResponse> GetMilestone{"GetMilestone", ASK};
    Endpoint<ClaimMilestoneMessage, ClaimMilestoneResponse> ClaimMilestone{"ClaimMilestone", POST};
    Endpoint<ClaimAllMilestoneMessage, ClaimMilestoneResponse> ClaimAllMilestone{"ClaimAllMilestone", POST};
    DualEndpoint<GetPlayerQuestStatusMessage, GetPlayerQuestStatusResponse> GetStatus{"GetPlayerQuestStatus", ASK};
};

// Quests that all players fill together.
struct CommunityQuestRequestManager : Service {
    Endpoint<GetCommunityQuestMessage, GetCommunityQuestResponse> Get{"GetCommunityQuest", ASK, Background};
    Endpoint<GetCommunityQuestResultMessage, GetCommunityQuestResultResponse> GetResult{"GetCommunityQuestResult", ASK};
    Endpoint<ClaimCommnuityQuestRewardsMessage, ClaimCommnuityQuestRewardsResponse> Claim{"ClaimCommunityQuest", POST};
    Endpoint<ClaimAllCommnuityQuestRewardsMessage, ClaimCommnuityQuestRewardsResponse> ClaimAll{
        "ClaimAllCommunityQuest", POST};
};

struct ErrandRequestManager : Service {
    Endpoint<GetErrandMessage, GetErrandResponse> GetErrand{"GetErrand", ASK, Initial};
    Endpoint<StartErrandMessage, StartErrandResponse> StartErrand{"StartErrand", POST};
    Endpoint<SpeedupErrandMessage, SpeedupErrandResponse> Speedup{"SpeedupErrand", POST};
    Endpoint<ClaimErrandMessage, ClaimErrandResponse> Claim{"ClaimErrand", POST};
    Endpoint<ClaimAllErrandMessage, ClaimErrandResponse> ClaimAll{"ClaimAllErrand", POST};
    Endpoint<ResetErrandMessage, ResetErrandResponse> Reset{"ResetErrand", POST};
    Table<&GetLevelUpRequirementResponse::Requirements> GetLevelUpRequirementRequest{
        "ErrandLevelUpRequirement", "game_errand_levelup_requirement"};
    Table<&GetErrandAvailabilityRespsonse::Availabilities> GetAvailability{
        "GetErrandAvailability", "game_errand_availability"};
};

}  // namespace ZVK
