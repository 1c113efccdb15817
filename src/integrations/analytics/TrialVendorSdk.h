#pragma once

#include "integrations/analytics/VendorSdk.h"

#include <fstream>

namespace Engine {
class Settings;
}

namespace QXT {

// Stands in for the vendors' libraries, and sends nothing anywhere. Every call becomes a line:
//
//     Firebase event Economy_Earned earned_from=Campaign amount=5
//
// Only keys of the game's accounts there are left out. The lines go to "vendors.txt" in the client's folder, which
// begins anew with each start. Without a folder they are kept.
class TrialVendorSdk : public Service, public IVendorSdk {
public:
    explicit TrialVendorSdk(const std::string& folder = {});

    void Call(Vendor vendor, const std::string& call, const std::string& name, const EventPayload& values) override;
    std::string AttributionId() override;  // drawn once, and stored

    std::vector<std::string> Lines;

private:
    Inject<Settings> _settings;
    bool _isWriting;
    std::ofstream _file;
};

}  // namespace QXT
