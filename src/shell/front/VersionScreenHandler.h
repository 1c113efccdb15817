#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Device;
class Lifecycle;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class VersionManager;
struct ExternalUrlPreset;

// Tells that client and server don't fit together, or that there is no server. From here the player can only go to the
// store, or leave.
class VersionScreenHandler : public Component {
    COMPONENT(VersionScreenHandler, Component)
public:
    void ShowUpdateClient() { ShowMessage("LABEL_MESSAGE_CLIENT_UPDATE", true); }
    void ShowUpdateServer() { ShowMessage("LABEL_MESSAGE_SERVER_UPDATE", false); }
    void ShowServerOffline() { ShowMessage("LABEL_MESSAGE_SERVER_OFFLINE", false); }
    void ShowGameVersion(bool isShown);

protected:
    void OnCreate() override;

private:
    void DisplayServerVersion();
    void ShowMessage(const char* message, bool canUpdate);  // the first one stays

    Ref<BaseUiHandler> _panel;
    Ref<LocalizationObject> _message;
    Ref<Button> _updateButton, _closeButton;
    Ref<Text> _versionLabel, _serverVersionLabel;
    bool _isShown = false;

    Inject<SignalManager> _signalManager;
    Inject<VersionManager> _versionManager;
    Inject<const ExternalUrlPreset> _urls;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
};

}  // namespace ZVK
