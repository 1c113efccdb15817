#include "store/gifts/GiftManager.h"

#include "engine/Log.h"
#include "foundation/GameClock.h"
#include "foundation/GiftSignals.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StartupSignals.h"
#include "records/StoreMessages.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

constexpr TimeSpan FetchingCooldown = TimeSpan::FromSeconds(20);

}  // namespace

void GiftManager::Initialize() {
    auto refresh = [this] { InitPlayerGiftData(true); };
    auto peek = [this] { InitPlayerGiftData(true, Loading::Quiet); };
    _signalManager->Subscribe<UpdatePremiumStoreDataSignal>(this, peek);
    // Nobody answers what was asked for the player before.
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { _peeking = false; });
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, peek);
    _signalManager->Subscribe<IAPGiftDailyClaim>(this, refresh);
    _signalManager->Subscribe<GiftExpiredSignal>(this, refresh);
    _signalManager->Subscribe<PremiumStoreDataUpdatedSignal>(this, &GiftManager::InitGiftStoreData);
    _signalManager->SubscribeOnce<AllLoadDoneSignal>(
        this, [this] { InitPlayerGiftData(false, Loading::Quiet); }, Retroactive);
}

void GiftManager::InitPlayerGiftData(bool isForced, Loading how) {
    bool isForBadge = how == Loading::Quiet;
    if (_requesting || (isForBadge && _peeking)) return;
    if (!isForced && _clock->UtcNow() - _lastFetching <= FetchingCooldown) return InitGiftStoreData();
    (isForBadge ? _peeking : _requesting) = true;
    auto answer = [this, isForBadge, known = _lastFetching](auto reply) {
        (isForBadge ? _peeking : _requesting) = false;
        if (isForBadge && _lastFetching != known) return;  // what has come meanwhile is newer
        if (!reply->IsSuccess) {
            if (!HasPopupOfItsOwn(*reply)) _signalManager->Fire(GiftDataRefusedSignal());
            return;
        }
        _lastFetching = _clock->UtcNow();
        _subscriptions->SetPlayerSubscription(reply->PlayerSubscriptions);
        InitGiftStoreData();
    };
    _subscriptions->GetPlayerSubscription(On(answer), how);
}

void GiftManager::InitGiftStoreData() {
    _giftsDetails.clear();
    auto store = _subscriptions->GiftStoreDataModel();
    if (!store) Log::Info("There are no gifts on sale");
    for (const auto& item : store ? store->Items : std::vector<std::shared_ptr<StoreItem>>()) {
        auto sold = std::dynamic_pointer_cast<const PremiumSubscriptionItem>(item);
        auto gift = sold ? _subscriptions->GetSubscriptionItem(sold->SubscriptionItemId) : nullptr;
        if (!gift || !sold->IsActive(_clock->UtcNow())) continue;
        auto held = _subscriptions->GetPlayerSubscription(gift->ItemId);
        if (!held && !gift->ExtendableGroup.empty()) held = FindExtended(*store, gift->ExtendableGroup);
        _giftsDetails.push_back({gift, sold, held});
    }
    _subscriptions->ActiveSubscription.clear();
    for (const IngameGiftDetail& gift : _giftsDetails) _subscriptions->ActiveSubscription.push_back(gift.ItemSubs);
    for (const auto& held : _subscriptions->PlayerSubscriptions())
        if (auto gift = _subscriptions->GetSubscriptionItem(held->ItemId);
            gift && _subscriptions->IsRunning(*held) &&
            !std::ranges::count(_giftsDetails, held, &IngameGiftDetail::PlayerSubs))
            _giftsDetails.push_back({gift, nullptr, held});
    _signalManager->Fire(GiftDataUpdatedSignal());
}

// A gift of the group that isn't sold any more, but still runs for the player.
std::shared_ptr<const PlayerSubscriptionModel> GiftManager::FindExtended(
    const PremiumStoreDataModel& store, const std::string& group) const {
    DateTime now = _clock->UtcNow();
    std::shared_ptr<const PlayerSubscriptionModel> found;
    for (const auto& item : store.Items) {
        auto sold = dynamic_cast<const PremiumSubscriptionItem*>(item.get());
        auto gift =
            sold && !sold->IsActive(now) ? _subscriptions->GetSubscriptionItem(sold->SubscriptionItemId) : nullptr;
        if (!gift || gift->ExtendableGroup != group) continue;
        auto held = _subscriptions->GetPlayerSubscription(gift->ItemId);
        if (held && held->ExpireAt > now) found = held;
    }
    return found;
}

// ---- The badge

int GiftManager::CountWaiting() const {
    auto isUnclaimed = [this](const auto& held) { return !_subscriptions->IsTodayGiftsClaimed(held.get()); };
    auto isNew = [this](
                     const IngameGiftDetail& gift) { return !_localSettings->IsGiftAlreadySeen(gift.ItemSubs->Name); };
    return static_cast<int>(std::max(std::ranges::count_if(_subscriptions->PlayerSubscriptions(), isUnclaimed),
        std::ranges::count_if(_giftsDetails, isNew)));
}

void GiftManager::MarkAsSeen() {
    for (const IngameGiftDetail& gift : _giftsDetails) _localSettings->SaveGiftAsSeen(gift.ItemSubs->Name);
}

}  // namespace ZVK
