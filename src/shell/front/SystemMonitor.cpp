#include "shell/front/SystemMonitor.h"

#include "data/requests/ClientIdentity.h"
#include "data/requests/SystemRequests.h"
#include "engine/Digest.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"

#include <charconv>

namespace ZVK {

std::string VersionSettings::ClientVersionFull() const {
    return clientVersionMajor + "." + clientVersionMedium + "." + clientVersionMinor + "." + clientCompileTime;
}

std::string VersionSettings::SaltedClientVersion() const {
    std::string number = std::to_string(clientVersionNumber);
    return clientSalt.empty() ? number : ToBase64(Md5(clientSalt + number));
}

void SystemMonitor::Initialize() {
    _identity->SaltedClientVersion = _version->SaltedClientVersion();
    // Without an answer it is asked again, and the player is told why nothing goes on.
    _requestManager->SystemCheck({this, [this](std::shared_ptr<SystemCheckResponse> reply) {
                                      if (!reply->IsSuccess) return _signalManager->Fire(AnrServerUnreachableSignal());
                                      const std::string& version = reply->ServerVersion;
                                      std::from_chars(version.data(), version.data() + version.size(),
                                                      _identity->ServerVersion);
                                      _signalManager->Fire(SystemCheckedSignal());
                                      if (!_localSettings->IsFtueZeroFinished())
                                          _signalManager->Fire(TrackAnalyticSignal(
                                              "ftue_sub", {{"main_id", "ftue00_init"}, {"sub_id", "ftue00-02_VersionCheck"}},
                                              true));
                                  }});
}

}  // namespace ZVK
