#pragma once

#include "engine/Owner.h"
#include "integrations/purchasing/Purchasing.h"

namespace QXT {

// What the platform's store tells.
struct IPlatformStoreListener {
    virtual ~IPlatformStoreListener() = default;
    virtual void OnStoreInitialized(const Dictionary<std::string, PurchasingItemMetadata>& products) = 0;
    virtual void OnStoreFailed(const std::string& reason) = 0;
    virtual ProcessingResult OnStorePurchase(const StoreProduct& product) = 0;
    // The reason is the store's own number.
    virtual void OnStorePurchaseFailed(const StoreProduct& product, int reason) = 0;
    virtual void OnStorePurchaseDeferred(const StoreProduct& product) = 0;
};

// The platform's store, as far as the game needs it. It delivers purchases that are still open when it starts.
class PlatformStore : public Service {
public:
    virtual void Initialize(const std::vector<PurchasingItemDefinition>& products, const std::string& publicKey,
        Ref<IPlatformStoreListener> listener) = 0;
    virtual void Purchase(const std::string& productId) = 0;
    virtual void ConfirmPendingPurchase(const std::string& productId) = 0;
};

}  // namespace QXT
