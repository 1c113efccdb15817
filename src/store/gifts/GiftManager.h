#pragma once

#include "data/requests/Endpoint.h"
#include "foundation/SignalManager.h"
#include "records/Store.h"

namespace ZVK {

class GameClock;
class LocalSettingsUtility;
class SubscriptionDataManager;

// The player's gifts couldn't be loaded.
struct GiftDataRefusedSignal : ISignal {};

// A gift on sale, with the subscription that the player has of it already; or one that he still has.
struct IngameGiftDetail {
    const Shared::ItemSubscription* ItemSubs;
    std::shared_ptr<const Shared::PremiumStoreItem> StoreItem;          // null when it isn't sold any more
    std::shared_ptr<const Shared::PlayerSubscriptionModel> PlayerSubs;  // null for none
};

// Brings together what the premium store sells as gifts and what the player has of them.
class GiftManager : public Service, public IInitializable {
public:
    void Initialize() override;

    // Asks for the player's gifts, unless they have just come and nothing forces it to. For the menu's badge nobody
    // waits.
    void InitPlayerGiftData(bool isForced, Loading how = Loading::Awaited);
    const std::vector<IngameGiftDetail>& Gifts() const { return _giftsDetails; }
    int CountWaiting() const;  // new ones, or those to claim today
    void MarkAsSeen();

private:
    void InitGiftStoreData();
    std::shared_ptr<const Shared::PlayerSubscriptionModel> FindExtended(
        const Shared::PremiumStoreDataModel& store, const std::string& group) const;

    Inject<SignalManager> _signalManager;
    Inject<SubscriptionDataManager> _subscriptions;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;

    std::vector<IngameGiftDetail> _giftsDetails;
    DateTime _lastFetching;
    bool _requesting = false, _peeking = false;
};

}  // namespace ZVK
