#include "server/AdDeals.h"

#include "foundation/RecordRules.h"
#include "records/StoreMessages.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::string_view Again = "-again";  // at the end of a second portion's id

bool CanBeDoubled(const Shared::PremiumStoreItem& item) { return ZVK::IsFreeProduct(item.ProductId); }

bool HasSecondPortion(
    const Call& call, const Shared::PlayerDataModel& player, const std::string& storeId, const std::string& itemId) {
    auto count = [&](const std::string& id) {
        return std::ranges::count_if(player.Store.PurchaseList,
            [&](const auto& bought) { return bought.StoreId == storeId && bought.StoreItemId == id; });
    };
    auto fromBefore = std::ranges::count(call.Notes().SecondPortions, storeId + "/" + itemId);
    return count(itemId) + fromBefore > count(itemId + std::string(Again));
}

void GetSetting(Call& call, GetPremiumAdsBonusSettingResponse& reply) {
    reply.Setting = std::make_shared<Shared::PremiumAdsBonusSetting>();
    for (const auto& store : call.Content.PremiumStores)
        for (const auto& entry : store->Items)
            if (auto item = dynamic_cast<const Shared::PremiumStoreItem*>(entry.get()); item && CanBeDoubled(*item))
                reply.Setting->AvailableForViewingAdsBonus.push_back(item->ProductId);
}

void GetSecondPortion(Call& call, const GetStoreSubItemsMessage& body, GetStoreSubItemsResponse& reply) {
    const Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto second = FindSecondPortion(call, player, body.StoreId, body.StoreItemId + std::string(Again));
    reply.SubItems.push_back(std::make_shared<Shared::PremiumStoreSubItem>(*second));
}

}  // namespace

std::shared_ptr<const Shared::PremiumStoreSubItem> FindSecondPortion(
    const Call& call, const Shared::PlayerDataModel& player, const std::string& storeId, const std::string& itemId) {
    if (!itemId.ends_with(Again)) return nullptr;
    std::string parentId = itemId.substr(0, itemId.size() - Again.size());
    const Shared::PremiumStoreItem& parent = FindPremiumItem(call, storeId, parentId);
    if (!CanBeDoubled(parent) || !HasSecondPortion(call, player, storeId, parentId))
        throw Refusal{10816, "There is no second portion to take"};
    auto second = std::make_shared<Shared::PremiumStoreSubItem>();
    static_cast<Shared::PremiumStoreItem&>(*second) = parent;
    second->StoreItemId = itemId;
    second->ProductId += Again;
    second->ParentId = parentId;
    second->VIPPoint = 0;
    return second;
}

void KeepSecondPortions(
    const Call& call, const Shared::PlayerDataModel& player, const Shared::PremiumStoreDataModel& store) {
    for (const auto& entry : store.Items) {
        auto item = dynamic_cast<const Shared::PremiumStoreItem*>(entry.get());
        if (!item || !CanBeDoubled(*item)) continue;
        bool isLeft = HasSecondPortion(call, player, store.StoreId, item->StoreItemId);
        std::string name = store.StoreId + "/" + item->StoreItemId;
        std::erase(call.Notes().SecondPortions, name);
        if (isLeft) call.Notes().SecondPortions.push_back(name);
    }
}

void AddAdDeals(Endpoints& endpoints) {
    endpoints.Add("GetPremiumAdsBonusSetting", GetSetting);
    endpoints.Add("GetSubItemFor", GetSecondPortion);
}

}  // namespace Server
