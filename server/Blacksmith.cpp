#include "foundation/RecordRules.h"
#include "records/ItemMessages.h"
#include "server/Call.h"
#include "server/Quests.h"
#include "server/Rewards.h"

namespace Server {

namespace {

std::shared_ptr<Shared::ItemEquipment> FindEquipment(const Call& call, const auto& isMeant) {
    for (const auto& item : call.Content.Items)
        if (auto found = std::dynamic_pointer_cast<Shared::ItemEquipment>(item); found && isMeant(*found)) return found;
    throw Refusal{10611, "Nobody can forge this"};
}

const Shared::BlacksmithModel& TierOf(const Call& call, int32_t rarity) {
    for (const auto& tier : call.Content.Blacksmith)
        if (tier->Tier == rarity) return *tier;
    throw Refusal{10611, "Nobody can forge this"};
}

// A piece is made of several of the next lower rarity for the same slot.
void Craft(Call& call, const BlacksmithCraftMessage& body, BlacksmithCraftResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto goal = FindEquipment(call, [&](const auto& item) { return item.ItemId == body.CraftItemId; });
    auto material = FindEquipment(call, [&](const auto& item) {
        return item.EquipSlot == goal->EquipSlot && item.Rarity == ZVK::MaterialRarity(goal->Rarity);
    });
    const Shared::BlacksmithModel& tier = TierOf(call, goal->Rarity);
    int32_t held = player.Inventory.Items.ValueOr(material->ItemId, 0);
    int32_t gold = player.Currency.Currencies.ValueOr(Shared::CurrencyType::Gold, 0);
    if (body.Amount < 1 || tier.RequiredAmount < 1 || body.Amount > held / tier.RequiredAmount ||
        int64_t{tier.Cost} * body.Amount > gold)
        throw Refusal{ErrorCodes::PlayerOutdated, "Not enough"};

    reply.GoldCost = tier.Cost * body.Amount;
    reply.ReceivedItem = goal;
    reply.Amount = body.Amount;
    reply.Ingredients = {{material, tier.RequiredAmount * body.Amount}};
    Pay(player, {{Shared::CurrencyType::Gold, reply.GoldCost}});
    PutIntoBag(player, material->ItemId, -reply.Ingredients[0].Amount);
    PutIntoBag(player, goal->ItemId, body.Amount);
    Did<Shared::BlacksmithQuestItem>(call, player, body.Amount);
    Did<Shared::CraftTierExclusiveEquipment>(call, player, body.Amount,
        [&](const auto& task) { return task.Tier == goal->Rarity && task.Type == goal->EquipSlot; });
    Did<Shared::ObtainItemQuestItem>(
        call, player, body.Amount, [&](const auto& task) { return task.ItemId == goal->ItemId; });
}

void GetByTier(
    Call& call, const BlacksmithGetEquipmentByTierMessage& body, BlacksmithGetEquipmentByTierResponse& reply) {
    reply.GoldCostUpgrade = TierOf(call, body.Tier).Cost;
    for (const auto& item : call.Content.Items)
        if (auto equipment = std::dynamic_pointer_cast<Shared::ItemEquipment>(item))
            if (equipment->Rarity == body.Tier) reply.Items.push_back(equipment);
}

}  // namespace

void AddBlacksmith(Endpoints& endpoints) {
    endpoints.Add("BlacksmithCraft", Craft);
    endpoints.Add("BlacksmithGetEquipmentByTier", GetByTier);
}

}  // namespace Server
