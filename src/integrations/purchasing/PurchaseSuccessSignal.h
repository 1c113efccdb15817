#pragma once

#include "foundation/SignalManager.h"
#include "integrations/purchasing/Purchasing.h"

namespace ZVK {

// Something was bought for real money. A free product has no item.
struct PurchaseSuccessSignal : ISignal {
    using Item = std::shared_ptr<const QXT::PurchasingItem>;
    PurchaseSuccessSignal(std::string transactionId, Item item)
        : TransactionId(std::move(transactionId)), PurchasingItem(std::move(item)) {}
    std::string_view SoundName() const override { return "SFX_StorePurchaseIap"; }
    std::string TransactionId;
    Item PurchasingItem;
};

}  // namespace ZVK
