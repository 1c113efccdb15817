#pragma once

#include "integrations/Framework.h"
#include "integrations/kelv/EventBody.h"
#include "integrations/kelv/KelvConfig.h"

#include <optional>

namespace Kelv {
class KelvSDK;
}
namespace ZVK {
struct ServerUrlPreset;
struct VersionSettings;
}  // namespace ZVK

namespace QXT {

class DebugManager;

// Starts the client of the game's analytics service: `Init`, and `Launch` once the player is known. Without a
// configuration it stays off.
class KelvIntegrator : public BaseIntegrator {
public:
    // Without a body, with the parameters of the configuration.
    void Launch(const std::optional<Kelv::EventBody>& launchBody = {});

protected:
    void InitSDK() override;

private:
    void InitDebug();

    Inject<Content> _content;
    Inject<const AppConfig> _app;
    Inject<Kelv::KelvSDK> _sdk;
    Inject<const ZVK::ServerUrlPreset> _urls;
    Inject<const ZVK::VersionSettings> _version;
    Inject<DebugManager> _debug;
    KelvAppConfig _config;
};

// What can't be read, or comes twice, is left out.
Kelv::EventBody ConvertToDictionary(const std::vector<KelvKeyValue>& parameters);

}  // namespace QXT
