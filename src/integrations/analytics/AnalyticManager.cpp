#include "integrations/analytics/AnalyticManager.h"

#include "engine/Log.h"
#include "integrations/Framework.h"
#include "integrations/analytics/AnalyticConfig.h"
#include "integrations/analytics/AnalyticRecords.h"
#include "integrations/analytics/AnalyticSession.h"

namespace QXT {

void AnalyticManager::Init() {
    if (std::exchange(_isInitialized, true)) return;
    _config = LoadConfig<AnalyticConfig>(*_content, "Analytic");
    if (!_available) return;
    _isProduction = _app->ENVIRONMENT == Environment::Production;
    for (const auto& value : EnumInfoOf(Vendor()).Values) {
        auto vendor = static_cast<Vendor>(value.Number);
        const AnalyticGeneralConfig& wanted = _config->GetVendorConfig(vendor).GetConfig(_isProduction);
        std::shared_ptr<AnalyticImplementor> link;
        if (wanted.enableInitialize) link = _available->GetVendorImplementor(vendor);
        if (!link) continue;
        _vendors[vendor] = link;
        Tell(vendor, [](AnalyticImplementor& one) { one.Init(); });
        if (!wanted.enableSendEvent) _vendors.Remove(vendor);
    }
    if (_session) _providers.insert(_providers.begin(), _session->Begin(_config, _isProduction));
}

// ---- To one vendor, or to all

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

void AnalyticManager::Launch() {
    Init();
    for (const auto& [vendor, link] : _vendors)
        if (_config->GetVendorConfig(vendor).GetConfig(_isProduction).enableAutoLaunch)
            Tell(vendor, [](AnalyticImplementor& one) { one.Launch(); });
}

void AnalyticManager::TrackEvent(const std::string& name, EventPayload payload, std::optional<Vendor> vendor) {
    Init();
    for (const auto& provider : _providers)
        if (provider) provider->PopulatePayload(payload);
    Tell(vendor, [&](AnalyticImplementor& one) { one.TrackEvent(name, payload); });
}

void AnalyticManager::TrackValue(const std::string& name, float value, std::optional<Vendor> vendor) {
    Tell(vendor, [&](AnalyticImplementor& one) { one.TrackEvent(name, value); });
}

void AnalyticManager::TrackUserProperties(const UserProperties& properties, std::optional<Vendor> vendor) {
    Tell(vendor, [&](AnalyticImplementor& one) { one.TrackUserProperties(properties); });
}

void AnalyticManager::SetPlayerId(const std::string& playerId) {
    Tell({}, [&](AnalyticImplementor& one) { one.SetPlayerId(playerId); });
}

void AnalyticManager::TrackVirtualItem(const VirtualItem& item, std::optional<Vendor> vendor) {
    if (!IsDefaultEvent()) return;
    Tell(vendor, [&](AnalyticImplementor& one) {
        one.TrackEvent(one.VIRTUAL_ITEM_EVENT, item.GetPayload());
        one.TrackVirtualItem(item);
    });
}

void AnalyticManager::TrackInAppPurchase(const InAppPurchaseItem& item, std::optional<Vendor> vendor) {
    Tell(vendor, [&](AnalyticImplementor& one) {
        one.TrackEvent(one.IAP_EVENT, item.GetPayload());
        one.TrackInAppPurchase(item);
    });
}

void AnalyticManager::TrackCurrencyFlow(const CurrencyFlowItem& item, std::optional<Vendor> vendor) {
    Tell(vendor, [&](AnalyticImplementor& one) { one.TrackCurrencyFlow(item); });
}

void AnalyticManager::SendDefaultEvent(const DefaultParam& call) {
    Tell(call.VendorValue, [&](AnalyticImplementor& one) { one.SendDefaultEvent(call); });
}

bool AnalyticManager::IsDefaultEvent() {
    Init();
    return _config->activeEventFormat == AnalyticEventFormat::Default;
}

void AnalyticManager::AddEventPayloadProvider(Ref<IPayloadProvider> provider) {
    if (std::ranges::find(_providers, provider) == _providers.end()) _providers.push_back(std::move(provider));
}

}  // namespace QXT
