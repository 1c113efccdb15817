#include "integrations/analytics/FunnelDataManager.h"

#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "records/Player.h"

namespace ZVK {

namespace {
struct FunnelAppLaunchSignal : FunnelSignal {
    FunnelAppLaunchSignal() : FunnelSignal("app_launched") {}
};
}  // namespace

void FunnelDataManager::Initialize() {
    _signalManager->Subscribe<FunnelSignal>(this, &FunnelDataManager::SaveFunnelData);
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this](const PlayerDataLoadedSignal& loaded) {
        if (loaded.Player) _playerId = loaded.Player->PlayerId;
        SaveFunnelData(FunnelAppLaunchSignal());
    });
}

std::string FunnelDataManager::FunnelSaveId() const {
    return _playerId.empty() ? "" : "funnel_" + _playerId.substr(0, 12) + "_appsflyer";
}

void FunnelDataManager::SaveFunnelData(const FunnelSignal& step) {
    if (!_localSettings->SaveIntoList(FunnelSaveId(), step.PayloadID)) return;
    _settings->Flush();  // it is told once, even if the game dies right after
    _signalManager->Fire(TrackAppsFlyerAnalyticSignal(step.PayloadID, step.Payload));
}

}  // namespace ZVK
