#pragma once

#include "integrations/analytics/AnalyticManager.h"

namespace Kelv {
class KelvSDK;
}

namespace QXT {

class KelvIntegrator;

// The game's own analytics service.
class KelvAnalyticImplementor : public AnalyticImplementor {
public:
    void Init() override;
    void Launch() override;
    void TrackEvent(const std::string& name, const EventPayload& payload) override;
    void TrackEvent(const std::string& name, float value) override;
    void SendDefaultEvent(const DefaultParam& call) override;
    void SetPlayerId(const std::string& playerId) override;

private:
    Inject<KelvIntegrator> _integrator;
    Inject<Kelv::KelvSDK> _sdk;
};

}  // namespace QXT
