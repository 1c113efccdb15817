#include "integrations/advertisement/AdvertisementImplementor.h"

#include "engine/Log.h"
#include "foundation/LocalSettingsUtility.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/GeneralCoroutine.h"
#include "integrations/advertisement/AdmobIntegrator.h"
#include "integrations/advertisement/AdvertisementProgress.h"

namespace QXT::Advertisement {

// ---- Loading

void AdvertisementImplementor::Init(ConfigPtr config) {
    _config = std::move(config);
    InitSDK();
    for (AdType type : AllAdTypes)
        if (_progress->ShouldInitializeAd(type) && _config->general.IsEnable(type)) AutoRequestAd(type);
}

void AdvertisementImplementor::SetUpBanner(int32_t width, int32_t height) {
    if (width >= 1 && height >= 1) _bannerSize = {width, height};
}

void AdvertisementImplementor::AutoRequestAd(AdType type) {
    if (_config->general.enableAutoRequestAd) _connectivity->CallWhenConnected(On([this, type] { RequestAd(type); }));
}

void AdvertisementImplementor::AutoReloadAd(AdType type, bool useDelay) {
    if (!_config->general.enableAutoReloadAd) return;
    bool isConnected = _connectivity->IsConnected();
    if (isConnected && !useDelay) return RequestAd(type);
    // Others may have asked for it, too: each of their failures comes here.
    bool& isPlanned = _isReloadPlanned[static_cast<size_t>(type)];
    if (std::exchange(isPlanned, true)) return;
    Callback<> request = On([this, type, &isPlanned] {
        isPlanned = false;
        if (!IsAdAvailable(type)) RequestAd(type);
    });
    if (isConnected)
        DelayCall(_config->general.reloadIntervalOnFailed, request);
    else
        _connectivity->CallWhenConnected(request);
}

void AdvertisementImplementor::DelayCall(float seconds, Callback<> action) {
    _waits->WaitForSeconds(seconds, std::move(action), true);
}

// ---- Showing

void AdvertisementImplementor::ShowBannerAd(AdBannerPosition position) {
    _bannerPosition = position;
    if (ShowAd(AdType::Banner)) SetAdAvailability(AdType::Banner, false);
}

void AdvertisementImplementor::Show(AdType type, OnAdSuccess onFinished, OnAdFailed onFailure) {
    Showing& showing = _showings[static_cast<size_t>(type)];
    if (showing.IsOpen) return onFailure();
    showing = {std::move(onFinished), std::move(onFailure), true};
    if (!ShowAd(type)) return std::exchange(showing, {}).OnFailure();
    SetAdAvailability(type, false);
}

void AdvertisementImplementor::ProcessAdEvent(AdType type, AdProcess process) {
    TrackAdProcess(type, process);
    Showing& showing = _showings[static_cast<size_t>(type)];
    bool isBanner = type == AdType::Banner;
    switch (process) {
        case AdProcess::Loaded: return SetAdAvailability(type, true);
        case AdProcess::FailedToLoad: return AutoReloadAd(type, true);
        case AdProcess::Shown:
            if (isBanner) Count(type);
            showing.IsSuccess |= type == AdType::Interstitial;
            break;
        case AdProcess::Clicked: showing.IsClicked = true; break;
        case AdProcess::Rewarded: showing.IsSuccess |= type == AdType::VideoRewarded; break;
        case AdProcess::Closed:  // the reward may still be on its way
            if (!isBanner) DelayCall(0, On([this, type] { ProcessAdEvent(type, AdProcess::Finish); }));
            break;
        case AdProcess::Finish: return Finish(type);
        case AdProcess::Success: return Count(type);
        case AdProcess::Requested:
        case AdProcess::Failure: break;
    }
}

void AdvertisementImplementor::Finish(AdType type) {
    Showing shown = std::exchange(_showings[static_cast<size_t>(type)], {});
    if (!shown.IsOpen) return;
    bool isSuccess = shown.IsClicked || shown.IsSuccess;
    ProcessAdEvent(type, isSuccess ? AdProcess::Success : AdProcess::Failure);
    if (isSuccess)
        shown.OnFinished(shown.IsClicked);
    else
        shown.OnFailure();
    AutoReloadAd(type, false);
}

void AdvertisementImplementor::Count(AdType type) {
    _progress->AddCount(type);
    _tracker->TrackAdCount(type);
}

void AdvertisementImplementor::TrackAdProcess(AdType type, AdProcess process) {
    _tracker->TrackAdProcess(type, process);
}

// ---- The network

void AdmobAdImplementor::InitSDK() {
    _integrator->Init();
    _network->OnEvent.Add(On([this](AdType type, AdProcess process, const std::string& message) {
        if (!message.empty()) Log::Info("{} {}: {}", NameOf(type), NameOf(process), message);
        ProcessAdEvent(type, process);
    }));
}

void AdmobAdImplementor::RequestAd(AdType type) {
    AdRequest request{_integrator->Config().GetAdPlacementID(type), _localSettings->IsAgreeWithTermOfService()};
    if (!_config->general.useDefaultBannerSize) request.BannerSize = _bannerSize;
    _network->Load(type, request);
    ProcessAdEvent(type, AdProcess::Requested);
}

bool AdmobAdImplementor::ShowAd(AdType type) {
    if (!_network->IsLoaded(type)) return false;
    _network->Show(type, _bannerPosition);
    if (type == AdType::Banner) ProcessAdEvent(type, AdProcess::Shown);
    return true;
}

void AdmobAdImplementor::HideAd(AdType type) {
    if (type == AdType::Banner) _network->HideBanner();
}

void AdmobAdImplementor::ProcessAdEvent(AdType type, AdProcess process) {
    DelayCall(0, On([this, type, process] { AdvertisementImplementor::ProcessAdEvent(type, process); }));
}

// ---- The simulation

void FakeAdImplementor::RequestAd(AdType type) {
    ProcessAdEvent(type, AdProcess::Requested);
    if (_config->simulation.simulationMode != SimulationMode::NoInternet)
        DelayCall(2, On([this, type] { SetAdAvailability(type, true); }));
}

void FakeAdImplementor::SetAdAvailability(AdType type, bool isAvailable) {
    AdvertisementImplementor::SetAdAvailability(type, isAvailable);
    _adAvailability[static_cast<size_t>(type)] = isAvailable;
}

bool FakeAdImplementor::ShowAd(AdType type) {
    DelayCall(3, On([this, type] {
        SimulationMode mode = _config->simulation.simulationMode;
        if (mode == SimulationMode::AlwaysSuccess || mode == SimulationMode::AlwaysClicked) {
            ProcessAdEvent(type, AdProcess::Shown);
            if (mode == SimulationMode::AlwaysClicked) ProcessAdEvent(type, AdProcess::Clicked);
            ProcessAdEvent(type, AdProcess::Rewarded);
        }
        ProcessAdEvent(type, AdProcess::Closed);
    }));
    return true;
}

}  // namespace QXT::Advertisement
