#include "integrations/purchasing/PurchasingManager.h"

#include "engine/Log.h"
#include "integrations/analytics/AnalyticManager.h"

namespace QXT {

void PurchasingManager::Init(Ref<IPurchasingHandler> handler,
    std::optional<std::vector<PurchasingItemDefinition>> products) {
    if (std::exchange(_isInitialized, true)) return;
    _config = LoadConfig<PurchasingConfig>(*_content, "Purchasing");
    _progress->Load();
    TellPurchaseCount();
    if (!products) {
        products.emplace();
        for (const auto& item : _config->data.android.items) products->push_back({item.iapID, item.type});
    }
    for (const auto& product : *products)
        _items.push_back(std::make_shared<PurchasingItem>(PurchasingItem{product, {}, {}}));
    Track("Initialize");
    _vendor->PublicKey = _config->data.android.googlePublishingKey;
    Implementor().Initialize(_items, handler, this);
}

PurchasingImplementor& PurchasingManager::Implementor() const {
    if (_isSimulated) return *_simulated;
    return *_vendor;
}

std::shared_ptr<PurchasingItem> PurchasingManager::GetPurchasingItem(std::string_view productId) const {
    for (const auto& item : _items)
        if (item->Definition.IapID == productId) return item;
    return nullptr;
}

void PurchasingManager::Purchase(std::string_view productId) {
    if (auto item = GetPurchasingItem(productId))
        Implementor().PurchaseItem(*item);
    else
        Log::Info("IAP ID is not registered, Purchase Failed");
}

void PurchasingManager::OnPurchaseCounted() {
    ++_progress->Values._purchaseCount;
    _progress->Save();
    TellPurchaseCount();
}

void PurchasingManager::Track(const char* process) {
    if (_config->enableDefaultAnalyticEvent) _analytic->TrackEvent(std::string("qxt.iap.") + process, {});
}

void PurchasingManager::TellPurchaseCount() {
    if (_config->enableDefaultAnalyticEvent) _analytic->TrackUserProperties({{"qxt.iapPurchased", PurchaseCount()}});
}

}  // namespace QXT
