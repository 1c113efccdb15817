#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Device;
}  // namespace Engine
namespace ZVK {
class SignalManager;
}  // namespace ZVK

namespace QXT {

using namespace Engine;

// Asks the device for what it may not be able to do, and tells the player then. Everything else is asked of `Device`
// itself.
class DeviceManager : public Service {
public:
    void SendEmail(const std::string& address, const std::string& subject = {}, const std::string& body = {});
    bool CopyToClipboard(const std::string& text);
    void ShowToast(std::string text);  // a line that goes away by itself

private:
    Inject<Device> _device;
    Inject<ZVK::SignalManager> _signalManager;
};

}  // namespace QXT
