#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/StoreMessages.h"
#include "server/AdDeals.h"
#include "server/Payments.h"
#include "server/Quests.h"
#include "server/Renewal.h"
#include "server/Rewards.h"

#include <algorithm>

// What is sold for real money: gems and deals, gifts, and skins.

namespace Server {

namespace {

using Shared::PremiumStoreItem;

// The day on which the present day, week or month of the game began.
Engine::DateTime FirstDay(Shared::StoreRefreshCycle cycle, Engine::DateTime now) {
    Engine::DateTime day = ZVK::ToZVKLocalTime(ZVK::ToZVKResetTime(now)).Date();
    if (cycle == Shared::StoreRefreshCycle::Weekly) day = ZVK::FirstDayOfWeek(day);
    if (cycle == Shared::StoreRefreshCycle::Monthly) day = ZVK::FirstDayOfMonth(day);
    return day;
}

Engine::DateTime CycleStart(Shared::StoreRefreshCycle cycle, Engine::DateTime now) {
    return FirstDay(cycle, now) - Engine::TimeSpan::FromHours(3);  // four in the morning there, in UTC
}

void CheckCanBuy(const Call& call, const Shared::PlayerDataModel& player, const PremiumStoreItem& item) {
    auto bought = [&player](const std::string& id) {
        return std::ranges::count(player.Store.PurchaseList, id, &Shared::PlayerPurchasetDataModel::StoreItemId);
    };
    bool isShown = item.OneTimeOnly || item.PurchaseRequirement.empty() || bought(item.PurchaseRequirement) > 0;
    if (!item.IsActive(call.Now) || !isShown) throw Refusal{10813, "This can't be bought now"};
    int32_t limit = item.OneTimeOnly ? 1 : item.PurchasableLimit;
    if (limit > 0 && bought(item.StoreItemId) >= limit) throw Refusal{ErrorCodes::PlayerOutdated, "This is sold out"};
}

void GetStores(Call& call, const GetPremiumStoreMessage& body, GetPremiumStoreResponse& reply) {
    call.Player(body.PlayerId);
    reply.PremiumStores = call.Content.PremiumStores;
}

void GetProductIds(Call& call, GetIapProductIdResponse& reply) {
    for (const auto& product : call.Content.Products) reply.ProductIds.push_back(product.ProductId);
}

void CouldBuy(Call& call, const CouldBuyPremiumMessage& body, BaseResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckCanBuy(call, player, FindPremiumItem(call, body.StoreId, body.StoreItemId));
}

// ---- Gifts

const Shared::ItemSubscription& GiftOf(const Call& call, const std::string& itemId) {
    auto gift = dynamic_cast<const Shared::ItemSubscription*>(call.Content.Item(itemId));
    if (!gift) throw Refusal{10814, "There is no such gift"};
    return *gift;
}

Shared::RewardDataModel GiftRewards(const Shared::ItemSubscription& gift, Shared::SubscriptionRewardType type) {
    Shared::RewardDataModel rewards;
    for (const auto& entry : gift.Rewards)
        if (entry.Type == type) AddTo(rewards, entry.Items);
    return rewards;
}

void StartGift(Call& call, Shared::PlayerDataModel& player, const std::string& itemId, BaseResponse& reply) {
    const Shared::ItemSubscription& gift = GiftOf(call, itemId);
    auto& all = call.Notes().Subscriptions;
    auto held = std::ranges::find(all, itemId, [](const auto& entry) { return entry->ItemId; });
    if (held == all.end()) {
        all.push_back(std::make_shared<Shared::PlayerSubscriptionModel>());
        all.back()->PlayerId = player.PlayerId;
        all.back()->ItemId = itemId;
        held = all.end() - 1;
    }
    (*held)->ExpireAt = std::max((*held)->ExpireAt, call.Now) + gift.ActiveDuration;
    GiveAndTell(call, player, GiftRewards(gift, Shared::SubscriptionRewardType::Instant), reply);
}

void GetGifts(Call& call, const GetPlayerSubcriptionRequest& body, GetSubscriptionResponse& reply) {
    call.Player(body.PlayerId);
    std::ranges::copy_if(call.Notes().Subscriptions, std::back_inserter(reply.PlayerSubscriptions),
        [&](const auto& held) { return held->ExpireAt > call.Now; });
}

void ClaimGift(Call& call, const ClaimSubscriptionDailyRewards& body, ClaimDailySubscriptionResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const Shared::ItemSubscription& gift = GiftOf(call, body.SubcriptionItemId);
    for (const auto& held : call.Notes().Subscriptions) {
        if (held->ItemId != gift.ItemId || held->ExpireAt <= call.Now) continue;
        auto& claim = held->ClaimRecord[Shared::SubscriptionRewardType::Daily];
        if (!ZVK::IsDailyReset(claim.LastClaim, call.Now)) break;
        claim.LastClaim = call.Now;
        ++claim.TotalClaim;
        return GiveAndTell(call, player, GiftRewards(gift, Shared::SubscriptionRewardType::Daily), reply);
    }
    throw Refusal{ErrorCodes::PlayerOutdated, "There is nothing to claim today"};
}

// ---- Buying

void BuyPremium(Call& call, const BuyPremiumMessage& body, BuyPremiumResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto second = FindSecondPortion(call, player, body.StoreId, body.StoreItemId);
    const PremiumStoreItem& item = second ? *second : FindPremiumItem(call, body.StoreId, body.StoreItemId);
    // What was paid is given in any case.
    if (!second && ZVK::IsFreeProduct(item.ProductId)) CheckCanBuy(call, player, item);
    SpendReceipt(call, item.ProductId, body.Receipt);
    GiveAndTell(call, player, item.Reward, reply);
    if (auto gift = dynamic_cast<const Shared::PremiumSubscriptionItem*>(&item))
        StartGift(call, player, gift->SubscriptionItemId, reply);
    player.Store.Point += item.VIPPoint;
    player.Store.PurchaseList.push_back({body.StoreId, body.StoreItemId});
    Did<Shared::PurchaseSpecificStoreItemQuestItem>(call, player, 1,
        [&](const auto& task) { return task.StoreId == body.StoreId && task.StoreItemId == body.StoreItemId; });
    reply.PlayerStore = player.Store;
}

// A few each month, in turns. Who has paid for another gets it all the same.
void GetSkins(Call& call, GetSkinItemResponse& reply) {
    constexpr size_t OnSale = 3;
    const auto& skins = call.Content.SkinStores;
    auto month = FirstDay(Shared::StoreRefreshCycle::Monthly, call.Now).ToCalendar();
    size_t turns = std::max<size_t>((skins.size() + OnSale - 1) / OnSale, 1);
    size_t first = static_cast<size_t>(month.Year * 12 + month.Month) % turns * OnSale;
    for (size_t i = first; i < std::min(first + OnSale, skins.size()); ++i) reply.SkinStores.push_back(skins[i]);
}

void BuySkin(Call& call, const BuySkinItemMessage& body, BuySkinItemResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.playerId);
    for (const auto& skin : call.Content.SkinStores) {
        if (skin->SkinStoreItemId != body.skinStoreItemId) continue;
        SpendReceipt(call, skin->ProductId, body.receipt);
        GiveAndTell(call, player, skin->Rewards, reply);
        reply.PlayerStore = player.Store;
        return;
    }
    throw Refusal{10812, "This isn't in the store"};
}

}  // namespace

// What comes every year has a row for each time; that which runs now counts.
const PremiumStoreItem& FindPremiumItem(const Call& call, const std::string& storeId, const std::string& itemId) {
    const PremiumStoreItem* found = nullptr;
    for (const auto& store : call.Content.PremiumStores)
        if (store->StoreId == storeId)
            for (const auto& entry : store->Items)
                if (auto item = dynamic_cast<const PremiumStoreItem*>(entry.get()); item && item->StoreItemId == itemId)
                    if (!found || item->IsActive(call.Now)) found = item;
    if (!found) throw Refusal{10812, "This isn't in the store"};
    return *found;
}

void RenewStores(Call& call, Shared::PlayerDataModel& player) {
    for (const auto& store : call.Content.PremiumStores) {
        if (store->RefreshCycle == Shared::StoreRefreshCycle::None) continue;
        Engine::DateTime& since = call.Notes().StoreCycles[store->StoreId];
        Engine::DateTime start = CycleStart(store->RefreshCycle, call.Now);
        if (since >= start) continue;
        since = start;
        KeepSecondPortions(call, player, *store);
        std::erase_if(player.Store.PurchaseList, [&](const auto& bought) { return bought.StoreId == store->StoreId; });
    }
}

void AddPremiumStore(Endpoints& endpoints) {
    AddAdDeals(endpoints);
    endpoints.Add("GetIapProductId", GetProductIds);
    endpoints.Add("GetPremiumStore", GetStores);
    endpoints.Add("CouldBuyPremium", CouldBuy);
    endpoints.Add("BuyPremiumStore", BuyPremium);
    endpoints.Add("GetSubscriptions", GetGifts);
    endpoints.Add("SubscriptionClaimDaily", ClaimGift);
    endpoints.Add("GetSkinItem", GetSkins);
    endpoints.Add("BuySkinItem", BuySkin);
}

}  // namespace Server
