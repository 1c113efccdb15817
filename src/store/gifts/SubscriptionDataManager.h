#pragma once

#include "data/requests/Endpoint.h"
#include "foundation/GameState.h"
#include "foundation/GiftSignals.h"
#include "records/Store.h"

namespace ZVK {

using namespace Engine;

class GameClock;
class PlayerDataManager;
class PremiumStoreManager;
struct SubscriptionRequestManager;

namespace HttpRequest {
struct GetSubscriptionResponse;
}
namespace Item {
class ItemDataLibrary;
}

// Gifts: subscriptions, which bring something at once and something every day, and may have benefits besides. Those
// with benefits are "Deluxe", the others "Monthly". All ids are told apart without their case, but for those that a
// product of the premium store names.
class SubscriptionDataManager : public Service, public IGiftState {
public:
    using PlayerSubscriptionList = std::vector<std::shared_ptr<Shared::PlayerSubscriptionModel>>;

    std::vector<const Shared::ItemSubscription*> Subscriptions() const;  // all that there are
    std::vector<const Shared::ItemSubscription*> ActiveSubscription;     // those on sale, from whoever shows them

    // The player's own. Whoever asks for them hands them on to `SetPlayerSubscription`.
    const PlayerSubscriptionList& PlayerSubscriptions() const { return _playerSubscriptions; }
    void GetPlayerSubscription(
        Callback<std::shared_ptr<HttpRequest::GetSubscriptionResponse>> done, Loading how = Loading::Awaited);
    void SetPlayerSubscription(PlayerSubscriptionList subscriptions);

    // All look-ups answer null for what isn't there.
    const Shared::ItemSubscription* GetSubscriptionItem(std::string_view itemId) const;
    std::shared_ptr<const Shared::PlayerSubscriptionModel> GetPlayerSubscription(std::string_view itemId) const;
    std::shared_ptr<const Shared::PremiumStoreDataModel> GiftStoreDataModel() const;
    std::shared_ptr<const Shared::PremiumSubscriptionItem> GetGiftsSubscriptionItem(std::string_view storeItemId) const;
    std::shared_ptr<const Shared::PlayerSubscriptionModel> GetPlayerSubscriptionModel(
        std::string_view storeItemId) const;
    const Shared::ItemSubscription* GetSubscriptionModel(std::string_view storeItemId) const;

    int GetBenefitTime(std::string_view storeItemId) const;  // in whole days; -1 for what the player doesn't have
    static bool IsTodayGiftsClaimed(const Shared::PlayerSubscriptionModel* subscription, DateTime now);
    bool IsTodayGiftsClaimed(const Shared::PlayerSubscriptionModel* subscription) const;
    bool IsHasBenefit() const override;
    bool IsRunning(const Shared::PlayerSubscriptionModel& subscription) const;
    std::string GetActiveGiftsType(std::string_view itemId) const;  // "Deluxe", "Monthly" or "None"

    void PurchaseSubscribe(const std::string& productId);
    void PurchaseSubscribe(const std::shared_ptr<const Shared::PremiumSubscriptionItem>& item);
    // Shows what today brings. `IAPGiftDailyClaim` tells that it worked.
    void ClaimDaySubscription(const std::string& itemId);

private:
    Inject<SignalManager> _signalManager;
    Inject<SubscriptionRequestManager> _requests;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<PlayerDataManager> _player;
    Inject<PremiumStoreManager> _premiumStore;
    Inject<GameClock> _clock;

    PlayerSubscriptionList _playerSubscriptions;
    std::string _toldGifts;  // to analytics
};

}  // namespace ZVK
