#include "integrations/advertisement/TrialAdNetwork.h"

#include "integrations/ConnectivityManager.h"

namespace QXT::Advertisement {

void TrialAdNetwork::Load(AdType type, const AdRequest&) {
    RoutineId& loading = _loading[static_cast<size_t>(type)];
    if (!_routines->IsRunning(loading)) loading = _routines->Start(this, Answer(type));
}

Routine TrialAdNetwork::Answer(AdType type) {
    co_await RealSeconds(1);
    _connectivity->RefreshConnectivityState();
    if (type != AdType::VideoRewarded) {
        OnEvent(type, AdProcess::FailedToLoad, "There are only videos");
        co_return;
    }
    _isLoaded = _connectivity->IsConnected();
    OnEvent(type, _isLoaded ? AdProcess::Loaded : AdProcess::FailedToLoad, _isLoaded ? "" : "There is no network");
}

void TrialAdNetwork::Show(AdType type, AdBannerPosition) {
    _isLoaded = false;
    _signalManager->Fire(ShowTrialVideoSignal(On([this, type](AdProcess process) { OnEvent(type, process, ""); })));
}

}  // namespace QXT::Advertisement
