/*
 * Registers rows that show and try out the device, the localized texts, the interface layers, the
 * remote configuration and sharing. Initialize adds them group by group, and from then on the work
 * is done by the small functions handed to DebugManager, which read the services anew at each
 * call. Typed or chosen values are kept in members such as _clipboard, _stringId and _key, by
 * which one row feeds another. The functions hold a plain pointer to this object, so it must live
 * as long as its rows.
 */
#include "integrations/DebugRows.h"

#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "foundation/LocalizationManager.h"
#include "foundation/SceneComponents.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/DebugManager.h"
#include "integrations/DeviceManager.h"
#include "integrations/GeneralUtility.h"
#include "integrations/debug/DebugUI.h"
#include "integrations/parsers/SkarvelData.h"
#include "integrations/remote/RemoteDataManager.h"

namespace QXT {

void DebugRows::Initialize() {
    if (auto row = _debug->AddDebugUI<DebugButton>("QXT/Default")) {
        // The button gets no click function of its own; ResetServerHandler is put on the same
        // object instead. Both steps need the row, which is null without a panel.
        row->Init("Forget everything", {});
        row->Object().Add<ZVK::ResetServerHandler>();
    }
    AddDevice();
    AddTexts();
    AddLayers();
    AddRemoteData();
    AddShare();
}

void DebugRows::AddDevice() {
    const char *ids = "QXT/Package/Device/Identifier", *utility = "QXT/Package/Device/Utility";
    _debug->AddInspector("Device ID", ids, [this] { return _device->Id(); });
    _debug->AddInspector("Country ID", ids, [this] { return _device->Country(); });
    _debug->AddInspector("Language ID", ids, [this] { return _device->Language(); });
    _debug->AddInspector("Network Time", ids, [this] { return _device->HasNetworkTime(); });
    _debug->AddInspector("Orientation", ids, [this] { return GetDeviceCurrentOrientation(_screen->Size()); });
    _debug->AddInspector("Build", ids, [this] { return SkarvelData::Load(*_content).GetSkarvelVersion(); });
    _debug->AddInspector("Environment", ids, [this] { return SkarvelData::GetSkarvelEnvironment(*_content); });
    _debug->AddButton(
        "Send Email", utility, [this] { _deviceManager->SendEmail("test@example.com", "Mail Subject", "Email Body"); });
    _debug->AddButton("Show Toast", utility, [this] { _deviceManager->ShowToast("toast text"); });
    // This edits only the text in _clipboard, not the device's clipboard. Copy sends that text to
    // the device, and Paste overwrites it with what the device holds.
    _debug->AddInput("Clipboard", utility, [this] { return _clipboard; }, [this](auto text) { _clipboard = text; });
    // Goes through DeviceManager, which shows a toast when copying fails, while Paste asks the
    // device itself.
    _debug->AddButton("Copy", utility, [this] { _deviceManager->CopyToClipboard(_clipboard); });
    _debug->AddButton("Paste", utility, [this] { _clipboard = _device->Paste(); });
}

void DebugRows::AddTexts() {
    const char* tab = "QXT/Package/Localization";
    // Getter and setter speak in Language values; the template overload of AddDropdown maps them
    // to places in the list and back.
    _debug->AddDropdown(
        "Current Language", tab, [this] { return _texts->CurrentLanguage(); },
        [this](ZVK::Language language) { _texts->SetLanguage(language); }, EnumInfoOf(ZVK::Language()));
    _debug->AddInspector("Device Language Code", tab, [this] { return _device->Language(); });
    _debug->AddInput("String Type", tab, [this] { return _stringType; }, [this](auto text) { _stringType = text; });
    _debug->AddInput("String ID", tab, [this] { return _stringId; }, [this](auto text) { _stringId = text; });
    // Looks the text up with whatever the two inputs above hold at that moment, so a change there
    // shows without registering anything again.
    _debug->AddInspector("String Value", tab, [this] { return _texts->Find(_stringType, _stringId); });
}

void DebugRows::AddLayers() {
    const char* tab = "UI Layer Saver";
    auto stateOf = [](const ZVK::CameraHandler* camera) { return camera ? "Registered" : "Null"; };
    _debug->AddInspector("Last UI Layer", tab, [this] { return _layers->GetLastUiLayer(); });
    _debug->AddInspector("Current UI Layer", tab, [this] { return _layers->GetCurrentUiLayer(); });
    // Capturing by value copies stateOf into the row's function; a reference would dangle as soon
    // as AddLayers returns.
    _debug->AddInspector("Main Camera Handler", tab, [=, this] { return stateOf(_layers->GetMainCameraHandler()); });
    _debug->AddInspector("UI Camera Handler", tab, [=, this] { return stateOf(_layers->GetUiCameraHandler()); });
}

// ---- The remote configuration

void DebugRows::AddRemoteData() {
    const char *data = "QXT/Package/RemoteData/Data", *status = "QXT/Package/RemoteData/Status";
    _debug->AddInspector("RemoteData State", data, [this] { return _remoteData->State(); });
    // The option list is empty because the keys may not have come yet; the row asks RemoteKeys for
    // them instead. What is stored in _key is a place in that list, not a name, so it can mean
    // another key once the configuration changes.
    _debug->AddDropdown(
        "Key", data, [this] { return _key; }, [this](int32_t key) { _key = key; }, {}, [this] { return RemoteKeys(); });
    _debug->AddInspector("Value", data, [this] {
        auto keys = RemoteKeys();
        // A negative place becomes a huge unsigned number, so the one comparison below covers both
        // ends: with three keys, 0 to 2 give a value, while 3 and -1 give an empty text. It also
        // guards GetRemoteData(), since without data there are no keys and the pointer is not
        // followed.
        size_t key = static_cast<size_t>(_key);
        return key < keys.size() ? _remoteData->GetRemoteData()->GetValue(keys[key]) : "";
    });
    _debug->AddInspector("Should Update Game", status, [this] { return _remoteData->ShouldUpdateGame(); });
    _debug->AddInspector("New Version Available", status, [this] { return _remoteData->IsNewVersionAvailable(); });
    _debug->AddInspector("Is Maintenance", status, [this] { return _remoteData->IsUnderMaintenance(); });
}

// None before it has come.
std::vector<std::string> DebugRows::RemoteKeys() const {
    std::vector<std::string> keys;
    // The order is that of GetAll(), and both the dropdown and the value row count their places by
    // it.
    if (const auto& item = _remoteData->GetRemoteData())
        for (const auto& [key, value] : item->GetAll()) keys.push_back(key);
    return keys;
}

// ---- Sharing

void DebugRows::AddShare() {
    const char* tab = "QXT/Package/Share";
    _debug->AddButton("Share Text", tab, [this] { _share->ShareText("Hello World"); });
    // Capturing takes several frames, so it runs as a routine, whereas plain text is shared within
    // the click.
    _debug->AddButton("Share Image", tab, [this] { _routines->Start(this, ShareScreen("")); });
    _debug->AddButton("Share Image & Text", tab, [this] { _routines->Start(this, ShareScreen("Screenshoot")); });
    _debug->AddInspector("Share Count", tab, [this] {
        // Loaded again at each request, so that a count stored by someone else shows up here. When
        // nothing is stored, the last values stay.
        _shared.Load();
        return _shared.Values.shareCount;
    });
}

// The text is taken by value because the routine outlives the call; a reference to the caller's
// temporary would dangle after the first wait.
Routine DebugRows::ShareScreen(std::string text) {
    co_await NextFrame();
    // The picture is taken only when the frame has been drawn to its end, otherwise it could lack
    // parts of the interface.
    co_await EndOfFrame();
    std::string picture = _graphics->Capture();
    co_await NextFrame();
    _share->ShareImage(picture, text);
}

}  // namespace QXT
