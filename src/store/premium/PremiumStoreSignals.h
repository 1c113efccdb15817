#pragma once

#include "foundation/ActivitySignals.h"
#include "foundation/AnalyticSignals.h"
#include "hub/HubSignals.h"
#include "integrations/purchasing/PurchaseSuccessSignal.h"
#include "records/Events.h"

// What the premium store tells everybody.

namespace ZVK {

// Its catalogues
struct ProductIdLoaded : ISignal {};
struct PremiumStoreDataUpdatedSignal : ISignal {};
struct SkinStoreDataUpdatedSignal : ISignal {};
struct SpecialOfferLoaded : ISignal {};
struct StorePurchasingInitFailedSignal : ISignal {};
struct StorePurchasingInitFinishedSignal : ISignal {};  // the shop shows them

// The platform's store
ACTIVITY(PremiumStoreManagerReadySignal, None);
ACTIVITY(PremiumStoreManagerInitFailedSignal, None);
ACTIVITY(PremiumStorePurchaseFailedSignal, None);

// Something was bought for real money.
struct PurchasePremiumSuccessSignal : PurchaseSuccessSignal {
    using PurchaseSuccessSignal::PurchaseSuccessSignal;
};
struct PurchaseSpecialOfferSuccessSignal : PurchaseSuccessSignal {
    using PurchaseSuccessSignal::PurchaseSuccessSignal;
};
struct PurchaseSubscriptionSuccessSignal : PurchaseSuccessSignal {  // so far gifts count as premium goods
    using PurchaseSuccessSignal::PurchaseSuccessSignal;
};
struct PurchaseEventDealSuccessSignal : PurchasePremiumSuccessSignal {
    PurchaseEventDealSuccessSignal(
        std::string transactionId, Item item, std::string eventId, Shared::EventStoreDeal deal)
        : PurchasePremiumSuccessSignal(std::move(transactionId), std::move(item)),
          EventId(std::move(eventId)),
          Deal(std::move(deal)) {}
    std::string EventId;
    Shared::EventStoreDeal Deal;
};
// A purchase is over, however it went. Only one that the platform breaks off ends with
// PremiumStorePurchaseFailedSignal.
struct PurchaseEndedSignal : ISignal {};

// For analytics
struct TransactionInitiatedSignal : TrackKelvAnalyticSignal {
    explicit TransactionInitiatedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("transactionInitiated", std::move(payload)) {}
};
struct TransactionCompletedSignal : TrackKelvAnalyticSignal {
    explicit TransactionCompletedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("transactionCompleted", std::move(payload)) {}
};
struct TransactionFailedSignal : TrackKelvAnalyticSignal {
    explicit TransactionFailedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("transactionFailed", std::move(payload)) {}
};
struct AdsViewEvent : TrackAppsFlyerAnalyticSignal {
    AdsViewEvent() : TrackAppsFlyerAnalyticSignal("ad_view") {}
};
struct AdsClickEvent : TrackAppsFlyerAnalyticSignal {
    AdsClickEvent() : TrackAppsFlyerAnalyticSignal("ad_click") {}
};
struct AdsRewardEvent : TrackAppsFlyerAnalyticSignal {
    explicit AdsRewardEvent(EventPayload payload) : TrackAppsFlyerAnalyticSignal("ad_reward", std::move(payload)) {}
};

}  // namespace ZVK
