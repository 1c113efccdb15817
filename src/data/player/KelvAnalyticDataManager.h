#pragma once

#include "foundation/SignalManager.h"

namespace Kelv {
class KelvSDK;
}
namespace QXT {
struct IVendorSdk;
}

namespace ZVK {

struct ILoginState;
class PlayerDataManager;
class PlayerLevelUpManager;
struct VersionSettings;

// Tells the client of the game's own analytics service who plays, and how far he is. The events themselves go there by
// way of `AnalyticDataManager`.
class KelvAnalyticDataManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void Launch();
    void SetKelvPlayerExp();

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerLevelUpManager> _levelUps;
    Inject<ILoginState> _login;
    Inject<const VersionSettings> _version;
    Inject<Kelv::KelvSDK> _kelv;
    Inject<QXT::IVendorSdk, Maybe> _vendors;
};

}  // namespace ZVK
