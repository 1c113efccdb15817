#pragma once

#include "data/requests/Endpoint.h"
#include "records/EventMessages.h"

namespace ZVK {

struct MailRequestManager : Service {
    Endpoint<GetMailMessage, GetMailResponse> Get{"GetMail", POST};
    Endpoint<GetMailMessage, GetMailResponse> Peek{"GetMail", POST, Background};  // for a badge
    Endpoint<ConfirmMailMessage, ConfirmMailResponse> Confirm{"ConfirmMail", POST};
    Endpoint<CollectMailMessage, CollectMailResponse> Collect{"CollectMail", POST};
    Endpoint<DeleteReadMailMessage, DeleteReadMailResponse> DeleteRead{"DeleteReadMail", POST};
    Endpoint<CollectAllMailMessage, CollectAllMailResponse> CollectAll{"CollectAllMail", POST};
    Endpoint<CollectEventDealMailMessage, CollectEventDealMailResponse> CollectEventDealMail{
        "CollectEventDealPurchaseMail", POST};
};

// Events and their stores.
struct EventRequestManager : Service {
    Endpoint<GetAvailableEventMessage, GetEventResponse> GetAvailable{"GetAvailableEvent", POST, Background};
    Endpoint<None, GetAvailableEventStoreResponse> GetAvailableStoreEvent{"GetAvailablesEventStore", GET, Background};
    Endpoint<GetEventStoreMessage, GetEventStoreResponse> GetStoreEvent{"GetEventStore", POST, Background};
    Endpoint<GetPlayerEventStoreMessage, GetPlayerEventStoreResponse> GetPlayerStoreEvent{
        "GetPlayerEventStore", POST, Background};
    Endpoint<PurchaseItemFromEventStore, PurchaseEventStoreResponse> PurchaseStoreEventItem{
        "PurchaseEventStoreItem", POST};
    Endpoint<CanPurchaseEventStoreDealMessage, CanPurchaseEventStoreDealResponse> CanPurchaseStoreEventDeal{
        "CanPurchaseEventStoreDeal", POST};
    Endpoint<ConfirmDealPurchaseFromEventStore, ConfirmPurchaseEventStoreDealResponse> ConfirmPurchaseStoreEventDeal{
        "ConfirmPurchaseEventStoreDeal", POST};
};

}  // namespace ZVK
