#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/StoreMessages.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

// The general store. A player keeps the goods that he has seen until he asks for them on another day: his clock may be
// behind the server's.

namespace Server {

namespace {

std::shared_ptr<Shared::StoreItem> MakeOffer(Call& call, const Shared::StoreSlotContent& content) {
    if (auto currency = dynamic_cast<const Shared::CurrencySlotContent*>(&content)) {
        auto offer = std::make_shared<Shared::CurrencyStoreItem>();
        offer->Type = currency->Type;
        offer->Reward.Rewards = {std::make_shared<Shared::CurrencyRewardItem>(currency->Type, content.Amount)};
        return offer;
    }
    auto offer = std::make_shared<Shared::GameItemStoreItem>();
    offer->StoreItemType = Shared::StoreItemType::Item;
    if (auto item = dynamic_cast<const Shared::ItemSlotContent*>(&content)) {
        offer->ItemId = item->ItemId;
    } else if (auto random = dynamic_cast<const Shared::RandomEquipmentSlotContent*>(&content)) {
        offer->ItemId = call.Draw(call.Content.EquipmentOf(random->RarityRange));
    }
    offer->Reward.Rewards = {std::make_shared<Shared::GameItemRewardItem>(offer->ItemId, content.Amount)};
    return offer;
}

// What was bought of the old goods is forgotten with them.
void Fill(Call& call, Shared::PlayerDataModel& player, int32_t resetTimes) {
    Ledger& notes = call.Notes();
    auto store = std::make_shared<Shared::PlayerStoreDataModel>();
    store->StoreId = call.Store.NewPlayerId();
    store->PlayerId = player.PlayerId;
    store->ResetTimes = resetTimes;
    if (notes.Store)
        std::erase_if(
            player.Store.PurchaseList, [&](const auto& purchase) { return purchase.StoreId == notes.Store->StoreId; });
    for (const auto& slot : call.Content.Store.Rule.SlotSpecifications) {
        const auto& content = call.Draw(slot.ContentChoices);
        auto offer = store->Items.emplace_back(MakeOffer(call, *content));
        offer->StoreItemId = store->StoreId + "." + std::to_string(store->Items.size());
        offer->PurchasableLimit = 1;
        offer->Amount = content->Amount;
        offer->Price = content->Price;
        if (content->IsDiscounted) offer->DiscountRate = call.Draw(call.Content.Store.DiscountRates);
    }
    notes.Store = store;
    notes.StoreDay = call.Now;
}

bool IsOfToday(const Call& call) { return call.Notes().Store && !ZVK::IsDailyReset(call.Notes().StoreDay, call.Now); }

int32_t ResetsToday(const Call& call) { return IsOfToday(call) ? call.Notes().Store->ResetTimes : 0; }

int32_t ResetCost(const Call& call) {
    const auto& costs = call.Content.Store.ResetCosts;
    if (costs.empty()) throw Refusal{10801, "There is nothing else in the store"};
    return costs[std::min(static_cast<size_t>(ResetsToday(call)), costs.size() - 1)];
}

void GetStore(Call& call, const GetStoreMessage& body, GetStoreResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!IsOfToday(call)) Fill(call, player, 0);
    reply.Store = call.Notes().Store;
}

void BuyStoreItem(Call& call, const BuyStoreMessage& body, BuyStoreResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const auto& store = call.Notes().Store;
    std::shared_ptr<Shared::StoreItem> offer;
    for (const auto& item : store ? store->Items : std::vector<std::shared_ptr<Shared::StoreItem>>())
        if (item->StoreItemId == body.StoreItemId) offer = item;
    if (!offer) throw Refusal{ErrorCodes::PlayerOutdated, "This isn't in the store"};
    auto& bought = player.Store.PurchaseList;
    if (std::ranges::count(bought, body.StoreItemId, &Shared::PlayerPurchasetDataModel::StoreItemId))
        throw Refusal{ErrorCodes::PlayerOutdated, "This is sold out"};

    PayAndTell(call, player, offer->Price.Type, ZVK::FinalPrice(*offer), reply);
    GiveAndTell(call, player, offer->Reward, reply);
    bought.push_back({store->StoreId, body.StoreItemId});
    reply.PlayerStore = player.Store;
    Did<Shared::BuyStoreQuestItem>(call, player);
}

void TellResetCost(Call& call, const ResetCostMessage& body, ResetCostResponse& reply) {
    call.Player(body.PlayerId);
    reply.Amount = ResetCost(call);
}

void ResetStore(Call& call, const ResetStoreMessage& body, ResetStoreResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    PayAndTell(call, player, Shared::CurrencyType::Premium, ResetCost(call), reply);
    Fill(call, player, ResetsToday(call) + 1);
    reply.Store = player.Store;
}

}  // namespace

void AddStore(Endpoints& endpoints) {
    endpoints.Add("GetStore", GetStore);
    endpoints.Add("BuyStore", BuyStoreItem);
    endpoints.Add("ResetCost", TellResetCost);
    endpoints.Add("ResetStore", ResetStore);
}

}  // namespace Server
