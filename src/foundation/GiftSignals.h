#pragma once

#include "foundation/SignalManager.h"

#include <string>

namespace ZVK {

// A subscription that brings gifts was bought; `PurchaseType` is "Renewal" for one that ran already.
struct IAPGiftPurchase : ISignal {
    IAPGiftPurchase(std::string id, std::string type, std::string purchaseType)
        : GiftID(std::move(id)), GiftType(std::move(type)), PurchaseType(std::move(purchaseType)) {}
    std::string GiftID, GiftType, PurchaseType;
};
struct IAPGiftDailyClaim : ISignal {
    explicit IAPGiftDailyClaim(std::string id) : GiftID(std::move(id)) {}
    std::string GiftID;
};
// The player wanted a gift that isn't handed out any more.
struct GiftExpiredSignal : ISignal {};

}  // namespace ZVK
