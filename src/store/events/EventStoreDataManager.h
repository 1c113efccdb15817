#pragma once

#include "foundation/AnalyticSignals.h"
#include "records/Events.h"

namespace ZVK {

class EventDataManager;
class GameClock;
class PlayerDataManager;
class ShardHelper;
struct EventRequestManager;

namespace HttpRequest {
struct CanPurchaseEventStoreDealResponse;
struct ConfirmPurchaseEventStoreDealResponse;
struct PurchaseEventStoreResponse;
}  // namespace HttpRequest
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemDataModel;
}

// The stores have come, and what the player has bought in them.
struct EventStoreReadySignal : ISignal {};

// Something was bought in an event's store.
struct EventStorePurchaseSignal : AnalyticSignal {
    using Items = Dictionary<std::string, std::shared_ptr<const Shared::ItemDataModel>>;
    TrackAnalyticSignal ToEvent() const override;

    std::shared_ptr<Shared::PlayerEventStoreModel> Update;
    Shared::RewardDataModel Rewards, Costs;
    Items RewardItems, CostItems;
    int32_t Quantity = 0;
};

// One store's contents.
class EventStoreItemList {
public:
    using Entries = std::vector<std::shared_ptr<Shared::EventStoreBase>>;
    using ItemPtr = std::shared_ptr<const Shared::EventStoreItem>;

    explicit EventStoreItemList(const Entries& entries);

    const std::vector<ItemPtr>& Items() const { return _items; }  // in the order in which the server links them
    // These two are null when the store has none.
    std::shared_ptr<const Shared::EventStoreFrontModel> StoreFront;
    std::shared_ptr<const Shared::EventStoreConnect> EventStoreConnect;

private:
    std::vector<ItemPtr> _items;
};

// The stores that belong to events: their goods for the event's own currency, and their deals for real money. Loaded
// whenever the player is, one request after another.
class EventStoreDataManager : public Service, public IInitializable {
public:
    using DealPtr = std::shared_ptr<const Shared::EventStoreDeal>;
    using Deals = std::vector<DealPtr>;

    void Initialize() override;

    bool Ready() const { return _isReady; }
    const Dictionary<std::string, Deals>& EventStoreDeals() const { return _deals; }  // by store

    // A part of an event has its parent's store, unless it has one of its own. Null when there is nothing to buy.
    std::shared_ptr<const EventStoreItemList> TryGetStoreItems(std::string_view eventId) const;
    bool IsStoreAvailable(std::string_view eventId) const { return TryGetStoreItems(eventId) != nullptr; }
    Deals TryGetStoreDeals(std::string_view eventId) const;
    bool HasClosed(std::string_view eventId) const;          // with its event, since the stores were loaded
    std::string GetEventId(std::string_view storeId) const;  // empty for an unknown store
    // What the player has bought there; null when that isn't known.
    std::shared_ptr<const Shared::PlayerEventStoreModel> GetPlayerEventStore(
        std::string_view storeId, std::string_view eventId) const;

    void LoadAvailableEventStores();
    void LoadPlayerEventStores(Callback<> done);

    // Answers unless the player has been told already why the server refused. What was bought is in his state by then.
    using Bought = Callback<const EventStorePurchaseSignal*>;  // null after a refusal
    void PurchaseItem(const Shared::EventStoreItem& item, int quantity, Bought done);
    void CanPurchaseDeal(const Shared::EventStoreDeal& deal,
        Callback<std::shared_ptr<HttpRequest::CanPurchaseEventStoreDealResponse>> done);
    // The event may be over by now.
    void ConfirmPurchaseDeal(const Shared::EventStoreDeal& deal, const std::string& eventId, const std::string& receipt,
        const std::string& storeType,
        Callback<std::shared_ptr<HttpRequest::ConfirmPurchaseEventStoreDealResponse>> done);

private:
    using Link = std::shared_ptr<Shared::EventStoreConnect>;
    using Links = std::vector<Link>;
    struct Loading;

    const Shared::EventStoreConnect* FindLink(std::string_view eventId) const;  // while it is open
    const Shared::EventStoreConnect* FindAnyLink(std::string_view eventId) const;
    bool IsOpen(const Shared::EventStoreConnect& link) const;
    EventStorePurchaseSignal::Items ItemsOf(const Shared::RewardDataModel& reward) const;
    void LoadNextStore(const std::shared_ptr<Loading>& loading);
    void LoadNextPlayerStore(const std::shared_ptr<const Links>& links, size_t left);
    void Keep(const std::shared_ptr<Shared::PlayerEventStoreModel>& state);
    void OnPurchase(const HttpRequest::PurchaseEventStoreResponse& reply, int quantity, const Bought& done);

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<EventRequestManager> _requests;
    Inject<EventDataManager> _events;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ShardHelper> _shardHelper;
    Inject<GameClock> _clock;

    Links _links;                                                               // the stores and their events
    Dictionary<std::string, std::shared_ptr<const EventStoreItemList>> _items;  // by store
    Dictionary<std::string, Deals> _deals;
    std::vector<std::shared_ptr<Shared::PlayerEventStoreModel>> _players;
    bool _isReady = false;

    // The latest loads; answers to earlier ones don't count.
    std::shared_ptr<Loading> _loading;
    std::shared_ptr<const Links> _linksToAsk;
    std::vector<Callback<>> _waiting;  // for the player's states
};

// What screens ask of a store.
int GetRemainingStocks(const Shared::PlayerEventStoreModel* player, const Shared::EventStoreItem& item);
int GetRemainingStocks(const Shared::PlayerEventStoreModel* player, const Shared::EventStoreDeal& deal);

}  // namespace ZVK
