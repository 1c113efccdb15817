#include "store/premium/TrialStore.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/TrialStoreRequests.h"
#include "engine/Format.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK {

using namespace QXT;

void TrialStore::Initialize(
    const std::vector<PurchasingItemDefinition>& products, const std::string&, Ref<IPlatformStoreListener> listener) {
    _listener = listener;
    Open(products);
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this, products] {
        if (_products.empty()) Open(products);  // for another player
    });
}

void TrialStore::Open(const std::vector<PurchasingItemDefinition>& products) {
    auto open = [this, products](std::shared_ptr<OpenTrialStoreResponse> reply) {
        if (!_listener) return;
        if (!reply->IsSuccess) return _listener->OnStoreFailed("PurchasingUnavailable");
        for (const TrialProduct& product : reply->Products)
            if (std::ranges::count(products, product.ProductId, &PurchasingItemDefinition::IapID))
                _products[product.ProductId] = {product.Title, product.Description, product.Currency,
                    Format("{} {:.2f}", product.Currency, product.Price), product.Price};
        _listener->OnStoreInitialized(_products);
        for (const TrialPurchase& purchase : reply->Unconfirmed) Deliver(purchase.ProductId, purchase.Receipt);
    };
    _requests->Open({_player->PlayerId()}, On(open));
}

void TrialStore::Purchase(const std::string& productId) {
    const PurchasingItemMetadata* product = _products.Find(productId);
    auto fail = [this, productId](int reason) { _listener->OnStorePurchaseFailed({productId, {}}, reason); };
    if (!product) return fail(ProductUnavailable);
    std::string name = Localize("PRODUCT", ToUpper(productId), product->Title);
    ShowChoicePopupSignal question("popup.trial_purchase", {{"Product", name}, {"Price", product->PriceString}},
        On([this, productId] { Order(productId); }), On([fail] { fail(UserCancelled); }));
    question.IsCostly = true;
    _signalManager->Fire(question);
}

void TrialStore::Order(const std::string& productId) {
    _requests->Purchase(
        {_player->PlayerId(), productId}, On([this, productId](std::shared_ptr<TrialPurchaseResponse> reply) {
            if (reply->IsSuccess) return Deliver(productId, reply->Receipt);
            _listener->OnStorePurchaseFailed({productId, {}}, Unknown);
            TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
        }));
}

void TrialStore::Deliver(const std::string& productId, const std::string& receipt) {
    StoreProduct product{productId, {"", receipt}};
    if (_listener->OnStorePurchase(product) == ProcessingResult::Complete) ConfirmPendingPurchase(productId);
}

void TrialStore::ConfirmPendingPurchase(const std::string& productId) {
    _requests->Confirm({_player->PlayerId(), productId}, {});
}

}  // namespace ZVK
