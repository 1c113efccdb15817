#pragma once

#include "records/Envelope.h"
#include "records/Player.h"
#include "records/SpecialOffers.h"
#include "records/Store.h"

// The general and the premium store, special offers, skin deals and subscriptions.

namespace ZVK::HttpRequest {

PLAYER_MESSAGE(GetStoreMessage);
struct GetStoreResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerStoreDataModel> Store;
    RECORD_OF(GetStoreResponse, BaseResponse, Store)
};
struct BuyStoreMessage {
    std::string PlayerId, StoreItemId;
    RECORD(BuyStoreMessage, PlayerId, StoreItemId)
};
struct BuyStoreResponse : BaseZvkResponse {
    std::optional<Shared::PlayerStore> PlayerStore;
    RECORD_OF(BuyStoreResponse, BaseZvkResponse, PlayerStore)
};
PLAYER_MESSAGE(ResetCostMessage);
struct ResetCostResponse : BaseResponse {
    int32_t Amount = 0;  // of premium currency
    RECORD_OF(ResetCostResponse, BaseResponse, Amount)
};
PLAYER_MESSAGE(ResetStoreMessage);
struct ResetStoreResponse : BaseZvkResponse {
    std::optional<Shared::PlayerStore> Store;
    RECORD_OF(ResetStoreResponse, BaseZvkResponse, Store)
};

// The premium store

RECORD_EMPTY(GetIapProductIdMessage);
struct GetIapProductIdResponse : BaseResponse {
    std::vector<std::string> ProductIds;
    RECORD_OF(GetIapProductIdResponse, BaseResponse, ProductIds)
};
PLAYER_MESSAGE(GetPremiumStoreMessage);
struct GetPremiumStoreResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::PremiumStoreDataModel>> PremiumStores;
    RECORD_OF(GetPremiumStoreResponse, BaseResponse, PremiumStores)
};
struct BuyPremiumMessage {
    std::string PlayerId, StoreId, StoreItemId, Receipt, StoreType;
    RECORD(BuyPremiumMessage, PlayerId, StoreId, StoreItemId, Receipt, StoreType)
};
// The same before there is a receipt. The last two stay as they are.
struct CouldBuyPremiumMessage {
    std::string PlayerId, StoreId, StoreItemId, Receipt = "CouldBuy";
    std::optional<std::string> StoreType;
    RECORD(CouldBuyPremiumMessage, PlayerId, StoreId, StoreItemId, Receipt, StoreType)
};
RECORD_KIND(BuyPremiumResponse, BuyStoreResponse);

struct GetStoreSubItemsMessage {
    std::string PlayerId, StoreId, StoreItemId;
    RECORD(GetStoreSubItemsMessage, PlayerId, StoreId, StoreItemId)
};
struct GetStoreSubItemsResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::PremiumStoreSubItem>> SubItems;
    RECORD_OF(GetStoreSubItemsResponse, BaseZvkResponse, SubItems)
};
struct GetPremiumAdsBonusSettingResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PremiumAdsBonusSetting> Setting;
    RECORD_OF(GetPremiumAdsBonusSettingResponse, BaseZvkResponse, Setting)
};

// Special offers

RECORD_EMPTY(GetSpecialOfferMessage);
struct GetSpecialOfferResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::SpecialOfferDataModel>> SpecialOffers;
    Engine::Dictionary<std::string, std::shared_ptr<Shared::SpecialOfferDuration>> Durations;  // by offer id
    RECORD_OF(GetSpecialOfferResponse, BaseResponse, SpecialOffers, Durations)
};
struct CouldBuySpecialOfferMessage {
    std::string PlayerId, SpecialOfferId;
    RECORD(CouldBuySpecialOfferMessage, PlayerId, SpecialOfferId)
};
struct BuySpecialOfferMessage {
    std::string PlayerId, SpecialOfferId, Receipt, StoreType;
    RECORD(BuySpecialOfferMessage, PlayerId, SpecialOfferId, Receipt, StoreType)
};
RECORD_KIND(BuySpecialOfferResponse, BaseZvkResponse);

// Skin deals

struct GetSkinItemResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::SkinStoreDataModel>> SkinStores;
    RECORD_OF(GetSkinItemResponse, BaseResponse, SkinStores)
};
struct BuySkinItemMessage {
    std::string playerId, skinStoreItemId, receipt, storeType;  // the server wants these in lower case
    RECORD(BuySkinItemMessage, playerId, skinStoreItemId, receipt, storeType)
};
RECORD_KIND(BuySkinItemResponse, BuyStoreResponse);

// Subscriptions

PLAYER_MESSAGE(GetPlayerSubcriptionRequest);
struct GetSubscriptionResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::PlayerSubscriptionModel>> PlayerSubscriptions;
    RECORD_OF(GetSubscriptionResponse, BaseResponse, PlayerSubscriptions)
};
struct ClaimSubscriptionDailyRewards {
    std::string PlayerId, SubcriptionItemId;
    RECORD(ClaimSubscriptionDailyRewards, PlayerId, SubcriptionItemId)
};
RECORD_KIND(ClaimDailySubscriptionResponse, BaseZvkResponse);

}  // namespace ZVK::HttpRequest
