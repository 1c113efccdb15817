#pragma once

#include "engine/Record.h"
#include "foundation/AnalyticSignals.h"

#include <concepts>
#include <optional>

namespace Engine {
class Content;
}

namespace QXT {

struct AppConfig;
using namespace Engine;
using ZVK::EventPayload;
using UserProperties = EventPayload;  // what vendors should remember of the player

class AnalyticSession;
struct AnalyticConfig;
struct CurrencyFlowItem;
struct DefaultParam;
struct InAppPurchaseItem;
struct VirtualItem;

// Who may get events, in the order in which they are told.
enum class Vendor { Adjust, Appsflyer, Kelv, Facebook, Firebase, GameAnalytic, Engine };
ENUM_NAMES(Vendor, Adjust, Appsflyer, Kelv, Facebook, Firebase, GameAnalytic, Engine)

// The link to one vendor. It leaves out what the vendor has no use for.
class AnalyticImplementor : public Service {
public:
    static constexpr char VIRTUAL_ITEM_EVENT[] = "qxt.virtualItem", IAP_EVENT[] = "qxt.iap",
                          ERROR_EVENT[] = "qxt.error";

    virtual void Init() {}
    virtual void Launch() {}
    virtual void TrackEvent(const std::string&, const EventPayload&) {}
    virtual void TrackEvent(const std::string&, float) {}
    virtual void SendDefaultEvent(const DefaultParam&) {}
    virtual void SetPlayerId(const std::string&) {}
    virtual void TrackUserProperties(const UserProperties&) {}
    virtual void TrackVirtualItem(const VirtualItem&) {}
    virtual void TrackInAppPurchase(const InAppPurchaseItem&) {}
    virtual void TrackCurrencyFlow(const CurrencyFlowItem&) {}
    virtual void TrackError(const std::string& /*stackTrace*/) { TrackEvent(ERROR_EVENT, EventPayload()); }
};

// The vendors that are part of this build. Without them nobody is told anything.
struct IAnalyticVendors {
    virtual ~IAnalyticVendors() = default;
    virtual std::unique_ptr<AnalyticImplementor> GetVendorImplementor(Vendor vendor) = 0;  // null without one
};

// Adds to every event what its sender didn't say.
struct IPayloadProvider {
    virtual ~IPayloadProvider() = default;
    virtual void PopulatePayload(EventPayload& payload) = 0;
};

// Hands events to the vendors: to one of them, or to all. One that fails stops none of the others, and nobody hears of
// it but the log. "Analytic/AnalyticConfig" says who is used for what.
class AnalyticManager : public Service {
public:
    void Init();  // once; whatever needs it does it, too
    bool IsInitialized() const { return _isInitialized; }
    void Launch();

    void TrackEvent(const std::string& name, EventPayload payload = {}, std::optional<Vendor> vendor = {});
    void TrackEvent(const std::string& name, std::same_as<float> auto value, std::optional<Vendor> vendor = {}) {
        TrackValue(name, value, vendor);
    }
    void TrackUserProperties(const UserProperties& properties, std::optional<Vendor> vendor = {});
    void SetPlayerId(const std::string& playerId);
    void TrackVirtualItem(const VirtualItem& item, std::optional<Vendor> vendor = {});
    void TrackInAppPurchase(const InAppPurchaseItem& item, std::optional<Vendor> vendor = {});
    void TrackCurrencyFlow(const CurrencyFlowItem& item, std::optional<Vendor> vendor = {});

    // A call that only one vendor knows.
    void SendDefaultEvent(const DefaultParam& call);
    // Whether the events of the services themselves are wanted in the form that all vendors take.
    bool IsDefaultEvent();

    void AddEventPayloadProvider(Ref<IPayloadProvider> provider);
    void RemoveEventPayloadProvider(Ref<IPayloadProvider> provider) { std::erase(_providers, provider); }

private:
    template <class F>
    void Tell(std::optional<Vendor> vendor, F call);
    void TrackValue(const std::string& name, float value, std::optional<Vendor> vendor);

    Inject<Content> _content;
    Inject<const AppConfig> _app;
    Inject<IAnalyticVendors, Maybe> _available;
    Inject<AnalyticSession, Maybe> _session;
    std::shared_ptr<const AnalyticConfig> _config;
    bool _isProduction = true;
    Dictionary<Vendor, std::shared_ptr<AnalyticImplementor>> _vendors;  // those that get events
    std::vector<Ref<IPayloadProvider>> _providers;
    bool _isInitialized = false;
};

}  // namespace QXT
