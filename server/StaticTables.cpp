#include "records/CampaignMessages.h"
#include "records/HeroMessages.h"
#include "records/ItemMessages.h"
#include "records/QuestMessages.h"
#include "records/SystemMessages.h"
#include "server/Call.h"

namespace Server {

void AddTables(Endpoints& endpoints) {
    endpoints.Add<GetAllHeroesResponse>("GetZivi", [](Call& call, auto& reply) { reply.Heroes = call.Content.Heroes; });
    endpoints.Add<GetAllHeroVisualDataResponse>(
        "GetZiviVisual", [](Call& call, auto& reply) { reply.VisualData = call.Content.HeroVisuals; });
    endpoints.Add<GetItemResponse>("GetItem", [](Call& call, auto& reply) { reply.Items = call.Content.Items; });
    endpoints.Add<GetEquipmentSetsResponse>(
        "GetEquipmentSets", [](Call& call, auto& reply) { reply.Sets = call.Content.EquipmentSets; });
    endpoints.Add<GetCampaignResponse>(
        "GetAllCampaign", [](Call& call, auto& reply) { reply.Chapters = call.Content.Chapters; });
    endpoints.Add<GetCostResponse>("GetCost", [](Call& call, auto& reply) { reply.Costs = call.Content.Costs; });
    endpoints.Add<GetDailyLoginResponse>(
        "GetDailyLogin", [](Call& call, auto& reply) { reply.DailyLoginData = call.Content.DailyRewards; });
    endpoints.Add<AltarRewardResponse>(
        "GetAltarRewards", [](Call& call, auto& reply) { reply.AltarRewards = call.Content.AltarRewards; });
    endpoints.Add<BlacksmithGetAllTierCostResponse>(
        "BlacksmithGetAllTierCost", [](Call& call, auto& reply) { reply.Costs = call.Content.Blacksmith; });
    endpoints.Add<GetErrandAvailabilityRespsonse>("GetErrandAvailability",
        [](Call& call, auto& reply) { reply.Availabilities = call.Content.ErrandAvailability; });
    endpoints.Add<GetLevelUpRequirementResponse>(
        "ErrandLevelUpRequirement", [](Call& call, auto& reply) { reply.Requirements = call.Content.ErrandLevels; });
}

}  // namespace Server
