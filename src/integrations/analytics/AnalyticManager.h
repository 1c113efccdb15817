#pragma once

#include "engine/Record.h"
#include "foundation/AnalyticSignals.h"

#include <optional>

namespace Engine {
class Content;
}

namespace QXT {

using namespace Engine;
using ZVK::EventPayload;

// Who may get events, in the order in which they are told.
enum class Vendor { Adjust, Appsflyer, Kelv, Facebook, Firebase, GameAnalytic, Engine };
ENUM_NAMES(Vendor, Adjust, Appsflyer, Kelv, Facebook, Firebase, GameAnalytic, Engine)

// The link to one vendor.
class AnalyticImplementor : public Service {
public:
    virtual void Init() {}
    virtual void TrackEvent(const std::string& name, const EventPayload& payload) = 0;
    virtual void TrackUserProperties(const EventPayload&) {}
    virtual void SetPlayerId(const std::string&) {}
};

// The vendors that are part of this build.
struct IAnalyticVendors {
    virtual ~IAnalyticVendors() = default;
    virtual std::unique_ptr<AnalyticImplementor> GetVendorImplementor(Vendor vendor) = 0;  // null without one
};

// What each vendor is used for, from "Analytic/AnalyticConfig".
struct AnalyticGeneralConfig {
    bool enableInitialize = true, enableSendEvent = true;
    RECORD(AnalyticGeneralConfig, enableInitialize, enableSendEvent)
};
struct VendorAnalyticConfig {
    AnalyticGeneralConfig sandbox, production;
    RECORD(VendorAnalyticConfig, sandbox, production)
};
struct AnalyticConfig {
    Dictionary<Vendor, VendorAnalyticConfig> vendors;
    RECORD(AnalyticConfig, vendors)
};

// Hands events to the vendors. One that fails stops none of the others, and nobody hears of it but the log.
class AnalyticManager : public Service {
public:
    // To one of them, or to all.
    void TrackEvent(const std::string& name, EventPayload payload, std::optional<Vendor> vendor = {});
    void TrackUserProperties(const EventPayload& properties);
    void SetPlayerId(const std::string& playerId);
    // Adds to every event what its sender didn't say.
    void AddEventPayloadProvider(Callback<EventPayload&> provider) { _providers.push_back(std::move(provider)); }

private:
    void Init();
    template <class F>
    void Tell(std::optional<Vendor> vendor, F call);

    Inject<Content> _content;
    Inject<IAnalyticVendors, Maybe> _available;
    Dictionary<Vendor, std::shared_ptr<AnalyticImplementor>> _vendors;  // those that get events
    std::vector<Callback<EventPayload&>> _providers;
    bool _isInitialized = false;
};

}  // namespace QXT
