#include "integrations/DebugRows.h"

#include "engine/Device.h"
#include "engine/Screen.h"
#include "foundation/LocalizationManager.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/DebugManager.h"
#include "integrations/DeviceManager.h"
#include "integrations/GeneralUtility.h"
#include "integrations/SkarvelData.h"
#include "integrations/remote/RemoteDataManager.h"

namespace QXT {

void DebugRows::Initialize() {
    const char *device = "QXT/Core/Device", *texts = "QXT/Package/Localization",
               *status = "QXT/Package/RemoteData/Status";
    _debug->AddInspector("Device ID", device, [this] { return _device->Id(); });
    _debug->AddInspector("Country ID", device, [this] { return _device->Country(); });
    _debug->AddInspector("Language ID", device, [this] { return _device->Language(); });
    _debug->AddInspector("Network Time", device, [this] { return _device->HasNetworkTime(); });
    _debug->AddInspector("Orientation", device, [this] { return GetDeviceCurrentOrientation(_screen->Size()); });
    _debug->AddInspector("Build", device, [this] { return SkarvelData::Load(*_content).GetSkarvelVersion(); });
    _debug->AddInspector("Environment", device, [this] { return SkarvelData::GetSkarvelEnvironment(*_content); });
    _debug->AddButton(
        "Send Email", device, [this] { _deviceManager->SendEmail("test@example.com", "Mail Subject", "Email Body"); });
    _debug->AddButton("Show Toast", device, [this] { _deviceManager->ShowToast("toast text"); });
    _debug->AddInput("Clipboard", device, [this] { return _clipboard; }, [this](auto text) { _clipboard = text; });
    _debug->AddButton("Copy", device, [this] { _deviceManager->CopyToClipboard(_clipboard); });
    _debug->AddButton("Paste", device, [this] { _clipboard = _device->Paste(); });

    _debug->AddDropdown(
        "Current Language", texts, [this] { return _texts->CurrentLanguage(); },
        [this](ZVK::Language language) { _texts->SetLanguage(language); }, EnumInfoOf(ZVK::Language()));
    _debug->AddInspector("Device Language Code", texts, [this] { return _device->Language(); });
    _debug->AddInput("String Type", texts, [this] { return _stringType; }, [this](auto text) { _stringType = text; });
    _debug->AddInput("String ID", texts, [this] { return _stringId; }, [this](auto text) { _stringId = text; });
    _debug->AddInspector("String Value", texts, [this] { return _texts->Find(_stringType, _stringId); });

    const char* layers = "UI Layer Saver";
    auto stateOf = [](const ZVK::CameraHandler* camera) { return camera ? "Registered" : "Null"; };
    _debug->AddInspector("Last UI Layer", layers, [this] { return _layers->GetLastUiLayer(); });
    _debug->AddInspector("Current UI Layer", layers, [this] { return _layers->GetCurrentUiLayer(); });
    _debug->AddInspector("Main Camera Handler", layers, [=, this] { return stateOf(_layers->GetMainCameraHandler()); });
    _debug->AddInspector("UI Camera Handler", layers, [=, this] { return stateOf(_layers->GetUiCameraHandler()); });

    _debug->AddInspector("Should Update Game", status, [this] { return _remoteData->ShouldUpdateGame(); });
    _debug->AddInspector("New Version Available", status, [this] { return _remoteData->IsNewVersionAvailable(); });
    _debug->AddInspector("Is Maintenance", status, [this] { return _remoteData->IsUnderMaintenance(); });
}

}  // namespace QXT
