#include "server/Payments.h"

#include "foundation/RecordRules.h"
#include "records/TrialStore.h"
#include "server/PlayerStore.h"

#include <algorithm>

// The store in which nobody pays. It stands in for that of a platform, which the server would ask about receipts.

namespace Server {

namespace {

std::string ReceiptOf(const Order& order) {
    TrialReceipt receipt;
    receipt.TransactionID = order.OrderId;
    std::string inner = Engine::WriteJson(TrialReceipt::Order{order.OrderId, order.Token});
    receipt.Payload = Engine::WriteJson(TrialReceipt::Content{inner});
    return Engine::WriteJson(receipt);
}

void Open(Call& call, const OpenTrialStoreMessage& body, OpenTrialStoreResponse& reply) {
    call.Player(body.PlayerId);
    reply.Products = call.Content.Products;
    for (const Order& order : call.Notes().Orders)
        if (!order.IsConfirmed) reply.Unconfirmed.push_back({order.ProductId, ReceiptOf(order)});
}

void Purchase(Call& call, const TrialPurchaseMessage& body, TrialPurchaseResponse& reply) {
    call.Player(body.PlayerId);
    if (!std::ranges::count(call.Content.Products, body.ProductId, &TrialProduct::ProductId))
        throw Refusal{10811, "There is no such product"};
    auto& orders = call.Notes().Orders;
    std::erase_if(orders, [](const Order& order) { return order.IsConfirmed && order.IsSpent; });
    orders.push_back({body.ProductId, call.Store.NewPlayerId(), call.Store.NewPlayerId()});
    reply.Receipt = ReceiptOf(orders.back());
}

void ConfirmPayment(Call& call, const TrialPurchaseMessage& body, BaseZvkResponse&) {
    call.Player(body.PlayerId);
    for (Order& order : call.Notes().Orders)
        if (order.ProductId == body.ProductId) order.IsConfirmed = true;
}

}  // namespace

void SpendReceipt(Call& call, const std::string& productId, const std::string& token) {
    if (ZVK::IsFreeProduct(productId)) return;
    for (Order& order : call.Notes().Orders)
        if (order.Token == token && order.ProductId == productId && !order.IsSpent) {
            order.IsSpent = true;
            return;
        }
    throw Refusal{ErrorCodes::ReceiptUsed, "This receipt is none, or has been used"};
}

void AddPayments(Endpoints& endpoints) {
    endpoints.Add("OpenTrialStore", Open);
    endpoints.Add("PurchaseTrialProduct", Purchase);
    endpoints.Add("ConfirmTrialPurchase", ConfirmPayment);
}

}  // namespace Server
