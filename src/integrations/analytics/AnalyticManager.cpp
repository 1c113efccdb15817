#include "integrations/analytics/AnalyticManager.h"

#include "engine/Log.h"
#include "integrations/AppConfig.h"
#include "integrations/Framework.h"

namespace QXT {

void AnalyticManager::Init() {
    if (std::exchange(_isInitialized, true) || !_available) return;
    auto config = LoadConfig<AnalyticConfig>(*_content, "Analytic");
    bool isProduction = AppConfig::Load(*_content).ENVIRONMENT == Environment::Production;
    for (const auto& value : EnumInfoOf(Vendor()).Values) {
        auto vendor = static_cast<Vendor>(value.Number);
        VendorAnalyticConfig both = config->vendors.ValueOr(vendor, {});
        const AnalyticGeneralConfig& wanted = isProduction ? both.production : both.sandbox;
        std::shared_ptr<AnalyticImplementor> link;
        if (wanted.enableInitialize) link = _available->GetVendorImplementor(vendor);
        if (!link) continue;
        _vendors[vendor] = link;
        Tell(vendor, [](AnalyticImplementor& one) { one.Init(); });
        if (!wanted.enableSendEvent) _vendors.Remove(vendor);
    }
}

template <class F>
void AnalyticManager::Tell(std::optional<Vendor> vendor, F call) {
    Init();
    for (const auto& [name, link] : _vendors) {
        if (vendor && name != *vendor) continue;
        try {
            call(*link);
        } catch (const std::exception& problem) {
            Log::Error("The analytics of {} failed: {}", NameOf(name), problem.what());
        }
    }
}

void AnalyticManager::TrackEvent(const std::string& name, EventPayload payload, std::optional<Vendor> vendor) {
    for (const auto& provider : _providers) provider(payload);
    Tell(vendor, [&](AnalyticImplementor& one) { one.TrackEvent(name, payload); });
}

void AnalyticManager::TrackUserProperties(const EventPayload& properties) {
    Tell({}, [&](AnalyticImplementor& one) { one.TrackUserProperties(properties); });
}

void AnalyticManager::SetPlayerId(const std::string& playerId) {
    Tell({}, [&](AnalyticImplementor& one) { one.SetPlayerId(playerId); });
}

}  // namespace QXT
