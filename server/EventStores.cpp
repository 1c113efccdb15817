#include "data/events/EventDataModelExtensions.h"
#include "foundation/RecordRules.h"
#include "records/EventMessages.h"
#include "server/Events.h"
#include "server/Payments.h"
#include "server/PlayerStore.h"
#include "server/Rewards.h"

#include <algorithm>

// The stores of events. Each player may buy so many of everything; deals for real money come by mail.

namespace Server {

namespace {

void GetOpen(Call& call, GetAvailableEventStoreResponse& reply) {
    for (const auto& entry : call.Content.EventStores) {
        auto link = std::dynamic_pointer_cast<Shared::EventStoreConnect>(entry);
        if (!link) continue;
        for (const auto& event : call.Content.Events)
            if (event->EventId == link->EventId && ZVK::IsAvailable(event->Availability.get(), call.Now))
                reply.EventStoreConnects.push_back(link);
    }
}

void GetEventStore(Call& call, const GetEventStoreMessage& body, GetEventStoreResponse& reply) {
    std::ranges::copy_if(call.Content.EventStores, std::back_inserter(reply.Items),
        [&](const auto& entry) { return entry->StoreId == body.StoreId; });
}

std::shared_ptr<Shared::PlayerEventStoreModel> StateIn(
    Call& call, const std::string& playerId, const std::string& storeId, const std::string& eventId) {
    call.Player(playerId);
    auto& all = call.Notes().EventStores;
    for (const auto& state : all)
        if (state->StoreId == storeId && state->EventId == eventId) return state;
    return all.emplace_back(
        std::make_shared<Shared::PlayerEventStoreModel>(Shared::PlayerEventStoreModel{playerId, eventId, storeId, {}}));
}

// A store that isn't open has no items to sell either. One whose event returns is full again.
std::shared_ptr<Shared::PlayerEventStoreModel> StateInOpen(
    Call& call, const std::string& playerId, const std::string& storeId, const std::string& eventId) {
    GetAvailableEventStoreResponse open;
    GetOpen(call, open);
    if (std::ranges::none_of(open.EventStoreConnects,
            [&](const auto& link) { return link->StoreId == storeId && link->EventId == eventId; }))
        throw Refusal{10941, "This store isn't open"};
    auto state = StateIn(call, playerId, storeId, eventId);
    Engine::DateTime begin = BeginningOf(call, eventId, call.Now);
    Engine::DateTime& since = call.Notes().EventStoresSince[eventId + "." + storeId];
    if (std::exchange(since, begin) != begin) state->PurchaseHistories.clear();
    return state;
}

template <class T>
const T& FindItem(const Call& call, const std::string& storeId, const std::string& id, std::string T::* idOf) {
    for (const auto& entry : call.Content.EventStores)
        if (auto item = dynamic_cast<const T*>(entry.get()); item && item->StoreId == storeId && item->*idOf == id)
            return *item;
    throw Refusal{10942, "This isn't in the store"};
}

int32_t& CountOf(Shared::PlayerEventStoreModel& state, const std::string& id) {
    for (const auto& history : state.PurchaseHistories)
        if (history->ItemId == id) return history->Count;
    auto history = std::make_shared<Shared::PlayerEventPurchaseHistory>();
    history->ItemId = id;
    return state.PurchaseHistories.emplace_back(history)->Count;
}

void GetState(Call& call, const GetPlayerEventStoreMessage& body, GetPlayerEventStoreResponse& reply) {
    reply.PlayerEventStore = StateInOpen(call, body.PlayerId, body.StoreId, body.EventId);
}

void BuyEventItem(Call& call, const PurchaseItemFromEventStore& body, PurchaseEventStoreResponse& reply) {
    auto state = StateInOpen(call, body.PlayerId, body.StoreId, body.EventId);
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const auto& item = FindItem(call, body.StoreId, body.StoreItemId, &Shared::EventStoreItem::StoreItemId);
    int32_t& count = CountOf(*state, item.StoreItemId);
    if (body.Quantity < 1 || body.Quantity > item.Stocks - count)
        throw Refusal{ErrorCodes::PlayerOutdated, "There aren't so many left"};
    PayAndTell(call, player, Times({{item.Cost}}, body.Quantity), reply);
    GiveAndTell(call, player, Times({{item.Reward}}, body.Quantity), reply);
    count += body.Quantity;
    reply.PlayerEventStore = state;
}

// ---- Deals

const Shared::EventStoreDeal& FindDeal(const Call& call, const std::string& storeId, const std::string& id) {
    return FindItem(call, storeId, id, &Shared::EventStoreDeal::StoreDealId);
}

void CheckCanBuyDeal(Call& call, const auto& body) {
    auto state = StateInOpen(call, body.PlayerId, body.StoreId, body.EventId);
    const auto& deal = FindDeal(call, body.StoreId, body.StoreDealId);
    if (CountOf(*state, deal.StoreDealId) >= deal.Stocks)
        throw Refusal{ErrorCodes::PlayerOutdated, "There aren't so many left"};
}

void CanBuyDeal(Call& call, const CanPurchaseEventStoreDealMessage& body, CanPurchaseEventStoreDealResponse&) {
    CheckCanBuyDeal(call, body);
}

// What was paid is given in any case, also when the event is over.
void ConfirmDeal(Call& call, const ConfirmDealPurchaseFromEventStore& body, ConfirmPurchaseEventStoreDealResponse&) {
    auto state = StateIn(call, body.PlayerId, body.StoreId, body.EventId);
    const auto& deal = FindDeal(call, body.StoreId, body.StoreDealId);
    if (ZVK::IsFreeProduct(deal.ProductId)) CheckCanBuyDeal(call, body);
    SpendReceipt(call, deal.ProductId, body.Receipt);
    ++CountOf(*state, deal.StoreDealId);
    auto mail = std::make_shared<Shared::EventStoreDealPurchaseMail>();
    mail->MailId = "deal-" + call.Store.NewPlayerId();
    mail->Sender = "The Lantern House";
    mail->Title = deal.Name;
    mail->Content = "Here is what you bought. Thank you!";
    mail->ReceivedTime = call.Now;
    mail->Deal = std::make_shared<Shared::EventStoreDeal>(deal);
    if (auto several = dynamic_cast<const Shared::EventStoreDealMultiReward*>(&deal))
        mail->Reward = several->Rewards;
    else
        mail->Reward.Rewards = {deal.Reward};
    call.Notes().Mails.push_back(mail);
}

void CollectDeal(Call& call, const CollectEventDealMailMessage& body, CollectEventDealMailResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    for (const auto& entry : call.Notes().Mails) {
        auto mail = std::dynamic_pointer_cast<Shared::EventStoreDealPurchaseMail>(entry);
        if (!mail || mail->IsClaimed || mail->Deal->StoreId != body.StoreId ||
            mail->Deal->StoreDealId != body.StoreDealId)
            continue;
        mail->IsRead = mail->IsClaimed = true;  // the store shows what is in it
        mail->ClaimTime = call.Now;
        return GiveAndTell(call, player, mail->Reward, reply);
    }
    throw Refusal{10911, "There is no such mail"};
}

}  // namespace

void AddEventStores(Endpoints& endpoints) {
    endpoints.Add("GetAvailablesEventStore", GetOpen);
    endpoints.Add("GetEventStore", GetEventStore);
    endpoints.Add("GetPlayerEventStore", GetState);
    endpoints.Add("PurchaseEventStoreItem", BuyEventItem);
    endpoints.Add("CanPurchaseEventStoreDeal", CanBuyDeal);
    endpoints.Add("ConfirmPurchaseEventStoreDeal", ConfirmDeal);
    endpoints.Add("CollectEventDealPurchaseMail", CollectDeal);
}

}  // namespace Server
