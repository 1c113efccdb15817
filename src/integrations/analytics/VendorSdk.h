#pragma once

#include "engine/Event.h"
#include "integrations/analytics/AnalyticManager.h"

namespace QXT {

// The libraries of those who get events and crash reports. Everything up to here is real; a release puts the libraries
// themselves in the place of what is bound to it. It is bound only where events are wanted: without it, none
// leaves the client.
struct IVendorSdk {
    virtual ~IVendorSdk() = default;
    // For example (Firebase, "event", "Economy_Earned", {{"earned_from", "Campaign"}, {"amount", 5}}), or at first
    // (Appsflyer, "start", the game's package id, {{"devKey", …}}).
    virtual void Call(Vendor vendor, const std::string& call, const std::string& name, const EventPayload& values) = 0;
    // By which the attribution service knows this installation.
    virtual std::string AttributionId() = 0;
    // By which the app services know this installation, and by which messages are pushed to it. Empty until they do.
    virtual std::string InstanceId() { return ""; }
    virtual std::string PushToken() { return ""; }
    // Whether a library has finished its own start. Until then, what it should be told waits.
    virtual bool IsReady(Vendor) { return true; }
    // A message was pushed to the game: all that it carries.
    Event<const Dictionary<std::string, std::string>&> MessageReceived;
};

}  // namespace QXT
