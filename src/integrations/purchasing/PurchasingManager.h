#pragma once

#include "integrations/Framework.h"
#include "integrations/purchasing/PurchasingImplementor.h"

#include <optional>

namespace QXT {

class AnalyticManager;
class DebugManager;

// From "Purchasing/PurchasingConfig".
struct PurchasingConfig {
    struct Item {
        std::string iapID;
        PurchasingItemType type = PurchasingItemType::Consumable;
        RECORD(Item, iapID, type)
    };
    struct Platform {
        std::string googlePublishingKey;
        std::vector<Item> items;
        RECORD(Platform, googlePublishingKey, items)
    };
    struct Data {
        Platform android;
        RECORD(Data, android)
    };
    struct SimulationConfig {  // where nobody is to pay
        bool enableSimulation = false;
        SimulationMode simulationMode = SimulationMode::AlwaysSuccess;
        RECORD(SimulationConfig, enableSimulation, simulationMode)
    };
    bool enableDefaultAnalyticEvent = true;
    PurchasingConfig::Data data;
    SimulationConfig simulation;
    RECORD(PurchasingConfig, enableDefaultAnalyticEvent, data, simulation)
};

struct PurchasingProgress {
    static constexpr std::string_view KEYWORD = "_Purchasing_Progress_";
    int32_t _purchaseCount = 0;
    RECORD(PurchasingProgress, _purchaseCount)
};

// Sells the game's products for real money. One handler hears of everything; it starts the service, asks for purchases,
// and confirms them when the game's server has accepted the receipt.
class PurchasingManager : public Service, public IPurchasingTracker {
public:
    // Once in a run. Without definitions it sells what its configuration lists.
    void Init(Ref<IPurchasingHandler> handler, std::optional<std::vector<PurchasingItemDefinition>> products = {});
    bool IsInitialized() const { return _isInitialized; }
    PurchasingState State() const { return _isInitialized ? Implementor().State() : PurchasingState::NotInitialized; }

    // For trying things out. Only what is chosen before `Init` is started there.
    void EnableSimulationMode(bool isEnabled) { _isSimulated = isEnabled; }
    FakePurchasingImplementor& Simulation() const { return *_simulated; }

    const PurchasingItems& GetPurchasingItems() const { return _items; }
    std::shared_ptr<PurchasingItem> GetPurchasingItem(std::string_view productId) const {
        return Implementor().GetItem(productId);
    }
    int PurchaseCount() const { return _progress->Values._purchaseCount; }

    void Purchase(std::string_view productId);
    void ConfirmPendingPurchase(const PurchasingItem& item) { Implementor().ProcessConfirmPendingPurchase(item); }
    void RejectPendingPurchase() { Implementor().RejectPendingPurchase(); }
    void RestorePurchase() { Implementor().RestoreAllPurchasedItem(); }

    void OnPurchaseCounted() override;
    void TrackInitialize(PurchasingProcess process) override;
    void TrackPurchase(PurchasingProcess process, const PurchasingItem& item) override;

private:
    PurchasingImplementor& Implementor() const;
    void TellPurchaseCount();
    void AddDebugRows();

    Inject<Content> _content;
    Inject<EnginePurchasingImplementor> _vendor;
    Inject<FakePurchasingImplementor> _simulated;
    Inject<Progress<PurchasingProgress>> _progress;
    Inject<AnalyticManager> _analytic;
    Inject<DebugManager> _debug;
    std::shared_ptr<const PurchasingConfig> _config;
    PurchasingItems _items;
    bool _isInitialized = false, _isSimulated = false;
};

}  // namespace QXT
