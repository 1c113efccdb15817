#pragma once

#include "data/requests/Endpoint.h"
#include "records/StoreMessages.h"

namespace ZVK {

struct StoreRequestManager : Service {
    // The general store
    Endpoint<GetStoreMessage, GetStoreResponse> Get{"GetStore", ASK};
    Endpoint<BuyStoreMessage, BuyStoreResponse> Buy{"BuyStore", POST};
    Endpoint<ResetStoreMessage, ResetStoreResponse> Reset{"ResetStore", POST};
    Endpoint<ResetCostMessage, ResetCostResponse> ResetCost{"ResetCost", ASK};

    // What is paid on the platform: asked for before, confirmed with the receipt after
    Endpoint<GetIapProductIdMessage, GetIapProductIdResponse> GetIapProductIds{"GetIapProductId", GET, Background};
    Endpoint<GetPremiumStoreMessage, GetPremiumStoreResponse> GetPremium{"GetPremiumStore", ASK, Background};
    Endpoint<CouldBuyPremiumMessage, BaseResponse> CouldBuyPremium{"CouldBuyPremium", ASK};
    Endpoint<BuyPremiumMessage, BuyPremiumResponse> BuyPremium{"BuyPremiumStore", POST, Paid};
    Endpoint<GetStoreSubItemsMessage, GetStoreSubItemsResponse> GetSubItemFor{"GetSubItemFor", ASK, Paid};
    Endpoint<GetSpecialOfferMessage, GetSpecialOfferResponse> GetSpecialOffer{"GetSpecialOffer", GET, Background};
    Endpoint<CouldBuySpecialOfferMessage, BaseResponse> CouldBuySpecialOffer{"CouldBuySpecialOffer", ASK};
    Endpoint<BuySpecialOfferMessage, BuySpecialOfferResponse> BuySpecialOffer{"BuySpecialOffer", POST, Paid};
    Endpoint<None, GetSkinItemResponse> GetSkinItem{"GetSkinItem", GET, Background};
    Endpoint<BuySkinItemMessage, BuySkinItemResponse> BuySkinItem{"BuySkinItem", POST, Paid};
};

struct SubscriptionRequestManager : Service {
    DualEndpoint<GetPlayerSubcriptionRequest, GetSubscriptionResponse> Get{"GetSubscriptions", ASK};
    Endpoint<ClaimSubscriptionDailyRewards, ClaimDailySubscriptionResponse> ClaimDaily{"SubscriptionClaimDaily", POST};
};

}  // namespace ZVK
