#include "integrations/analytics/VendorImplementors.h"

#include "integrations/AppsflyerIntegrator.h"
#include "integrations/FacebookIntegrator.h"
#include "integrations/FirebaseIntegrator.h"
#include "integrations/analytics/AnalyticFormat.h"
#include "integrations/analytics/AnalyticRecords.h"
#include "integrations/analytics/AnalyticSession.h"
#include "integrations/analytics/KelvAnalyticImplementor.h"
#include "integrations/analytics/TrialVendorSdk.h"

namespace QXT {

namespace {

// Numbers travel in their widest form, everything else as text.
EventPayload ToFirebaseParameters(const EventPayload& payload) {
    EventPayload parameters;
    for (const auto& [key, value] : payload.GetData()) {
        if (auto number = std::get_if<float>(&value))
            parameters.Add(key, static_cast<double>(*number));
        else if (auto whole = std::get_if<int32_t>(&value))
            parameters.Add(key, static_cast<int64_t>(*whole));
        else if (std::holds_alternative<bool>(value))
            parameters.Add(key, AnalyticFormat::ToText(value));
        else
            parameters.Add(key, value);
    }
    return parameters;
}

EventPayload ToTexts(const EventPayload& payload) {
    EventPayload texts;
    for (const auto& [key, value] : payload.GetData()) texts.Add(key, AnalyticFormat::ToText(value));
    return texts;
}

}  // namespace

// ---- Firebase

void FirebaseAnalyticImplementor::Init() { _integrator->Init(); }

void FirebaseAnalyticImplementor::TrackEvent(const std::string& name, const EventPayload& payload) {
    _integrator->CallWhenReady(
        On([this, name = FirebaseAnalyticFormat::FormatEventName(name), parameters = ToFirebaseParameters(payload)] {
            _sdk->Call(Vendor::Firebase, "event", name, parameters);
        }));
}

void FirebaseAnalyticImplementor::TrackEvent(const std::string& name, float value) {
    TrackEvent(name, EventPayload{{"value", value}});
}

void FirebaseAnalyticImplementor::TrackUserProperties(const UserProperties& properties) {
    _integrator->CallWhenReady(On([this, properties] {
        for (const auto& [key, value] : properties.GetData())
            _sdk->Call(Vendor::Firebase, "property", FirebaseAnalyticFormat::FormatUserProperties(key),
                {{"value", AnalyticFormat::ToText(value)}});
    }));
}

void FirebaseAnalyticImplementor::SetPlayerId(const std::string& playerId) {
    _sdk->Call(Vendor::Firebase, "user", playerId, {});
}

// ---- Facebook

void FacebookAnalyticImplementor::Init() { _integrator->Init(); }

void FacebookAnalyticImplementor::Send(const std::string& name, const EventPayload& parameters) {
    _integrator->CallWhenReady(On([this, name = FacebookAnalyticFormat::FormatEventName(name), parameters] {
        _sdk->Call(Vendor::Facebook, "event", name, parameters);
    }));
}

void FacebookAnalyticImplementor::TrackEvent(const std::string& name, const EventPayload& payload) {
    Send(name, payload);
}
void FacebookAnalyticImplementor::TrackEvent(const std::string& name, float value) {
    Send(name, {{"valueToSum", value}});
}

// ---- Appsflyer

void AppsflyerAnalyticImplementor::Init() { _integrator->Init(); }

void AppsflyerAnalyticImplementor::Send(const char* call, const std::string& name, const EventPayload& values) {
    if (_integrator->IsOn()) _sdk->Call(Vendor::Appsflyer, call, name, values);
}

void AppsflyerAnalyticImplementor::TrackEvent(const std::string& name, const EventPayload& payload) {
    Send("event", name, ToTexts(payload));
}

void AppsflyerAnalyticImplementor::TrackEvent(const std::string& name, float value) {
    std::string text = AnalyticFormat::ToText(value);
    Send("event", name, {{text, text}});
}

void AppsflyerAnalyticImplementor::SendDefaultEvent(const DefaultParam& call) {
    EventPayload values;
    if (call.DefaultEventValue == VendorDefaultEvent::ValidateAndSendInAppPurchase) {
        constexpr const char* names[] = {"publicKey", "signature", "purchaseData", "price", "currency"};
        for (size_t i = 0; i < std::size(names) && i < call.StrValues.size(); ++i)
            values.Add(names[i], call.StrValues[i]);
    }
    for (const auto& [key, value] : call.StrDictValue) values.Add(key, value);
    if (call.DefaultEventValue == VendorDefaultEvent::AFPurchase) Send("event", "af_purchase", values);
    if (call.DefaultEventValue == VendorDefaultEvent::ValidateAndSendInAppPurchase)
        Send("validateAndSendInAppPurchase", "", values);
}

// ---- The engine's own

void EngineAnalyticImplementor::Init() {
    _sdk->Call(
        Vendor::Engine, "start", "", {{"analytics", true}, {"deviceStats", true}, {"performanceReporting", true}});
}
void EngineAnalyticImplementor::TrackEvent(const std::string& name, const EventPayload& payload) {
    _sdk->Call(Vendor::Engine, "event", name, payload);
}
void EngineAnalyticImplementor::TrackEvent(const std::string& name, float value) {
    _sdk->Call(Vendor::Engine, "event", name, {{"eventValue", value}});
}
void EngineAnalyticImplementor::TrackInAppPurchase(const InAppPurchaseItem& item) {
    _sdk->Call(Vendor::Engine, "transaction", item.Id, {{"amount", item.Price}, {"currency", item.Currency}});
}

// ---- All of them

std::unique_ptr<AnalyticImplementor> AnalyticVendors::GetVendorImplementor(Vendor vendor) {
    Container::Scope scope(_container);
    switch (vendor) {
        case Vendor::Appsflyer: return std::make_unique<AppsflyerAnalyticImplementor>();
        case Vendor::Kelv: return std::make_unique<KelvAnalyticImplementor>();
        case Vendor::Facebook: return std::make_unique<FacebookAnalyticImplementor>();
        case Vendor::Firebase: return std::make_unique<FirebaseAnalyticImplementor>();
        case Vendor::Engine: return std::make_unique<EngineAnalyticImplementor>();
        case Vendor::Adjust:
        case Vendor::GameAnalytic: break;
    }
    return std::make_unique<AnalyticImplementor>();
}

void InstallVendors(Container& container, const std::string& folder) {
    container.Bind<TrialVendorSdk, IVendorSdk>([folder] { return std::make_unique<TrialVendorSdk>(folder); })
        .IfNotBound();
    container.Bind<AnalyticSession>();
    container.Bind<AnalyticVendors, IAnalyticVendors>().InterfacesOnly();
}

}  // namespace QXT
