#include "shell/front/FrontFlowController.h"

#include "engine/Scenes.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

void FrontFlowController::StartLoadScene() {
    if (_loadOp) return;
    _isAnimationCompleted = false;
    _loadOp = _scenes->Load("Main");
    _loadOp->MayActivate = false;
}

void FrontFlowController::Tick() {
    if (_loadOp && _isAnimationCompleted && _signalManager->IsInHistory<AllLoadDoneSignal>())
        _loadOp->MayActivate = true;
}

}  // namespace ZVK
