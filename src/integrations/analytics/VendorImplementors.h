#pragma once

#include "integrations/analytics/VendorSdk.h"

namespace QXT {

class AppsflyerIntegrator;
class FacebookIntegrator;
class FirebaseIntegrator;

// The links to the vendors' libraries. `Adjust` and `GameAnalytic` are told nothing: the base does that.

class FirebaseAnalyticImplementor : public AnalyticImplementor {
public:
    void Init() override;
    void TrackEvent(const std::string& name, const EventPayload& payload) override;
    void TrackEvent(const std::string& name, float value) override;
    void TrackUserProperties(const UserProperties& properties) override;
    void SetPlayerId(const std::string& playerId) override;

private:
    Inject<FirebaseIntegrator> _integrator;
    Inject<IVendorSdk> _sdk;
};

class FacebookAnalyticImplementor : public AnalyticImplementor {
public:
    void Init() override;
    void TrackEvent(const std::string& name, const EventPayload& payload) override;
    void TrackEvent(const std::string& name, float value) override;

private:
    void Send(const std::string& name, const EventPayload& parameters);
    Inject<FacebookIntegrator> _integrator;
    Inject<IVendorSdk> _sdk;
};

// Takes texts only, under the names that the game gives.
class AppsflyerAnalyticImplementor : public AnalyticImplementor {
public:
    void Init() override;
    void TrackEvent(const std::string& name, const EventPayload& payload) override;
    void TrackEvent(const std::string& name, float value) override;
    void SendDefaultEvent(const DefaultParam& call) override;

private:
    void Send(const char* call, const std::string& name, const EventPayload& values);
    Inject<AppsflyerIntegrator> _integrator;
    Inject<IVendorSdk> _sdk;
};

// The analytics service that belongs to the engine.
class EngineAnalyticImplementor : public AnalyticImplementor {
public:
    void Init() override;
    void TrackEvent(const std::string& name, const EventPayload& payload) override;
    void TrackEvent(const std::string& name, float value) override;
    void TrackInAppPurchase(const InAppPurchaseItem& item) override;

private:
    Inject<IVendorSdk> _sdk;
};

class AnalyticVendors : public Service, public IAnalyticVendors {
public:
    std::unique_ptr<AnalyticImplementor> GetVendorImplementor(Vendor vendor) override;

private:
    Container* _container = Container::Current();
};

// For clients that send events: the vendors, and what stands in for their libraries.
void InstallVendors(Container& container, const std::string& folder = {});

}  // namespace QXT
