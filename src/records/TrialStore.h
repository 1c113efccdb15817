#pragma once

#include "records/Envelope.h"

// A device without a store of its own gets one to try things out: the local server keeps its products and orders, and
// nobody pays.

namespace ZVK::HttpRequest {

struct TrialProduct {
    std::string ProductId, Title, Description;
    std::string Currency = "USD";
    double Price = 0;
    RECORD(TrialProduct, ProductId, Title, Description, Currency, Price)
};
struct TrialPurchase {
    std::string ProductId, Receipt;
    RECORD(TrialPurchase, ProductId, Receipt)
};

PLAYER_MESSAGE(OpenTrialStoreMessage);
struct OpenTrialStoreResponse : BaseZvkResponse {
    std::vector<TrialProduct> Products;
    std::vector<TrialPurchase> Unconfirmed;
    RECORD_OF(OpenTrialStoreResponse, BaseZvkResponse, Products, Unconfirmed)
};
struct TrialPurchaseMessage {
    std::string PlayerId, ProductId;
    RECORD(TrialPurchaseMessage, PlayerId, ProductId)
};
struct TrialPurchaseResponse : BaseZvkResponse {
    std::string Receipt;
    RECORD_OF(TrialPurchaseResponse, BaseZvkResponse, Receipt)
};

// A receipt is an object with texts that are objects themselves.
struct TrialReceipt {
    struct Order {
        std::string orderId, purchaseToken;
        RECORD(Order, orderId, purchaseToken)
    };
    struct Content {
        std::string json;
        RECORD(Content, json)
    };
    std::string Store = "TrialStore", TransactionID, Payload;
    RECORD(TrialReceipt, Store, TransactionID, Payload)
};

}  // namespace ZVK::HttpRequest
