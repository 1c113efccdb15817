#include "integrations/analytics/FunnelDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "foundation/LocalSettingsUtility.h"

namespace ZVK {

void FunnelDataManager::Initialize() {
    _signalManager->Subscribe<FunnelSignal>(this, &FunnelDataManager::SaveFunnelData);
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { SaveFunnelData(FunnelSignal("app_launched")); });
}

std::string FunnelDataManager::FunnelSaveId() const {
    if (!_player->IsPlayerDataAvailable() || _player->PlayerId().empty()) return {};
    return "funnel_" + _player->PlayerId().substr(0, 12) + "_appsflyer";
}

void FunnelDataManager::SaveFunnelData(const FunnelSignal& step) {
    if (_localSettings->SaveIntoList(FunnelSaveId(), step.PayloadID))
        _signalManager->Fire(TrackAppsFlyerAnalyticSignal(step.PayloadID, step.Payload));
}

}  // namespace ZVK
