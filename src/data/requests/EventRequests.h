#pragma once

#include "data/requests/Endpoint.h"
#include "records/EventMessages.h"

namespace ZVK {

struct MailRequestManager : Service {
    DualEndpoint<GetMailMessage, GetMailResponse> Get{"GetMail", ASK};
    Endpoint<ConfirmMailMessage, ConfirmMailResponse> Confirm{"ConfirmMail", POST};
    Endpoint<CollectMailMessage, CollectMailResponse> Collect{"CollectMail", POST};
    Endpoint<DeleteReadMailMessage, DeleteReadMailResponse> DeleteRead{"DeleteReadMail", POST};
    Endpoint<CollectAllMailMessage, CollectAllMailResponse> CollectAll{"CollectAllMail", POST};
    Endpoint<CollectEventDealMailMessage, CollectEventDealMailResponse> CollectEventDealMail{
        "CollectEventDealPurchaseMail", POST};
};

// Events and their stores.
struct EventRequestManager : Service {
    Endpoint<GetAvailableEventMessage, GetEventResponse> GetAvailable{"GetAvailableEvent", ASK, Background};
    Endpoint<None, GetAvailableEventStoreResponse> GetAvailableStoreEvent{"GetAvailablesEventStore", GET, Background};
    Endpoint<GetEventStoreMessage, GetEventStoreResponse> GetStoreEvent{"GetEventStore", ASK, Background};
    Endpoint<GetPlayerEventStoreMessage, GetPlayerEventStoreResponse> GetPlayerStoreEvent{
        "GetPlayerEventStore", ASK, Background};
    Endpoint<PurchaseItemFromEventStore, PurchaseEventStoreResponse> PurchaseStoreEventItem{
        "PurchaseEventStoreItem", POST};
    Endpoint<CanPurchaseEventStoreDealMessage, CanPurchaseEventStoreDealResponse> CanPurchaseStoreEventDeal{
        "CanPurchaseEventStoreDeal", ASK};
    Endpoint<ConfirmDealPurchaseFromEventStore, ConfirmPurchaseEventStoreDealResponse> ConfirmPurchaseStoreEventDeal{
        "ConfirmPurchaseEventStoreDeal", POST, Paid};
};

}  // namespace ZVK
