#include "../ErrorLines.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Time.h"
#include "foundation/LocalSettingsUtility.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/DebugManager.h"
#include "integrations/GeneralCoroutine.h"
#include "integrations/advertisement/AdmobIntegrator.h"
#include "integrations/advertisement/AdvertisementManager.h"
#include "integrations/advertisement/AdvertisementProgress.h"
#include "integrations/analytics/AnalyticManager.h"
#include "records/UrlPresets.h"

#include <gtest/gtest.h>

namespace QXT::Advertisement {

namespace {

// A network that does what a test says.
struct SampleNetwork : Service, IAdNetwork {
    std::string Asked;
    bool HasConsent = false, IsReady[std::size(AllAdTypes)] = {};
    void Initialize(const std::string&) override {}
    void Load(AdType type, const AdRequest& request) override {
        Asked += std::string(NameOf(type)) + " ";
        HasConsent = request.HasConsent;
    }
    bool IsLoaded(AdType type) const override { return IsReady[static_cast<size_t>(type)]; }
    void Show(AdType type, AdBannerPosition) override { IsReady[static_cast<size_t>(type)] = false; }
    void HideBanner() override {}
    void Bring(AdType type) {
        IsReady[static_cast<size_t>(type)] = true;
        OnEvent(type, AdProcess::Loaded, "");
    }
};

struct AdvertisementTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    std::string Said;

    void SetUp() override {
        Services->Bind<Settings>();
        Services->Bind<Time>();
        Services->Bind<ManualClock, Clock>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<RoutineRunner>();
        Services->Bind<Lifecycle>();
        Services->BindInstance<const ZVK::ServerUrlPreset>(std::make_shared<ZVK::ServerUrlPreset>());
        Services->BindInstance(std::make_shared<Content>(std::vector<std::string>{}));
        Services->Bind<ZVK::LocalSettingsUtility>();
        Services->BindInstance<const QXT::AppConfig>(std::make_shared<QXT::AppConfig>());
        Services->Bind<QXT::AnalyticManager>();
        Services->Bind<QXT::DebugManager>();
        Services->Bind<QXT::CoroutineHelper>();
        Services->Bind<QXT::GeneralCoroutine>();
        Services->Bind<QXT::ConnectivityManager>();
        Services->Bind<SampleNetwork, IAdNetwork>();
        Services->Bind<AdmobIntegrator>();
        Services->Bind<AdvertisementProgress>();
        Services->Bind<AdvertisementTracker>();
        Services->Bind<AdvertisementManager>();
        Services->CreateServices();
    }
    template <class T>
    T& Get() {
        return *Services->Find<T>();
    }
    AdvertisementManager& Adverts() { return Get<AdvertisementManager>(); }
    SampleNetwork& Network() { return Get<SampleNetwork>(); }
    void Wait(double seconds) {
        for (int i = 0; i < 10; ++i) {
            Get<Time>().UnscaledNow += seconds / 10;
            Get<Time>().Now += seconds / 10;
            ++Get<Time>().Frame;
            Get<RoutineRunner>().RunFrame();
        }
    }
    void Watch() {
        Adverts().ShowRewardedVideoAds(
            {&Adverts(), [this](bool isClicked) { Said += isClicked ? "clicked " : "watched "; }},
            {&Adverts(), [this] { Said += "failed "; }});
    }
    std::string TakeAsked() { return std::exchange(Network().Asked, {}); }
    std::string TakeSaid() { return std::exchange(Said, {}); }
};

TEST_F(AdvertisementTest, EveryVideoIsAnsweredOnce) {
    using enum AdProcess;
    Watch();
    EXPECT_EQ(TakeSaid(), "failed ");  // before there is anything to show
    Adverts().Init();
    Wait(1);
    EXPECT_EQ(TakeAsked(), "Banner Interstitial VideoRewarded ");

    struct Case {
        std::vector<AdProcess> Events;
        const char* End;
    };
    for (const Case& c : std::initializer_list<Case>{{{Shown, Rewarded, Closed}, "watched "},
             {{Shown, Closed, Rewarded}, "watched "},  // the reward may come late
             {{Shown, Clicked, Closed}, "clicked "}, {{Shown, Closed, Closed}, "failed "}}) {
        Network().Bring(AdType::VideoRewarded);
        Wait(1);
        EXPECT_TRUE(Adverts().IsAdAvailable(AdType::VideoRewarded));
        Watch();
        Network().Bring(AdType::VideoRewarded);
        Watch();  // while the first one runs
        EXPECT_EQ(TakeSaid(), "failed ");
        for (AdProcess process : c.Events) Network().OnEvent(AdType::VideoRewarded, process, "");
        EXPECT_EQ(TakeSaid(), "");
        Wait(1);
        EXPECT_EQ(TakeSaid(), c.End);
        EXPECT_EQ(TakeAsked(), "VideoRewarded ");
    }
    EXPECT_EQ(Get<Settings>().GetText("_AdProgress_"),
        R"({"_videoAdWatched":3,"_interstitialAdShown":0,"_bannerAdShown":0,"isAdRemoved":false})");
}

TEST_F(AdvertisementTest, WhatCouldNotBeLoadedIsAskedForAgain) {
    auto& device = static_cast<SimulatedDevice&>(Get<Device>());
    device.IsConnected = false;
    Get<Settings>().SetText("_AdProgress_", R"({"isAdRemoved":true})");  // but for videos
    Adverts().Init();
    Wait(5);
    EXPECT_EQ(TakeAsked(), "");
    device.IsConnected = true;
    Wait(5);
    EXPECT_EQ(TakeAsked(), "VideoRewarded ");
    EXPECT_FALSE(Network().HasConsent);
    Get<ZVK::LocalSettingsUtility>().SaveTermOfService("agreed");

    for (int i = 0; i < 2; ++i) Network().OnEvent(AdType::VideoRewarded, AdProcess::FailedToLoad, "none left");
    Wait(25);
    EXPECT_EQ(TakeAsked(), "");
    Wait(10);
    EXPECT_EQ(TakeAsked(), "VideoRewarded ");
    EXPECT_TRUE(Network().HasConsent);
}

TEST_F(AdvertisementTest, TheSimulationEndsAsItIsTold) {
    Adverts().Init();
    Adverts().EnableSimulationMode(true);
    std::string changes;
    Adverts().OnAdAvailabilityChanged.Add({&Adverts(), [&](AdType type, bool isAvailable) {
                                               if (type == AdType::VideoRewarded)
                                                   changes += isAvailable ? "there " : "gone ";
                                           }});
    Wait(4);
    Watch();
    Wait(2);
    EXPECT_EQ(TakeSaid(), "");
    Wait(2);
    EXPECT_EQ(TakeSaid(), "watched ");
    Wait(4);
    EXPECT_EQ(changes, "there gone there ");
}

}  // namespace
}  // namespace QXT::Advertisement
