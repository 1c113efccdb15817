#include "shell/front/SystemMonitor.h"

#include "data/requests/SystemRequests.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "shell/front/VersionManager.h"

#include <charconv>

namespace ZVK {

void SystemMonitor::Initialize() {
    _signalManager->Subscribe<TimeoutSignal>(this, [this](const TimeoutSignal& timeout) {
        if (timeout.ZvkRequest == &_requestManager->SystemCheck) _signalManager->Fire(AnrServerUnreachableSignal());
    });
}

void SystemMonitor::ConnectGameserver() {
    // Without an answer it is asked again, and the player is told why nothing goes on.
    _requestManager->SystemCheck(On([this](std::shared_ptr<SystemCheckResponse> reply) {
        if (!reply->IsSuccess) return _signalManager->Fire(AnrServerUnreachableSignal());
        int number = _version->ServerVersionNumber();
        const std::string& text = reply->ServerVersion;
        std::from_chars(text.data(), text.data() + text.size(), number);
        _version->SetServerVersion(reply->ServerVersionCode, number);
        _signalManager->Fire(SystemCheckedSignal());
        if (!_localSettings->IsFtueZeroFinished()) _signalManager->Fire(FtueStep("ftue00-02_VersionCheck"));
    }));
}

}  // namespace ZVK
