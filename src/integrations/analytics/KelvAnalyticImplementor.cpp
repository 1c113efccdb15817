#include "integrations/analytics/KelvAnalyticImplementor.h"

#include "integrations/analytics/AnalyticFormat.h"
#include "integrations/analytics/AnalyticRecords.h"
#include "integrations/kelv/KelvIntegrator.h"
#include "integrations/kelv/KelvSDK.h"

namespace QXT {

void KelvAnalyticImplementor::Init() { _integrator->Init(); }
void KelvAnalyticImplementor::Launch() { _integrator->Launch(); }

void KelvAnalyticImplementor::TrackEvent(const std::string& name, const EventPayload& payload) {
    _sdk->RecordEvent(FirebaseAnalyticFormat::FormatEventName(name), Kelv::EventBody(payload));
}

void KelvAnalyticImplementor::TrackEvent(const std::string& name, float value) {
    _sdk->RecordEvent(FirebaseAnalyticFormat::FormatEventName(name), {{"value", AnalyticFormat::ToText(value)}});
}

void KelvAnalyticImplementor::SetPlayerId(const std::string& playerId) { _sdk->SetPlayerId(playerId); }

void KelvAnalyticImplementor::SendDefaultEvent(const DefaultParam& call) {
    switch (call.DefaultEventValue) {
        case VendorDefaultEvent::ScreenViewed: return _sdk->ScreenViewed(call.StrValue);
        case VendorDefaultEvent::SetGameVersion: return _sdk->SetGameVersion(call.StrValue);
        case VendorDefaultEvent::SetPlayerLevel: return _sdk->SetPlayerLevel(call.IntValue);
        case VendorDefaultEvent::SetPlayerXp: return _sdk->SetPlayerXp(call.LongValue);
        case VendorDefaultEvent::SetServerSessionId: return _sdk->SetServerSessionId(call.StrValue);
        case VendorDefaultEvent::SetCustomHeaderParam:
            return _sdk->SetCustomHeaderParam(call.StrValue, call.ObjectValue);
        case VendorDefaultEvent::RecordError:
            if (call.StrValues.size() == 2) _sdk->RecordError(call.StrValues[0], call.StrValues[1]);
            return;
        case VendorDefaultEvent::AFPurchase:
        case VendorDefaultEvent::ValidateAndSendInAppPurchase: return;
    }
}

}  // namespace QXT
