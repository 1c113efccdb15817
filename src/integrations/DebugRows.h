#pragma once

#include "engine/Routine.h"
#include "integrations/Framework.h"
#include "integrations/share/ShareManager.h"

namespace Engine {
class Device;
class Graphics;
class Screen;
}  // namespace Engine
namespace ZVK {
class LocalizationManager;
struct IUiLayerSaverService;
}  // namespace ZVK

namespace QXT {

class DebugManager;
class RemoteDataManager;

// What developers can see and try of the device, the texts, the interface, the remote configuration, and sharing.
class DebugRows : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void AddDevice();
    void AddTexts();
    void AddLayers();
    void AddRemoteData();
    void AddShare();
    std::vector<std::string> RemoteKeys() const;
    Routine ShareScreen(std::string text);

    Inject<DebugManager> _debug;
    Inject<Device> _device;
    Inject<DeviceManager> _deviceManager;
    Inject<Graphics> _graphics;
    Inject<Screen> _screen;
    Inject<Content> _content;
    Inject<RemoteDataManager> _remoteData;
    Inject<RoutineRunner> _routines;
    Inject<ShareManager> _share;
    Inject<ZVK::LocalizationManager> _texts;
    Inject<ZVK::IUiLayerSaverService> _layers;
    Progress<ShareProgress> _shared;
    std::string _clipboard = "StringToCopy", _stringType, _stringId;
    int32_t _key = 0;  // of the remote configuration
};

}  // namespace QXT
