#include "store/events/EventStoreDataManager.h"

#include "data/events/EventDataManager.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/EventRequests.h"
#include "foundation/GameClock.h"
#include "records/Attachments.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Records

TrackAnalyticSignal EventStorePurchaseSignal::ToEvent() const {
    auto nameOf = [](const Items& items) {
        return items.empty() ? std::string("currency_not_found") : items.begin()->second->Name;
    };
    int32_t cost = Costs.Rewards.empty() ? 0 : std::abs(Costs.Rewards.front()->Amount);
    return TrackAnalyticSignal("EventStore_Spent", {{"cost_item", cost}, {"spent_on", nameOf(RewardItems)},
                                                       {"currency_event", nameOf(CostItems)}, {"amount", Quantity}});
}

EventStoreItemList::EventStoreItemList(const Entries& entries) {
    Dictionary<std::string, ItemPtr> items;
    Dictionary<std::string, std::string> next;
    std::string id;
    for (const auto& entry : entries) {
        if (auto item = std::dynamic_pointer_cast<const EventStoreItem>(entry)) items[item->StoreItemId] = item;
        if (auto link = dynamic_cast<const EventStoreItemOrderLink*>(entry.get())) next[link->StoreItemId] = link->Next;
        if (auto end = dynamic_cast<const EventStoreItemOrderLinkEndPoint*>(entry.get()); end && id.empty())
            id = end->First;
        if (!StoreFront) StoreFront = std::dynamic_pointer_cast<const EventStoreFrontModel>(entry);
        if (!EventStoreConnect) EventStoreConnect = std::dynamic_pointer_cast<const Shared::EventStoreConnect>(entry);
    }
    // Each item is taken out, so that a circle comes to its end.
    for (ItemPtr* item = items.Find(id); item; item = items.Find(id)) {
        _items.push_back(*item);
        items.Remove(id);
        id = next.ValueOr(id, "");
    }
}

static int RemainingOf(const PlayerEventStoreModel* player, const std::string& id, int stocks) {
    if (player)
        for (const auto& history : player->PurchaseHistories)
            if (history->ItemId == id) return stocks - history->Count;
    return stocks;
}
int GetRemainingStocks(const PlayerEventStoreModel* player, const EventStoreItem& item) {
    return RemainingOf(player, item.StoreItemId, item.Stocks);
}
int GetRemainingStocks(const PlayerEventStoreModel* player, const EventStoreDeal& deal) {
    return RemainingOf(player, deal.StoreDealId, deal.Stocks);
}

// ---- Loading

void EventStoreDataManager::Initialize() {
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { LoadAvailableEventStores(); });
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] { LoadAvailableEventStores(); });
}

// The contents that a load has gathered. It goes through the links from the last to the first.
struct EventStoreDataManager::Loading {
    size_t Left = 0;
    Dictionary<std::string, std::shared_ptr<const EventStoreItemList>> Items;
    Dictionary<std::string, Deals> StoreDeals;
};

void EventStoreDataManager::LoadAvailableEventStores() {
    std::erase_if(_players, [this](const auto& known) { return known->PlayerId != _player->PlayerId(); });
    auto loading = _loading = std::make_shared<Loading>();
    _requests->GetAvailableStoreEvent(On([this, loading](std::shared_ptr<GetAvailableEventStoreResponse> reply) {
        if (!reply->IsSuccess || loading != _loading) return;
        _links = reply->EventStoreConnects;
        loading->Left = _links.size();
        if (!_links.empty()) return LoadNextStore(loading);
        _items.clear();
        _deals.clear();
        LoadPlayerEventStores({});
    }));
}

void EventStoreDataManager::LoadNextStore(const std::shared_ptr<Loading>& loading) {
    if (loading->Left == 0) {
        _items = std::move(loading->Items);
        _deals = std::move(loading->StoreDeals);
        return LoadPlayerEventStores(On([this] {
            _isReady = true;
            _signalManager->Fire(EventStoreReadySignal());
        }));
    }
    std::string storeId = _links[--loading->Left]->StoreId;
    _requests->GetStoreEvent(
        {_player->PlayerId(), storeId}, On([this, loading, storeId](std::shared_ptr<GetEventStoreResponse> reply) {
            if (loading != _loading) return;
            if (reply->IsSuccess) {
                loading->Items[storeId] = std::make_shared<EventStoreItemList>(reply->Items);
                Deals& deals = loading->StoreDeals[storeId];
                for (const auto& entry : reply->Items)
                    if (auto deal = std::dynamic_pointer_cast<const EventStoreDeal>(entry)) deals.push_back(deal);
            }
            LoadNextStore(loading);
        }));
}

void EventStoreDataManager::LoadPlayerEventStores(Callback<> done) {
    _waiting.push_back(std::move(done));
    _linksToAsk = std::make_shared<const Links>(_links);  // what is under way begins anew
    LoadNextPlayerStore(_linksToAsk, _links.size());
}

void EventStoreDataManager::LoadNextPlayerStore(const std::shared_ptr<const Links>& links, size_t left) {
    if (left == 0) {
        for (const auto& done : std::exchange(_waiting, {})) done();
        return;
    }
    Link link = (*links)[--left];
    _requests->GetPlayerStoreEvent({_player->PlayerId(), link->StoreId, link->EventId},
        On([this, links, left](std::shared_ptr<GetPlayerEventStoreResponse> reply) {
            if (links != _linksToAsk) return;
            if (reply->IsSuccess && reply->PlayerEventStore) Keep(reply->PlayerEventStore);
            LoadNextPlayerStore(links, left);
        }));
}

void EventStoreDataManager::Keep(const std::shared_ptr<PlayerEventStoreModel>& state) {
    std::erase_if(
        _players, [&](const auto& old) { return old->StoreId == state->StoreId && old->EventId == state->EventId; });
    _players.push_back(state);
}

// ---- Look-ups

const EventStoreConnect* EventStoreDataManager::FindLink(std::string_view eventId) const {
    const EventStoreConnect* link = FindAnyLink(eventId);
    return link && IsOpen(*link) ? link : nullptr;
}

const EventStoreConnect* EventStoreDataManager::FindAnyLink(std::string_view eventId) const {
    auto find = [this](std::string_view id) -> const EventStoreConnect* {
        auto found = std::ranges::find(_links, id, &EventStoreConnect::EventId);
        return found == _links.end() ? nullptr : found->get();
    };
    if (auto link = find(eventId)) return link;
    auto part = dynamic_cast<const SubEventDataModel*>(_events->Item(eventId));
    return part ? find(part->ParentEventId) : nullptr;
}

bool EventStoreDataManager::IsOpen(const EventStoreConnect& link) const {
    const EventDataModel* event = _events->Item(link.EventId);
    if (!event) return !_events->AnyAvailable();  // the events may come later than the stores
    return event->Availability ? IsAvailable(event, _clock->UtcNow()) : !_events->IsOver(*event);
}

bool EventStoreDataManager::HasClosed(std::string_view eventId) const {
    const EventStoreConnect* link = FindAnyLink(eventId);
    return link && !IsOpen(*link);
}

std::shared_ptr<const EventStoreItemList> EventStoreDataManager::TryGetStoreItems(std::string_view eventId) const {
    const EventStoreConnect* link = FindLink(eventId);
    auto items = link ? _items.ValueOr(link->StoreId, nullptr) : nullptr;
    return items && !items->Items().empty() ? items : nullptr;
}

EventStoreDataManager::Deals EventStoreDataManager::TryGetStoreDeals(std::string_view eventId) const {
    const EventStoreConnect* link = FindLink(eventId);
    return link ? _deals.ValueOr(link->StoreId, {}) : Deals();
}

std::string EventStoreDataManager::GetEventId(std::string_view storeId) const {
    auto found = std::ranges::find(_links, storeId, &EventStoreConnect::StoreId);
    return found == _links.end() ? "" : (*found)->EventId;
}

std::shared_ptr<const PlayerEventStoreModel> EventStoreDataManager::GetPlayerEventStore(
    std::string_view storeId, std::string_view eventId) const {
    for (const auto& player : _players)
        if (player->StoreId == storeId && player->EventId == eventId) return player;
    return nullptr;
}

// ---- Buying

void EventStoreDataManager::PurchaseItem(const EventStoreItem& item, int quantity, Bought done) {
    _requests->PurchaseStoreEventItem(
        {_player->PlayerId(), item.StoreId, item.StoreItemId, GetEventId(item.StoreId), quantity},
        On([this, quantity, done](std::shared_ptr<PurchaseEventStoreResponse> reply) {
            if (reply->IsSuccess)
                OnPurchase(*reply, quantity, done);
            else if (!HasPopupOfItsOwn(*reply))
                done(nullptr);
        }));
}

EventStorePurchaseSignal::Items EventStoreDataManager::ItemsOf(const RewardDataModel& reward) const {
    auto items = Item::GetItemsFromRewards(*_itemDataLibrary, reward);
    for (auto& [id, item] : items)
        if (Item::IsShard(id)) {
            auto shard = std::make_shared<ItemDataModel>();
            shard->ItemId = id;
            shard->Name = _shardHelper->GetShardName(id);
            item = shard;
        }
    return items;
}

void EventStoreDataManager::OnPurchase(const PurchaseEventStoreResponse& reply, int quantity, const Bought& done) {
    EventStorePurchaseSignal signal;
    signal.Update = reply.PlayerEventStore;
    signal.Quantity = quantity;
    auto gained = reply.Get<RewardsAttachment>();
    if (gained) {
        signal.Rewards = gained->Rewards;
        signal.RewardItems = ItemsOf(gained->Rewards);
        _player->AddRewards(gained->Rewards.Rewards);
    }
    if (auto paid = reply.Get<PaymentAttachment>()) {
        signal.Costs = paid->Payment;
        signal.CostItems = ItemsOf(paid->Payment);
        _player->AddRewards(paid->Payment.Rewards);
    }
    if (reply.PlayerEventStore) Keep(reply.PlayerEventStore);
    if (gained) _signalManager->Fire(signal);
    done(&signal);
}

void EventStoreDataManager::CanPurchaseDeal(
    const EventStoreDeal& deal, Callback<std::shared_ptr<CanPurchaseEventStoreDealResponse>> done) {
    _requests->CanPurchaseStoreEventDeal(
        {_player->PlayerId(), deal.StoreId, deal.StoreDealId, GetEventId(deal.StoreId)}, std::move(done));
}

void EventStoreDataManager::ConfirmPurchaseDeal(const EventStoreDeal& deal, const std::string& eventId,
    const std::string& receipt, const std::string& storeType,
    Callback<std::shared_ptr<ConfirmPurchaseEventStoreDealResponse>> done) {
    _requests->ConfirmPurchaseStoreEventDeal(
        {_player->PlayerId(), deal.StoreId, deal.StoreDealId, eventId, receipt, storeType}, std::move(done));
}

}  // namespace ZVK
