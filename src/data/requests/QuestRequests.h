#pragma once

#include "data/requests/MasterData.h"
#include "records/QuestMessages.h"

namespace ZVK {

struct QuestRequestManager : Service {
    Endpoint<GetQuestMessage, GetQuestResponse> GetAll{"GetQuest", GET, Background};
    Endpoint<ClaimQuestMessage, ClaimQuestResponse> Claim{"ClaimQuest", POST};
    Endpoint<ClaimAllQuestMessage, ClaimQuestResponse> ClaimAll{"ClaimAllQuest", POST};
    Endpoint<CollectQuestMessage, CollectQuestResponse> Collect{"CollectQuest", POST};
    Endpoint<GetMilestoneMessage, GetMilestoneResponse> GetMilestone{"GetMilestone", POST};
    Endpoint<ClaimMilestoneMessage, ClaimMilestoneResponse> ClaimMilestone{"ClaimMilestone", POST};
    Endpoint<ClaimAllMilestoneMessage, ClaimMilestoneResponse> ClaimAllMilestone{"ClaimAllMilestone", POST};
    Endpoint<GetPlayerQuestStatusMessage, GetPlayerQuestStatusResponse> GetStatus{"GetPlayerQuestStatus", POST};
    // The same for the main menu's badges, which ask again and again and must not hold off taps.
    Endpoint<GetMilestoneMessage, GetMilestoneResponse> PeekMilestone{"GetMilestone", POST, Background};
    Endpoint<GetPlayerQuestStatusMessage, GetPlayerQuestStatusResponse> PeekStatus{
        "GetPlayerQuestStatus", POST, Background};
};

// Quests that all players fill together.
struct CommunityQuestRequestManager : Service {
    Endpoint<GetCommunityQuestMessage, GetCommunityQuestResponse> Get{"GetCommunityQuest", POST, Background};
    Endpoint<GetCommunityQuestResultMessage, GetCommunityQuestResultResponse> GetResult{
        "GetCommunityQuestResult", POST};
    Endpoint<ClaimCommnuityQuestRewardsMessage, ClaimCommnuityQuestRewardsResponse> Claim{"ClaimCommunityQuest", POST};
    Endpoint<ClaimAllCommnuityQuestRewardsMessage, ClaimCommnuityQuestRewardsResponse> ClaimAll{
        "ClaimAllCommunityQuest", POST};
};

struct ErrandRequestManager : Service {
    Endpoint<GetErrandMessage, GetErrandResponse> GetErrand{"GetErrand", POST, Initial};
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
