#include "shell/front/FrontFlowController.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Scenes.h"
#include "foundation/StartupSignals.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

void FrontFlowController::StartLoadScene(Callback<> stayed) {
    if (_loadOp) return;
    const std::string& segment = _player->Player().Campaign.CurrentSegment;
    if (_playerProgress->CurrentCampaignChapterInt() == 0 && (segment == "1" || segment == "2"))
        return _campaignPlayer->PlaySegment(std::move(stayed));
    _isAnimationCompleted = false;
    _loadOp = _scenes->Load("Main");
    _loadOp->MayActivate = false;
}

void FrontFlowController::Tick() {
    if (_loadOp && _isAnimationCompleted && _signalManager->IsInHistory<AllLoadDoneSignal>())
        _loadOp->MayActivate = true;
}

}  // namespace ZVK
