#include "store/gifts/SubscriptionDataManager.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/StoreRequests.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/PopupSignals.h"
#include "store/premium/PremiumStoreManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

// Null when none has that id, whatever its case.
template <class Items>
auto FindById(const Items& items, std::string_view id) -> typename Items::value_type {
    std::string wanted = ToLower(id);
    auto found = std::ranges::find_if(items, [&](const auto& item) { return ToLower(item->ItemId) == wanted; });
    return found == items.end() ? nullptr : *found;
}

}  // namespace

// ---- Look-ups

std::vector<const ItemSubscription*> SubscriptionDataManager::Subscriptions() const {
    return _itemDataLibrary->GetSubscriptions();
}

const ItemSubscription* SubscriptionDataManager::GetSubscriptionItem(std::string_view itemId) const {
    return FindById(Subscriptions(), itemId);
}

std::shared_ptr<const PlayerSubscriptionModel> SubscriptionDataManager::GetPlayerSubscription(
    std::string_view itemId) const {
    return FindById(_playerSubscriptions, itemId);
}

std::shared_ptr<const PremiumStoreDataModel> SubscriptionDataManager::GiftStoreDataModel() const {
    for (const auto& store : _premiumStore->GetPremiumStores())
        if (store->Name == "Gifts") return store;
    return nullptr;
}

std::shared_ptr<const PremiumSubscriptionItem> SubscriptionDataManager::GetGiftsSubscriptionItem(
    std::string_view storeItemId) const {
    auto store = GiftStoreDataModel();
    if (!store) return nullptr;
    std::string wanted = ToLower(storeItemId);
    for (const auto& item : store->Items)
        if (ToLower(item->StoreItemId) == wanted) return std::dynamic_pointer_cast<const PremiumSubscriptionItem>(item);
    return nullptr;
}

std::shared_ptr<const PlayerSubscriptionModel> SubscriptionDataManager::GetPlayerSubscriptionModel(
    std::string_view storeItemId) const {
    if (auto gift = GetGiftsSubscriptionItem(storeItemId))
        for (const auto& subscription : _playerSubscriptions)
            if (subscription->ItemId == gift->SubscriptionItemId) return subscription;
    return nullptr;
}

const ItemSubscription* SubscriptionDataManager::GetSubscriptionModel(std::string_view storeItemId) const {
    if (auto gift = GetGiftsSubscriptionItem(storeItemId))
        for (const ItemSubscription* item : Subscriptions())
            if (item->ItemId == gift->SubscriptionItemId) return item;
    return nullptr;
}

// ---- What the player has

void SubscriptionDataManager::GetPlayerSubscription(
    Callback<std::shared_ptr<GetSubscriptionResponse>> done, Loading how) {
    _requests->Get.As(how)({_player->PlayerId()}, std::move(done));
}

void SubscriptionDataManager::SetPlayerSubscription(PlayerSubscriptionList subscriptions) {
    _playerSubscriptions = std::move(subscriptions);
    std::string gifts;
    for (const auto& subscription : _playerSubscriptions) gifts += GetActiveGiftsType(subscription->ItemId);
    if (gifts.empty()) gifts = "None";
    if (gifts == _toldGifts) return;
    _toldGifts = gifts;
    _signalManager->Fire(PlayerGiftsUpdateSignal(gifts));
}

int SubscriptionDataManager::GetBenefitTime(std::string_view storeItemId) const {
    auto subscription = GetPlayerSubscriptionModel(storeItemId);
    return subscription && IsRunning(*subscription) ? (subscription->ExpireAt - _clock->UtcNow()).Days() : -1;
}

bool SubscriptionDataManager::IsTodayGiftsClaimed(const PlayerSubscriptionModel* subscription, DateTime now) {
    auto daily = subscription ? subscription->ClaimRecord.Find(SubscriptionRewardType::Daily) : nullptr;
    return daily && !IsDailyReset(daily->LastClaim, now);
}
bool SubscriptionDataManager::IsTodayGiftsClaimed(const PlayerSubscriptionModel* subscription) const {
    return IsTodayGiftsClaimed(subscription, _clock->UtcNow());
}

bool SubscriptionDataManager::IsHasBenefit() const {
    return std::ranges::any_of(_playerSubscriptions, [this](const auto& subscription) {
        auto item = IsRunning(*subscription) ? GetSubscriptionItem(subscription->ItemId) : nullptr;
        return item && !item->Benefits.empty();
    });
}

bool SubscriptionDataManager::IsRunning(const PlayerSubscriptionModel& subscription) const {
    return subscription.ExpireAt > _clock->UtcNow();
}

std::string SubscriptionDataManager::GetActiveGiftsType(std::string_view itemId) const {
    const ItemSubscription* item = GetSubscriptionItem(itemId);
    return !item ? "None" : item->Benefits.empty() ? "Monthly" : "Deluxe";
}

// ---- Buying and claiming

void SubscriptionDataManager::PurchaseSubscribe(const std::string& productId) { _premiumStore->Purchase(productId); }
void SubscriptionDataManager::PurchaseSubscribe(const std::shared_ptr<const PremiumSubscriptionItem>& item) {
    _premiumStore->Purchase(item);
}

void SubscriptionDataManager::ClaimDaySubscription(const std::string& itemId) {
    _requests->ClaimDaily(
        {_player->PlayerId(), itemId}, On([this, itemId](std::shared_ptr<ClaimDailySubscriptionResponse> reply) {
            if (!reply->IsSuccess) return TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
            if (auto gains = reply->Get<RewardsAttachment>()) {
                _player->AddRewards(gains->Rewards.Rewards);
                _signalManager->Fire(DisplayRewardPopupSignal(gains->Rewards.Rewards));
            }
            _signalManager->Fire(IAPGiftDailyClaim(itemId));
        }));
}

}  // namespace ZVK
