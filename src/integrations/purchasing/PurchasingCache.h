#pragma once

#include "integrations/Framework.h"

namespace QXT {

struct PendingPurchase {
    static constexpr std::string_view KEYWORD = "_Purchasing_Cache";
    std::string _iapID;
    bool _isPendingPurchase = false;
    RECORD(PendingPurchase, _iapID, _isPendingPurchase)
};

// The purchase that waits to be confirmed, as older clients have stored it. The platform's store remembers it now.
class PurchasingCache : public Progress<PendingPurchase> {
public:
    void SetPendingPurchase(const std::string& productId) {
        Values = {productId, true};
        Save();
    }
    void ClearPendingPurchase() {
        Values = {};
        Save();
    }
};

}  // namespace QXT
