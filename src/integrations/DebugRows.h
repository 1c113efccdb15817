#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Device;
}
namespace ZVK {
class LocalizationManager;
struct IUiLayerSaverService;
}

namespace QXT {

using namespace Engine;

class DebugManager;
class DeviceManager;

// What developers can see and try of the device, of the texts and of the layers of the interface.
class DebugRows : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<DebugManager> _debug;
    Inject<Device> _device;
    Inject<DeviceManager> _deviceManager;
    Inject<ZVK::LocalizationManager> _texts;
    Inject<ZVK::IUiLayerSaverService> _layers;
    std::string _clipboard = "StringToCopy", _stringType, _stringId;
};

}  // namespace QXT
