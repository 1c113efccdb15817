#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Content;
class Device;
class Screen;
}  // namespace Engine
namespace ZVK {
class LocalizationManager;
struct IUiLayerSaverService;
}  // namespace ZVK

namespace QXT {

using namespace Engine;

class DebugManager;
class DeviceManager;
class RemoteDataManager;

// What developers can see and try of the device, the texts, the interface, and what the remote configuration says of
// the game.
class DebugRows : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<DebugManager> _debug;
    Inject<Device> _device;
    Inject<DeviceManager> _deviceManager;
    Inject<Screen> _screen;
    Inject<Content> _content;
    Inject<RemoteDataManager> _remoteData;
    Inject<ZVK::LocalizationManager> _texts;
    Inject<ZVK::IUiLayerSaverService> _layers;
    std::string _clipboard = "StringToCopy", _stringType, _stringId;
};

}  // namespace QXT
