#pragma once

#include "integrations/AppConfig.h"
#include "integrations/analytics/AnalyticManager.h"

namespace QXT {

// For whom the events of the services themselves are made.
enum class AnalyticEventFormat { Default, BigQuery };
ENUM_NAMES(AnalyticEventFormat, Default, BigQuery)

struct AnalyticGeneralConfig {
    bool enableInitialize = true, enableAutoLaunch = true, enableSendEvent = true;
    RECORD(AnalyticGeneralConfig, enableInitialize, enableAutoLaunch, enableSendEvent)
};
struct BaseAnalyticConfig {
    AnalyticGeneralConfig sandbox, production;
    RECORD(BaseAnalyticConfig, sandbox, production)
    const AnalyticGeneralConfig& GetConfig(bool isProduction) const { return isProduction ? production : sandbox; }
};

// What each vendor is used for, from "Analytic/AnalyticConfig".
struct AnalyticConfig {
    bool sendSkarvelDefaultEvent = true;  // starts, sessions, and returning players
    AnalyticEventFormat activeEventFormat = AnalyticEventFormat::Default;
    BaseAnalyticConfig adjustAnalytic, appsflyerAnalytic, kelvAnalytic, facebookAnalytic, firebaseAnalytic,
        gameAnalytic, engineAnalytic;
    RECORD(AnalyticConfig, sendSkarvelDefaultEvent, activeEventFormat, adjustAnalytic, appsflyerAnalytic, kelvAnalytic,
        facebookAnalytic, firebaseAnalytic, gameAnalytic, engineAnalytic)

    bool SendsDefaultEvents(AnalyticEventFormat format) const {
        return sendSkarvelDefaultEvent && activeEventFormat == format;
    }
    const BaseAnalyticConfig& GetVendorConfig(Vendor vendor) const {
        switch (vendor) {
            case Vendor::Adjust: return adjustAnalytic;
            case Vendor::Appsflyer: return appsflyerAnalytic;
            case Vendor::Kelv: return kelvAnalytic;
            case Vendor::Facebook: return facebookAnalytic;
            case Vendor::Firebase: return firebaseAnalytic;
            case Vendor::GameAnalytic: return gameAnalytic;
            case Vendor::Engine: break;
        }
        return engineAnalytic;
    }
};

}  // namespace QXT
