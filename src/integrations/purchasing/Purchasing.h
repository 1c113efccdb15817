#pragma once

#include "engine/Dictionary.h"
#include "engine/Record.h"

#include <memory>
#include <string>
#include <vector>

// Products that are sold for real money, and what is told of them.

namespace QXT {

using namespace Engine;

enum class PurchasingState {
    NotInitialized,
    Initializing,
    InitializeFailed,
    ReadyToPurchase,
    Purchasing,
    PendingPurchase,  // paid; the store keeps it open until it is confirmed
    RestoringPurchase
};
ENUM_NAMES(PurchasingState, NotInitialized, Initializing, InitializeFailed, ReadyToPurchase, Purchasing,
    PendingPurchase, RestoringPurchase)

enum class PurchasingFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    ReceiptValidationFailed,
    Unknown = 99
};
ENUM_NAMES(PurchasingFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
    SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, ReceiptValidationFailed, Unknown)

enum class PurchasingItemType { Consumable, NonConsumable, Subscription };
ENUM_NAMES(PurchasingItemType, Consumable, NonConsumable, Subscription)

struct PurchasingItemDefinition {
    std::string IapID;  // by which the store knows it
    PurchasingItemType Type = PurchasingItemType::Consumable;
    RECORD(PurchasingItemDefinition, IapID, Type)
};
struct PurchasingItemMetadata {
    std::string Title, Description;
    std::string Currency;     // its code, such as "USD"
    std::string PriceString;  // as the store writes it
    double PriceValue = 0;
    RECORD(PurchasingItemMetadata, Title, Description, Currency, PriceString, PriceValue)
};
struct PurchasingItemTransaction {
    std::string TransactionID, Receipt;
};
// One object for all: it is filled when the store has answered.
struct PurchasingItem {
    PurchasingItemDefinition Definition;
    PurchasingItemMetadata Metadata;
    PurchasingItemTransaction Transaction;
};
using PurchasingItems = std::vector<std::shared_ptr<PurchasingItem>>;

// A purchase as the store delivers it.
struct StoreProduct {
    std::string Id;
    PurchasingItemTransaction Transaction;  // without a receipt nothing was paid
};
// Whether the store may close a purchase, or keeps it open until it is confirmed. What is open is delivered again after
// a restart.
enum class ProcessingResult { Complete, Pending };

// What the game does about purchases.
struct IPurchasingHandler {
    virtual ~IPurchasingHandler() = default;
    virtual void OnInitializeSuccess(const PurchasingItems& items) = 0;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    // Is offered every purchase first. Whoever answers true takes care of it from then on.
    virtual bool ProcessPurchase(const StoreProduct& product, ProcessingResult& result) = 0;
    virtual void OnPurchaseSuccess(const PurchasingItem& item) = 0;
    virtual void OnPurchaseFailed(const PurchasingItem& item, PurchasingFailureReason reason) = 0;
    virtual void OnPurchaseDeferred(const StoreProduct& product) = 0;  // it is paid later
};

}  // namespace QXT
