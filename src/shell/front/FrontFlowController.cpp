#include "shell/front/FrontFlowController.h"

#include "data/player/DailyRenewal.h"
#include "data/player/PlayerProgress.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LoadingSignals.h"
#include "foundation/StartupSignals.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

void FrontFlowController::StartLoadScene(Callback<> stayed) {
    if (_loadOp) return;
    if (_playerProgress->Place() < CampaignPlaces::FirstMenu) {
        Callback<> stay = On([this, stayed] {
            _signalManager->Fire(GlobalFadeInSignal());
            stayed();
        });
        return _signalManager->Fire(GlobalFadeOutSignal(On([this, stay] { _campaignPlayer->PlaySegment(stay); })));
    }
    _completedAt.reset();
    _darkFrom.reset();
    _loadOp = _scenes->Load("Main");
    _loadOp->MayActivate = false;
}

void FrontFlowController::CompleteAnimation() {
    _completedAt = _clock->Seconds();
    if (_loadOp) _signalManager->Fire(StartLoadingSignal());
}

void FrontFlowController::Tick() {
    constexpr double curtain = 0.3;  // until it is closed
    constexpr double patience = 5;   // a server that is silent then doesn't keep him out
    if (!_loadOp || _loadOp->MayActivate) return;
    if (!_darkFrom) {
        if (!_signalManager->IsInHistory<AllLoadDoneSignal>()) return;
        if (_dailyRenewal->IsDue() && (!_completedAt || _clock->Seconds() < *_completedAt + patience)) return;
        // The menu's pictures come in its first frames. Whoever has to wait first is told so before the curtain.
        _signalManager->Fire(GlobalBlackOutSignal(false));
        _darkFrom = _clock->Seconds() + curtain;
    }
    if (!_completedAt || _clock->Seconds() < *_darkFrom) return;
    _loadOp->MayActivate = true;
    _signalManager->Fire(EndLoadingSignal());
}

}  // namespace ZVK
