#pragma once

#include "records/Envelope.h"
#include "records/Mails.h"

// Mail, events and the event stores.

namespace ZVK::HttpRequest {

PLAYER_MESSAGE(GetMailMessage);
struct GetMailResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMailDataModel> PlayerMail;
    RECORD_OF(GetMailResponse, BaseZvkResponse, PlayerMail)
};
struct ConfirmMailMessage {
    std::string PlayerId, MailId;
    RECORD(ConfirmMailMessage, PlayerId, MailId)
};
RECORD_KIND(ConfirmMailResponse, BaseZvkResponse);
struct CollectMailMessage {
    std::string PlayerId, MailId;
    RECORD(CollectMailMessage, PlayerId, MailId)
};
RECORD_KIND(CollectMailResponse, BaseZvkResponse);
PLAYER_MESSAGE(DeleteReadMailMessage);
struct DeleteReadMailResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMailDataModel> PlayerMail;
    RECORD_OF(DeleteReadMailResponse, BaseZvkResponse, PlayerMail)
};
PLAYER_MESSAGE(CollectAllMailMessage);
struct CollectAllMailResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMailDataModel> PlayerMail;
    RECORD_OF(CollectAllMailResponse, BaseZvkResponse, PlayerMail)
};
struct CollectEventDealMailMessage {
    std::string PlayerId, StoreId, StoreDealId;
    RECORD(CollectEventDealMailMessage, PlayerId, StoreId, StoreDealId)
};
RECORD_KIND(CollectEventDealMailResponse, BaseZvkResponse);

// Events

PLAYER_MESSAGE(GetAvailableEventMessage);
struct GetEventResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::EventDataModel>> Events;
    RECORD_OF(GetEventResponse, BaseZvkResponse, Events)
};

struct GetAvailableEventStoreResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::EventStoreConnect>> EventStoreConnects;
    RECORD_OF(GetAvailableEventStoreResponse, BaseZvkResponse, EventStoreConnects)
};
struct GetEventStoreMessage {
    std::string PlayerId, StoreId;
    RECORD(GetEventStoreMessage, PlayerId, StoreId)
};
struct GetEventStoreResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::EventStoreBase>> Items;  // all that makes the store
    RECORD_OF(GetEventStoreResponse, BaseZvkResponse, Items)
};
struct GetPlayerEventStoreMessage {
    std::string PlayerId, StoreId, EventId;
    RECORD(GetPlayerEventStoreMessage, PlayerId, StoreId, EventId)
};
struct GetPlayerEventStoreResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerEventStoreModel> PlayerEventStore;
    RECORD_OF(GetPlayerEventStoreResponse, BaseZvkResponse, PlayerEventStore)
};

struct PurchaseItemFromEventStore {
    std::string PlayerId, StoreId, StoreItemId, EventId;
    int32_t Quantity = 0;
    RECORD(PurchaseItemFromEventStore, PlayerId, StoreId, StoreItemId, EventId, Quantity)
};
struct PurchaseEventStoreResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerEventStoreModel> PlayerEventStore;
    RECORD_OF(PurchaseEventStoreResponse, BaseZvkResponse, PlayerEventStore)
};

// A deal is paid on the platform: asked for before, confirmed after.
struct CanPurchaseEventStoreDealMessage {
    std::string PlayerId, StoreId, StoreDealId, EventId;
    RECORD(CanPurchaseEventStoreDealMessage, PlayerId, StoreId, StoreDealId, EventId)
};
RECORD_KIND(CanPurchaseEventStoreDealResponse, BaseZvkResponse);
struct ConfirmDealPurchaseFromEventStore {
    std::string PlayerId, StoreId, StoreDealId, EventId;
    std::string Receipt, StoreType;
    RECORD(ConfirmDealPurchaseFromEventStore, PlayerId, StoreId, StoreDealId, EventId, Receipt, StoreType)
};
RECORD_KIND(ConfirmPurchaseEventStoreDealResponse, BaseZvkResponse);

}  // namespace ZVK::HttpRequest
