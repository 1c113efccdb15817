#pragma once

#include "foundation/AnalyticSignals.h"

#include <string>

namespace ZVK {

// A subscription that brings gifts was bought; `PurchaseType` is "Renewal" for one that ran already.
struct IAPGiftPurchase : AnalyticSignal {
    IAPGiftPurchase(std::string id, std::string type, std::string purchaseType)
        : GiftID(std::move(id)), GiftType(std::move(type)), PurchaseType(std::move(purchaseType)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal(
            "iap_gift_purchase", {{"gift_ID", GiftID}, {"gift_type", GiftType}, {"purchase_type", PurchaseType}});
    }
    std::string GiftID, GiftType, PurchaseType;
};
struct IAPGiftDailyClaim : AnalyticSignal {
    explicit IAPGiftDailyClaim(std::string id) : GiftID(std::move(id)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("iap_gift_claim", {{"gift_ID", GiftID}});
    }
    std::string GiftID;
};
// What there is to the player's gifts has changed, so their badge may have, too.
struct GiftDataUpdatedSignal : ISignal {};
// The kinds of gifts that the player has have changed.
struct PlayerGiftsUpdateSignal : ISignal {
    explicit PlayerGiftsUpdateSignal(std::string activeSubs) : ActiveSubs(std::move(activeSubs)) {}
    std::string ActiveSubs;
};
struct CloseGiftPopupSignal : ISignal {};
// The player wanted a gift that isn't handed out any more.
struct GiftExpiredSignal : ISignal {};

}  // namespace ZVK
