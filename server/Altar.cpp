#include "foundation/RecordRules.h"
#include "records/HeroMessages.h"
#include "server/FightClubSeasons.h"
#include "server/Heroes.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

void Sacrifice(Call& call, const SacrificeMessage& body, SacrificeResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (body.RosterIds.empty() || body.RosterIds.size() >= player.Heroes.Heroes.size())
        throw Refusal{ErrorCodes::PlayerOutdated, "Somebody has to stay"};
    Shared::RewardDataModel gains;
    for (const std::string& id : body.RosterIds) {
        int32_t rarity = DefinitionOf(call, OwnedHero(player, id)).Star;
        for (const auto& row : call.Content.AltarRewards)
            if (row->Rarity == rarity) AddTo(gains, row->Reward.Rewards);
        LetGo(call, player, id);
    }
    Give(call, player, gains, reply);
    Did<Shared::AltarQuestItem>(call, player, static_cast<int32_t>(body.RosterIds.size()));
    reply.Rewards = gains;
}

bool IsMeant(const Shared::FusionMaterial& material, const Shared::HeroDataModel& hero) {
    return ZVK::Fits(material, hero.HeroId, hero.Star, hero.Faction);
}

// The ingredients come in the order of the recipe's materials. The first is the one that becomes the new hero: its
// level, rank and mudra go on.
void Fuse(Call& call, const FusionMessage& body, FusionResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto recipe = std::ranges::find(call.Content.Fusions, body.HeroId, [](const auto& row) { return row->HeroId; });
    if (recipe == call.Content.Fusions.end()) throw Refusal{10512, "There is no such recipe"};

    auto next = body.Ingredients.begin();
    for (const auto& material : (*recipe)->Materials)
        for (int32_t i = 0; i < material->Amount; ++i, ++next)
            if (next == body.Ingredients.end() || !IsMeant(*material, DefinitionOf(call, OwnedHero(player, *next))))
                throw Refusal{10513, "The recipe takes other heroes"};
    if (next != body.Ingredients.end() || body.Ingredients.empty())
        throw Refusal{10513, "The recipe takes other heroes"};

    const std::string& main = body.Ingredients.front();
    auto made = NewHero(body.HeroId);
    made->Hero->Level = OwnedHero(player, main).Level;
    made->Hero->Rank = OwnedHero(player, main).Rank;
    Shared::RewardDataModel gains{{made}};
    GiveAndTell(call, player, gains, reply);
    const Shared::HeroRosterData& fused = *player.Heroes.Heroes.back();
    for (const auto& mudra : call.Notes().Mudras)
        if (mudra->HeroRosterId == main) mudra->HeroRosterId = fused.RosterId;
    // In the parties kept here he takes their place, as the client lets him in its own.
    auto takePlace = [&](std::vector<std::string>& party) {
        if (auto place = std::ranges::find_first_of(party, body.Ingredients); place != party.end())
            *place = fused.RosterId;
    };
    for (const DungeonRun& run : call.Notes().Dungeons) takePlace(run.Player->Formation);
    for (auto& [type, party] : player.Parties.PartyList) takePlace(party.RosterIds);
    TakePlaceInClub(call, player, body.Ingredients, fused);

    auto payment = std::make_shared<PaymentAttachment>();
    for (const std::string& id : body.Ingredients) {
        LetGo(call, player, id);
        auto gone = std::make_shared<Shared::HeroRemoveRewardItem>();
        gone->EnumType = Shared::RewardItemType::RemoveHero;
        gone->Amount = -1;
        gone->RosterId = id;
        payment->Payment.Rewards.push_back(gone);
    }
    reply.AddAttach(payment);
    Did<Shared::FusionQuestItem>(call, player);
}

}  // namespace

void AddAltar(Endpoints& endpoints) {
    endpoints.Add("Sacrifice", Sacrifice);
    endpoints.Add("Fusion", Fuse);
    endpoints.Add<GetFusionResponse>(
        "GetFusion", [](Call& call, auto& reply) { reply.Recipes = call.Content.Fusions; });
}

}  // namespace Server
