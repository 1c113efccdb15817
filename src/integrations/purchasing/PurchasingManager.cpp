#include "integrations/purchasing/PurchasingManager.h"

#include "engine/Log.h"
#include "integrations/DebugManager.h"
#include "integrations/analytics/AnalyticRecords.h"

namespace QXT {

void PurchasingManager::Init(
    Ref<IPurchasingHandler> handler, std::optional<std::vector<PurchasingItemDefinition>> products) {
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
    TrackInitialize(PurchasingProcess::Initialize);
    _vendor->PublicKey = _config->data.android.googlePublishingKey;
    _vendor->Prepare(_items, handler, this);
    _simulated->Prepare(_items, handler, this);
    _isSimulated |= _config->simulation.enableSimulation;
    _simulated->Mode = _config->simulation.simulationMode;
    Implementor().Initialize();
    AddDebugRows();
}

PurchasingImplementor& PurchasingManager::Implementor() const {
    if (_isSimulated) return *_simulated;
    return *_vendor;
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

static std::string EventName(PurchasingProcess process) { return "qxt.iap." + std::string(NameOf(process)); }

void PurchasingManager::TrackInitialize(PurchasingProcess process) {
    if (_config->enableDefaultAnalyticEvent && _analytic->IsDefaultEvent()) _analytic->TrackEvent(EventName(process));
}

void PurchasingManager::TrackPurchase(PurchasingProcess process, const PurchasingItem& item) {
    if (!_config->enableDefaultAnalyticEvent) return;
    const std::string &id = item.Definition.IapID, &currency = item.Metadata.Currency;
    bool isDefault = _analytic->IsDefaultEvent();
    if (isDefault) {
        _analytic->TrackEvent(EventName(process));
    } else {
        _analytic->TrackEvent("qxt.iap.purchase", {{"iapID", id}});
        _analytic->TrackEvent("qxt.iap.process", {{"iapProcess", static_cast<int32_t>(process)}});
    }
    if (process != PurchasingProcess::PurchaseSuccess) return;
    auto price = static_cast<float>(item.Metadata.PriceValue);
    _analytic->TrackInAppPurchase({id, currency, price});
    _analytic->TrackVirtualItem({id, "iap", currency, price});
    EventPayload purchased{{"iapID", id}};
    if (isDefault) purchased.Add("iapPurchased", int32_t{PurchaseCount()});
    _analytic->TrackEvent("qxt.iap.purchased", purchased);
}

void PurchasingManager::TellPurchaseCount() {
    if (_config->enableDefaultAnalyticEvent) _analytic->TrackUserProperties({{"qxt.iapPurchased", PurchaseCount()}});
}

void PurchasingManager::AddDebugRows() {
    constexpr char state[] = "QXT/Package/Purchasing/State", mode[] = "QXT/Package/Purchasing/Mode",
                   progress[] = "QXT/Package/Purchasing/Progress";
    constexpr const char* ways[] = {"Purchasing Vendor", "Simulation"};
    std::vector<std::string> ids;
    for (const auto& item : _items) ids.push_back(item->Definition.IapID);
    auto chosen = std::make_shared<size_t>(0);
    auto item = [this, chosen] { return *chosen < _items.size() ? *_items[*chosen] : PurchasingItem(); };

    _debug->AddInspector("Purchasing State", state, [this] { return NameOf(State()); });
    _debug->AddDropdown(
        "Purchasing Item", state, [chosen] { return *chosen; }, [chosen](size_t i) { *chosen = i; }, ids);
    _debug->AddButton("Purchase", state, [this, item] { Purchase(item().Definition.IapID); });
    _debug->AddInspector("Type", state, [item] { return NameOf(item().Definition.Type); });
    _debug->AddInspector("Title", state, [item] { return item().Metadata.Title; });
    _debug->AddInspector("Description", state, [item] { return item().Metadata.Description; });
    _debug->AddInspector("Currency", state, [item] { return item().Metadata.Currency; });
    _debug->AddInspector("Price String", state, [item] { return item().Metadata.PriceString; });
    _debug->AddInspector("Price Value", state, [item] { return item().Metadata.PriceValue; });
    _debug->AddInspector("Transaction ID", state, [item] { return item().Transaction.TransactionID; });
    _debug->AddInspector("Receipt", state, [item] { return item().Transaction.Receipt; });
    _debug->AddDropdown(
        "Purchasing Mode", mode, [this] { return int{_isSimulated}; },
        [this](int way) { EnableSimulationMode(way == 1); }, ways);
    _debug->AddDropdown(
        "Simulation Mode", mode, [this] { return Simulation().Mode; },
        [this](SimulationMode way) { Simulation().Mode = way; }, EnumInfoOf(SimulationMode()).Values);
    _debug->AddInspector("Purchase Count", progress, [this] { return PurchaseCount(); });
}

}  // namespace QXT
