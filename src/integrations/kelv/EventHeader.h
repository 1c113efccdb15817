#pragma once

#include "integrations/kelv/EventBody.h"
#include "integrations/kelv/Platform.h"

namespace Engine {
class Clock;
}

namespace Kelv {

class DeepLink;
class DeviceIdentity;
class KelvSDK;

// An event, wrapped into what holds at the moment when it is recorded, of player, sessions, game and time. What goes
// along with every event comes last, and replaces nothing.
class EventHeader {
public:
    EventHeader(const KelvSDK& sdk, const Clock& clock, const std::string& name, const EventBody& body);

    const std::string& Name() const { return _name; }
    // As it travels, under a new id: to be written once, which may be later than the frame that has the event to tell.
    std::string AsJsonArray(const Clock& clock) const;
    bool HasOldSessionId(const KelvSDK& sdk) const;

private:
    DateTime _time;
    std::string _name, _playerId, _localSessionId, _serverSessionId, _environment, _appToken, _gameVersion, _deviceId;
    Kelv::Platform _platform;
    EventBody _body;
    Params _customHeaders;
};

// What the first events of a session say: the device, whatever else the caller knows, and how the game was opened.
class LaunchBody : public EventBody {
public:
    LaunchBody(const DeviceIdentity& device, const DeepLink& launchUrl, const EventBody& extraParams = {});
};

}  // namespace Kelv
