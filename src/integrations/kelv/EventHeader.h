#pragma once

#include "integrations/kelv/EventBody.h"

namespace Engine {
class Clock;
}

namespace Kelv {

class DeepLink;
class DeviceIdentity;
class KelvSDK;

// An event as it travels: wrapped into what holds at the moment when it is recorded, of player, sessions, game and
// time. What goes along with every event comes last, and replaces nothing.
class EventHeader : public Params {
public:
    EventHeader(const KelvSDK& sdk, const Clock& clock, const std::string& name, const EventBody& body);

    const std::string& Name() const { return _name; }
    std::string AsJsonArray() const { return "[" + AsJson() + "]"; }
    bool HasOldSessionId(const KelvSDK& sdk) const;

private:
    std::string _name, _localSessionId;
};

// What the first events of a session say: the device, whatever else the caller knows, and how the game was opened.
class LaunchBody : public EventBody {
public:
    LaunchBody(const DeviceIdentity& device, const DeepLink& launchUrl, const EventBody& extraParams = {});
};

}  // namespace Kelv
