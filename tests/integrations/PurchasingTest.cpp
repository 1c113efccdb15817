#include "../ErrorLines.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Time.h"
#include "integrations/AppConfig.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/DebugManager.h"
#include "integrations/GeneralCoroutine.h"
#include "integrations/analytics/AnalyticManager.h"
#include "integrations/purchasing/PurchasingCache.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "records/UrlPresets.h"

#include <gtest/gtest.h>

using namespace QXT;

namespace {

// A platform's store that does what a test says.
struct SampleStore : PlatformStore {
    Ref<IPlatformStoreListener> Listener;
    std::vector<std::string> Asked, Confirmed;
    void Initialize(const std::vector<PurchasingItemDefinition>&, const std::string&,
        Ref<IPlatformStoreListener> listener) override {
        Listener = listener;
    }
    void Purchase(const std::string& id) override { Asked.push_back(id); }
    void ConfirmPendingPurchase(const std::string& id) override { Confirmed.push_back(id); }
};

struct PurchasingTest : testing::Test, Service, IPurchasingHandler {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    bool TakesOver = false;
    std::string Log;

    void SetUp() override {
        Services->Bind<Settings>();
        Services->Bind<Time>();
        Services->Bind<ManualClock, Clock>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<RoutineRunner>();
        Services->Bind<Lifecycle>();
        Services->BindInstance<const ZVK::ServerUrlPreset>(std::make_shared<ZVK::ServerUrlPreset>());
        Services->Bind<DebugManager>();
        Services->Bind<CoroutineHelper>();
        Services->Bind<GeneralCoroutine>();
        Services->Bind<ConnectivityManager>();
        Services->BindInstance(std::make_shared<Content>(std::vector<std::string>{}));
        Services->BindInstance<const AppConfig>(std::make_shared<AppConfig>());
        Services->Bind<AnalyticManager>();
        Services->Bind<SampleStore, PlatformStore>();
        Services->Bind<EnginePurchasingImplementor>();
        Services->Bind<FakePurchasingImplementor>();
        Services->Bind<Progress<PurchasingProgress>>();
        Services->Bind<PurchasingCache>();
        Services->Bind<PurchasingManager>();
        Services->CreateServices();
    }
    template <class T>
    T& Get() {
        return *Services->Find<T>();
    }
    PurchasingManager& Manager() { return Get<PurchasingManager>(); }
    void Wait(double seconds) {
        for (int i = 0; i < 10; ++i) {
            Get<Time>().UnscaledNow += seconds / 10;
            Get<Time>().Now += seconds / 10;
            ++Get<Time>().Frame;
            Get<RoutineRunner>().RunFrame();
        }
    }
    std::string TakeLog() { return std::exchange(Log, {}); }

    void OnInitializeSuccess(const PurchasingItems& items) override {
        Log += "ready " + items.front()->Metadata.PriceString + ";";
    }
    void OnInitializeFailed(const std::string& reason) override { Log += "failed " + reason + ";"; }
    bool ProcessPurchase(const StoreProduct&, ProcessingResult& result) override {
        result = ProcessingResult::Pending;
        return TakesOver;
    }
    void OnPurchaseSuccess(const PurchasingItem& item) override { Log += "sold " + item.Transaction.Receipt + ";"; }
    void OnPurchaseFailed(const PurchasingItem& item, PurchasingFailureReason reason) override {
        Log += "unsold " + item.Definition.IapID + " " + std::string(NameOf(reason)) + ";";
    }
    void OnPurchaseDeferred(const StoreProduct& product) override { Log += "later " + product.Id + ";"; }
};

TEST_F(PurchasingTest, APurchaseStaysOpenUntilItIsConfirmed) {
    auto& store = static_cast<SampleStore&>(Get<PlatformStore>());
    static_cast<SimulatedDevice&>(Get<Device>()).IsConnected = false;
    Manager().Init(this, {{{"gems"}}});
    Wait(1);
    EXPECT_FALSE(store.Listener);  // not before there is a network
    static_cast<SimulatedDevice&>(Get<Device>()).IsConnected = true;
    Wait(4);
    Manager().Purchase("gems");
    EXPECT_TRUE(store.Asked.empty());
    EXPECT_EQ(TakeLog(), "unsold gems PurchasingUnavailable;");
    EXPECT_EQ(Manager().State(), PurchasingState::Initializing);
    store.Listener->OnStoreInitialized({{"gems", {"Gems", "", "USD", "$1", 1}}});
    EXPECT_EQ(TakeLog(), "ready $1;");
    Manager().RestorePurchase();
    EXPECT_EQ(Manager().State(), PurchasingState::ReadyToPurchase);

    Manager().Purchase("gems");
    Manager().Purchase("unknown");
    EXPECT_EQ(store.Asked, std::vector<std::string>{"gems"});
    EXPECT_EQ(Manager().State(), PurchasingState::Purchasing);
    EXPECT_EQ(store.Listener->OnStorePurchase({"gems", {"T", "R"}}), ProcessingResult::Pending);
    EXPECT_EQ(TakeLog(), "sold R;");
    EXPECT_EQ(Manager().State(), PurchasingState::PendingPurchase);
    EXPECT_EQ(Get<Settings>().GetText("_Purchasing_Progress_"), R"({"_purchaseCount":1})");
    Get<PurchasingCache>().SetPendingPurchase("gems");
    EXPECT_EQ(Get<Settings>().GetText("_Purchasing_Cache"), R"({"_iapID":"gems","_isPendingPurchase":true})");
    Manager().ConfirmPendingPurchase(*Manager().GetPurchasingItem("gems"));
    Wait(1);
    EXPECT_EQ(store.Confirmed, std::vector<std::string>{"gems"});
    EXPECT_EQ(Manager().State(), PurchasingState::ReadyToPurchase);

    TakesOver = true;  // whoever does that hears nothing more
    store.Listener->OnStorePurchase({"gems", {"T", "R"}});
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(Manager().PurchaseCount(), 1);
    store.Listener->OnStorePurchaseFailed({"gems", {}}, 4);
    store.Listener->OnStorePurchaseFailed({"gems", {}}, 7);
    EXPECT_EQ(TakeLog(), "unsold gems UserCancelled;unsold gems Unknown;");
}

TEST_F(PurchasingTest, TheSimulationAnswersAsItIsTold) {
    Manager().EnableSimulationMode(true);
    Get<Settings>().SetText(FakePurchasingImplementor::FAKE_PENDING, "gold");
    Manager().Init(this, {{{"gems"}, {"gold"}}});
    Wait(3);
    EXPECT_EQ(TakeLog(), "");
    Wait(3);
    EXPECT_EQ(TakeLog(), "ready Rp 1000;sold Receipt gold;");
    EXPECT_FALSE(Get<Settings>().Has(FakePurchasingImplementor::FAKE_PENDING));
    for (auto [mode, told] : {std::pair{SimulationMode::AlwaysFail, "unsold gems Unknown;"},
             {SimulationMode::AlwaysPending, "unsold gems ExistingPurchasePending;"}}) {
        Manager().Simulation().Mode = mode;
        Manager().Purchase("gems");
        Wait(3);
        EXPECT_EQ(TakeLog(), told);
    }
    EXPECT_EQ(Get<Settings>().GetText(FakePurchasingImplementor::FAKE_PENDING), "gems");

    // Also when it is chosen late, and the other way round.
    Manager().EnableSimulationMode(false);
    Manager().Purchase("gems");
    EXPECT_EQ(TakeLog(), "unsold gems PurchasingUnavailable;");
}

}  // namespace
