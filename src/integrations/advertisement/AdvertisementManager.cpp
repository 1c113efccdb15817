#include "integrations/advertisement/AdvertisementManager.h"

#include "engine/Log.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/DebugManager.h"
#include "integrations/advertisement/AdvertisementProgress.h"

namespace QXT::Advertisement {

void AdvertisementManager::Init(int32_t bannerWidth, int32_t bannerHeight) {
    if (IsInitialized()) return;
    _connectivity->Init();
    _config = std::make_shared<AdvertisementConfig>(*LoadConfig<AdvertisementConfig>(*_content, "Advertisement"));
    _config->general.useDefaultBannerSize = false;
    _progress->Init(_config);
    _tracker->Init(_config);
    {
        Container::Scope scope(_container);
        _simulated = std::make_unique<FakeAdImplementor>();
        _vendor = GetVendorImplementor(_config->vendorUsed);
    }
    for (auto* implementor : {_simulated.get(), _vendor.get()}) {
        implementor->SetUpBanner(bannerWidth, bannerHeight);
        implementor->Init(_config);
    }
    EnableSimulationMode(_config->simulation.enableSimulation);
    AddDebugRows();
}

std::unique_ptr<AdvertisementImplementor> AdvertisementManager::GetVendorImplementor(Vendor vendor) const {
    if (vendor == Vendor::Admob) return std::make_unique<AdmobAdImplementor>();
    return std::make_unique<FakeAdImplementor>();
}

void AdvertisementManager::EnableSimulationMode(bool isEnabled) {
    _config->simulation.enableSimulation = isEnabled;
    _implementor = (isEnabled ? _simulated : _vendor).get();
    (isEnabled ? _vendor : _simulated)->SetAdAvailabilityCallback({});
    _implementor->SetAdAvailabilityCallback(On(&AdvertisementManager::SetAdAvailable));
    for (AdType type : AllAdTypes) SetAdAvailable(type, IsAdAvailable(type));
}

// ---- Showing

bool AdvertisementManager::CanShow(AdType type) const {
    if (IsAdAvailable(type)) return true;
    Log::Info("Failed to show {} Ad, because it is not available",
        type == AdType::VideoRewarded ? "Video Rewarded" : NameOf(type));
    return false;
}

void AdvertisementManager::ShowBannerAds(AdBannerPosition position) {
    if (CanShow(AdType::Banner)) _implementor->ShowBannerAd(position);
}

void AdvertisementManager::ShowInterstitialAds(OnAdSuccess onSuccess, OnAdFailed onFailure) {
    if (!CanShow(AdType::Interstitial)) return onFailure();
    _implementor->ShowInterstitialAd(std::move(onSuccess), std::move(onFailure));
}

void AdvertisementManager::ShowRewardedVideoAds(OnAdSuccess onSuccess, OnAdFailed onFailure) {
    if (!CanShow(AdType::VideoRewarded)) return onFailure();
    _implementor->ShowRewardedVideoAd(std::move(onSuccess), std::move(onFailure));
}

void AdvertisementManager::HideBanner() {
    if (_implementor) _implementor->HideBannerAd();
}

void AdvertisementManager::RequestAd(AdType type) {
    if (_implementor && !IsAdAvailable(type)) _implementor->RequestAd(type);
}

bool AdvertisementManager::IsAdRemoved() const { return _progress->IsAdRemoved(); }

void AdvertisementManager::RemoveAd(bool isRemoved) {
    _progress->RemoveAd(isRemoved);
    if (isRemoved) _tracker->TrackRemoveAd();
    HideBanner();
}

// ---- For developers

void AdvertisementManager::AddDebugRows() {
    constexpr char state[] = "QXT/Package/Advertisement/State", mode[] = "QXT/Package/Advertisement/Mode",
                   config[] = "QXT/Package/Advertisement/Config", progress[] = "QXT/Package/Advertisement/Progress";
    auto chosen = std::make_shared<AdType>(AdType::Banner);
    auto getType = [chosen] { return static_cast<int>(*chosen); };
    auto setType = [chosen](int type) { *chosen = static_cast<AdType>(type); };
    auto show = [this, chosen] {
        if (*chosen == AdType::Banner) return ShowBannerAds(AdBannerPosition::Bottom);
        *chosen == AdType::Interstitial ? ShowInterstitialAds() : ShowRewardedVideoAds();
    };
    auto hide = [this, chosen] {
        if (*chosen == AdType::Banner) HideBanner();
    };
    auto getMode = [this] { return static_cast<int>(_config->simulation.simulationMode); };
    auto setMode = [this](int way) { _config->simulation.simulationMode = static_cast<SimulationMode>(way); };
    constexpr const char* ways[] = {"Ad Vendor", "Simulation"};
    auto& types = EnumInfoOf(AdType()).Values;
    EnableConfig& general = _config->general;

    _debug->AddToggle("Is Ad Removed", state, [this] { return IsAdRemoved(); }, [this](bool is) { RemoveAd(is); });
    _debug->AddDropdown("Set Ad Type", state, getType, setType, types);
    _debug->AddInspector("Is Enabled", state, [&general, chosen] { return general.IsEnable(*chosen); });
    _debug->AddInspector("Is Available", state, [this, chosen] { return IsAdAvailable(*chosen); });
    _debug->AddButton("Request Ad", state, [this, chosen] { RequestAd(*chosen); });
    _debug->AddButton("Show Ad", state, show);
    _debug->AddButton("Hide Ad", state, hide);
    _debug->AddDropdown(
        "Advertisement Mode", mode, [this] { return int{_config->simulation.enableSimulation}; },
        [this](int way) { EnableSimulationMode(way == 1); }, ways);
    _debug->AddDropdown("Simulation Mode", mode, getMode, setMode, EnumInfoOf(SimulationMode()).Values);
    _debug->AddInspector("Vendor Name", config, [this] { return NameOf(_config->vendorUsed); });
    _debug->AddDropdown("Set Ad Type", config, getType, setType, types);
    _debug->AddToggle(
        "Auto Request", config, [&general] { return general.enableAutoRequestAd; },
        [&general](bool is) { general.enableAutoRequestAd = is; });
    _debug->AddToggle(
        "Auto Reload", config, [&general] { return general.enableAutoReloadAd; },
        [&general](bool is) { general.enableAutoReloadAd = is; });
    _debug->AddInspector("Banner Ad Shown", progress, [this] { return _progress->BannerAdShown(); });
    _debug->AddInspector("Interstitial Ad Shown", progress, [this] { return _progress->InterstitialAdShown(); });
    _debug->AddInspector("Video Ad Watched", progress, [this] { return _progress->VideoAdWatched(); });
}

}  // namespace QXT::Advertisement
