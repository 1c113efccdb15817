#include "shell/front/VersionScreenHandler.h"

#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/ShareSignals.h"
#include "foundation/StartupSignals.h"
#include "records/UrlPresets.h"
#include "shell/front/VersionManager.h"

namespace ZVK {

DEFINE_COMPONENT(VersionScreenHandler,
    FIELDS(_panel, _message, _updateButton, _closeButton, _versionLabel, _serverVersionLabel), EVENTS())

namespace {
#if defined(__ANDROID__)
constexpr char Platform[] = "ANDROID";
#elif defined(__APPLE__)
constexpr char Platform[] = "IOS";
#elif defined(_WIN32)
constexpr char Platform[] = "WINDOWS";
#else
constexpr char Platform[] = "LINUX";
#endif
}  // namespace

void VersionScreenHandler::OnCreate() {
    _signalManager->Subscribe<ClientOldSignal>(this, &VersionScreenHandler::ShowUpdateClient);
    _signalManager->Subscribe<ServerOldSignal>(this, &VersionScreenHandler::ShowUpdateServer);
    _signalManager->Subscribe<ServerNotReachSignal>(this, &VersionScreenHandler::ShowServerOffline);
    // Shared pictures don't show the versions.
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this] { ShowGameVersion(false); });
    _signalManager->Subscribe<FinishScreenshotSignal>(this, [this] { ShowGameVersion(true); });
    _updateButton->Clicked.Add(On([this] { _device->OpenUrl(_urls->GetUrl("PlayStore")); }));
    _closeButton->Clicked.Add(On([this] { _lifecycle->Quit(); }));
    _versionLabel->SetValue(_versionManager->ClientVersion() + "-" + Platform);
    _signalManager->Subscribe<SystemCheckedSignal>(this, &VersionScreenHandler::DisplayServerVersion);
}

void VersionScreenHandler::ShowGameVersion(bool isShown) {
    _versionLabel->Object().SetActive(isShown);
    _serverVersionLabel->Object().SetActive(isShown);
}

void VersionScreenHandler::ShowMessage(const char* message, bool canUpdate) {
    if (std::exchange(_isShown, true)) return;
    _panel->FadeIn();
    _message->SetTagValue("[storeName]", "PlayStore");
    _message->SetStringID(message);
    _updateButton->Object().SetActive(canUpdate);
    DisplayServerVersion();
}

void VersionScreenHandler::DisplayServerVersion() { _serverVersionLabel->SetValue(_versionManager->ServerVersion()); }

}  // namespace ZVK
