#include "integrations/purchasing/PurchasingImplementor.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/GeneralUtility.h"

namespace QXT {

// ---- All ways

void PurchasingImplementor::Prepare(
    PurchasingItems items, Ref<IPurchasingHandler> handler, Ref<IPurchasingTracker> tracker) {
    _items = std::move(items);
    _handler = handler;
    _tracker = tracker;
}

void PurchasingImplementor::Initialize() {
    if (!std::exchange(_isInitialized, true)) _connectivity->CallWhenConnected(On([this] { Init(); }));
}

std::shared_ptr<PurchasingItem> PurchasingImplementor::GetItem(std::string_view productId) const {
    for (const auto& item : _items)
        if (item->Definition.IapID == productId) return item;
    return nullptr;
}

void PurchasingImplementor::InitializeSuccess(const Dictionary<std::string, PurchasingItemMetadata>& products) {
    _state = _resting = PurchasingState::ReadyToPurchase;
    for (const auto& [id, metadata] : products)
        if (auto item = GetItem(id)) item->Metadata = metadata;
    _tracker->TrackInitialize(PurchasingProcess::InitializeSuccess);
    if (_handler) _handler->OnInitializeSuccess(_items);
}

void PurchasingImplementor::InitializeFailed(const std::string& reason) {
    _state = _resting = PurchasingState::InitializeFailed;
    _tracker->TrackInitialize(PurchasingProcess::InitializeFailed);
    if (_handler) _handler->OnInitializeFailed(reason);
}

void PurchasingImplementor::PurchaseItem(const PurchasingItem& item) {
    _state = PurchasingState::Purchasing;
    _tracker->TrackPurchase(PurchasingProcess::Purchase, item);
    Purchase(item.Definition.IapID);
}

void PurchasingImplementor::PurchaseSuccess(
    const std::string& productId, const PurchasingItemTransaction& transaction) {
    auto item = GetItem(productId);
    if (!item) return Log::Warning("The store sold {}, which the game doesn't know", productId);
    _state = PurchasingState::PendingPurchase;
    item->Transaction = transaction;
    _tracker->OnPurchaseCounted();
    _tracker->TrackPurchase(PurchasingProcess::PurchasePending, *item);
    if (_handler) _handler->OnPurchaseSuccess(*item);
}

void PurchasingImplementor::PurchaseFailed(
    const std::string& productId, const PurchasingItemTransaction& transaction, PurchasingFailureReason reason) {
    _state = _resting;
    auto item = GetItem(productId);
    if (!item) item = std::make_shared<PurchasingItem>(PurchasingItem{{productId}, {}, {}});
    item->Transaction = transaction;
    _tracker->TrackPurchase(PurchasingProcess::PurchaseFailed, *item);
    if (_handler) _handler->OnPurchaseFailed(*item, reason);
}

void PurchasingImplementor::ProcessConfirmPendingPurchase(const PurchasingItem& item) {
    _connectivity->CallWhenConnected(On([this, id = item.Definition.IapID] {
        ConfirmPendingPurchase(id);
        _state = _resting;
    }));
}

void PurchasingImplementor::RestoreAllPurchasedItem() {
    _state = PurchasingState::RestoringPurchase;
    RestorePurchase();
}

// ---- The platform's store

PurchasingFailureReason EnginePurchasingImplementor::GetReason(int storeReason) {
    return storeReason >= 0 && storeReason < 7 ? static_cast<PurchasingFailureReason>(storeReason)
                                               : PurchasingFailureReason::Unknown;
}

void EnginePurchasingImplementor::Init() {
    if (!_store) return InitializeFailed("PurchasingUnavailable");
    std::vector<PurchasingItemDefinition> products;
    for (const auto& item : _items) products.push_back(item->Definition);
    _store->Initialize(products, PublicKey, this);
}

void EnginePurchasingImplementor::OnStoreInitialized(const Dictionary<std::string, PurchasingItemMetadata>& products) {
    _isStoreReady = true;
    InitializeSuccess(products);
}

ProcessingResult EnginePurchasingImplementor::OnStorePurchase(const StoreProduct& product) {
    auto result = ProcessingResult::Complete;
    if (_handler && _handler->ProcessPurchase(product, result)) return result;
    PurchaseSuccess(product.Id, product.Transaction);
    return ProcessingResult::Pending;
}

void EnginePurchasingImplementor::Purchase(const std::string& productId) {
    if (_isStoreReady) return _store->Purchase(productId);
    PurchaseFailed(productId, {}, PurchasingFailureReason::PurchasingUnavailable);
}
void EnginePurchasingImplementor::ConfirmPendingPurchase(const std::string& productId) {
    if (_isStoreReady) _store->ConfirmPendingPurchase(productId);
}

// ---- The simulation

Routine FakePurchasingImplementor::Answer() {
    co_await RealSeconds(4);
    Dictionary<std::string, PurchasingItemMetadata> products;
    for (size_t i = 0; i < _items.size(); ++i) {
        std::string number = std::to_string(i + 1);
        products[_items[i]->Definition.IapID] = {
            "Title " + number, "Desc " + number, "IDR", "Rp " + number + "000", static_cast<double>(i + 1) * 1000};
    }
    InitializeSuccess(products);
    LoadFakePendingPurchase();
}

void FakePurchasingImplementor::LoadFakePendingPurchase() {
    if (!_settings->Has(FAKE_PENDING)) return;
    std::string id = _settings->GetText(FAKE_PENDING);
    if (!id.empty()) PurchaseSuccess(id, {"Transaction " + id, "Receipt " + id});
    _settings->Delete(FAKE_PENDING);
    _settings->Flush();
}

Routine FakePurchasingImplementor::AnswerPurchase(std::string productId) {
    co_await RealSeconds(2);
    std::string time = std::to_string(ConvertToUnixTimeStamp(_clock->UtcNow()));
    PurchasingItemTransaction transaction{"Transaction " + productId, "Receipt " + productId + " " + time};
    if (Mode == SimulationMode::AlwaysSuccess) {
        PurchaseSuccess(productId, transaction);
    } else if (Mode == SimulationMode::AlwaysFail) {
        PurchaseFailed(productId, transaction, PurchasingFailureReason::Unknown);
    } else {
        _settings->SetText(FAKE_PENDING, productId);
        _settings->Flush();
        PurchaseFailed(productId, transaction, PurchasingFailureReason::ExistingPurchasePending);
    }
}

}  // namespace QXT
