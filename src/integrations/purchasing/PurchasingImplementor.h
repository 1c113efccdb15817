#pragma once

#include "engine/Routine.h"
#include "integrations/purchasing/PlatformStore.h"

namespace Engine {
class Clock;
class Settings;
}  // namespace Engine

namespace QXT {

class ConnectivityManager;

// What is told to analytics, under these names or numbers.
enum class PurchasingProcess {
    Initialize,
    InitializeSuccess,
    InitializeFailed,
    Purchase,
    PurchaseSuccess,
    PurchaseFailed,
    PurchasePending,
    ClaimPendingPurchase,
    RestorePurchase
};
ENUM_NAMES(PurchasingProcess, Initialize, InitializeSuccess, InitializeFailed, Purchase, PurchaseSuccess,
    PurchaseFailed, PurchasePending, ClaimPendingPurchase, RestorePurchase)

// What all ways to sell tell the service.
struct IPurchasingTracker {
    virtual ~IPurchasingTracker() = default;
    virtual void OnPurchaseCounted() = 0;
    virtual void TrackInitialize(PurchasingProcess process) = 0;
    virtual void TrackPurchase(PurchasingProcess process, const PurchasingItem& item) = 0;
};

// A way to sell. It carries one purchase at a time through its states, and tells the game's handler. Nothing is asked
// of the store before there is a network.
class PurchasingImplementor : public Service {
public:
    PurchasingState State() const { return _state; }
    // What it sells, and who hears of it. It may be asked for purchases then, also when it is never started.
    void Prepare(PurchasingItems items, Ref<IPurchasingHandler> handler, Ref<IPurchasingTracker> tracker);
    void Initialize();  // once

    void PurchaseItem(const PurchasingItem& item);
    void ProcessConfirmPendingPurchase(const PurchasingItem& item);
    void RejectPendingPurchase() { _state = _resting; }  // the store keeps it open
    void RestoreAllPurchasedItem();
    std::shared_ptr<PurchasingItem> GetItem(std::string_view productId) const;

protected:
    virtual void Init() = 0;
    virtual void Purchase(const std::string& productId) = 0;
    virtual void ConfirmPendingPurchase(const std::string& productId) = 0;
    // Ends with `RestorePurchaseComplete`.
    virtual void RestorePurchase() { RestorePurchaseComplete(); }

    void InitializeSuccess(const Dictionary<std::string, PurchasingItemMetadata>& products);
    void InitializeFailed(const std::string& reason);
    void PurchaseSuccess(const std::string& productId, const PurchasingItemTransaction& transaction);
    void PurchaseFailed(
        const std::string& productId, const PurchasingItemTransaction& transaction, PurchasingFailureReason reason);
    void RestorePurchaseComplete() { _state = _resting; }

    PurchasingItems _items;
    Ref<IPurchasingHandler> _handler;
    Inject<RoutineRunner> _routines;

private:
    Ref<IPurchasingTracker> _tracker;
    PurchasingState _state = PurchasingState::Initializing;
    PurchasingState _resting = PurchasingState::Initializing;  // when no purchase is on its way
    bool _isInitialized = false;
    Inject<ConnectivityManager> _connectivity;
};

// Sells through the platform's store.
class EnginePurchasingImplementor : public PurchasingImplementor, public IPlatformStoreListener {
public:
    static PurchasingFailureReason GetReason(int storeReason);

    void OnStoreInitialized(const Dictionary<std::string, PurchasingItemMetadata>& products) override;
    void OnStoreFailed(const std::string& reason) override { InitializeFailed(reason); }
    ProcessingResult OnStorePurchase(const StoreProduct& product) override;
    void OnStorePurchaseFailed(const StoreProduct& product, int reason) override {
        PurchaseFailed(product.Id, product.Transaction, GetReason(reason));
    }
    void OnStorePurchaseDeferred(const StoreProduct& product) override {
        if (_handler) _handler->OnPurchaseDeferred(product);
    }

    std::string PublicKey;

protected:
    void Init() override;
    void Purchase(const std::string& productId) override;
    void ConfirmPendingPurchase(const std::string& productId) override;

private:
    bool _isStoreReady = false;
    Inject<PlatformStore, Maybe> _store;
};

enum class SimulationMode { AlwaysSuccess, AlwaysFail, AlwaysPending };
ENUM_NAMES(SimulationMode, AlwaysSuccess, AlwaysFail, AlwaysPending)

// Pretends to be a store, with products that it makes up.
class FakePurchasingImplementor : public PurchasingImplementor {
public:
    static constexpr char FAKE_PENDING[] = "_Fake_Pending_Purchase_";
    SimulationMode Mode = SimulationMode::AlwaysSuccess;

protected:
    void Init() override { _routines->Start(this, Answer()); }
    void Purchase(const std::string& productId) override { _routines->Start(this, AnswerPurchase(productId)); }
    void ConfirmPendingPurchase(const std::string&) override {}

private:
    Routine Answer();
    Routine AnswerPurchase(std::string productId);
    void LoadFakePendingPurchase();

    Inject<Settings> _settings;
    Inject<Clock> _clock;
};

}  // namespace QXT
