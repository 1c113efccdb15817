#pragma once

#include "engine/Routine.h"
#include "integrations/kelv/Platform.h"

namespace Engine {
class Clock;
class Device;
class Graphics;
}  // namespace Engine

namespace Kelv {

using namespace Engine;

class FileLocalPrefs;
class Logger;

enum class DeviceIdentifier { ANONYMOUS, IDFA, IFDV, GOOGLEID, ANDROIDID, WINDOWSID, WEBGLID, ENGINEID };
ENUM_NAMES(DeviceIdentifier, ANONYMOUS, IDFA, IFDV, GOOGLEID, ANDROIDID, WINDOWSID, WEBGLID, ENGINEID)

// What events say of the device. Its id is the client's own, and stays as long as the client's data does.
class DeviceIdentity : public Service {
public:
    void Extract();
    // Ends when the phone has answered, or after three seconds. Only for owners who agreed to it.
    Routine GetPlatformDeviceIdentifier();

    Kelv::Platform Platform = Kelv::Platform::UNKNOWN;
    std::string DeviceModel, OsVersion, Lang;
    std::string ConnectionType;  // "carrier", "wifi" or "unknown"
    int32_t ScreenWidth = 0, ScreenHeight = 0;
    std::string DeviceId;
    // By which the phone's maker knows its owner.
    DeviceIdentifier IdType = DeviceIdentifier::ANONYMOUS;
    std::string IdValue;

private:
    void ExtractDeviceId();
    void ExtractDeviceDetails();
    void TakeAdvertisingId(const std::string& id);
    void SetDeviceIdentifier(DeviceIdentifier type, const std::string& identifier);

    Inject<IPhone, Maybe> _phone;
    Inject<Clock> _clock;
    Inject<Device> _device;
    Inject<Graphics> _graphics;
    Inject<FileLocalPrefs> _prefs;
    Inject<Logger> _log;
    bool _isAnswered = false;
};

}  // namespace Kelv
