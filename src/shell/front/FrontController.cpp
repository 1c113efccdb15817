#include "shell/front/FrontController.h"

#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "foundation/Checklist.h"
#include "foundation/StartupSignals.h"
#include "shell/front/SystemMonitor.h"

namespace ZVK {

void FrontController::Initialize() {
    _signalManager->CreateChecklist()
        .Add<SystemCheckedSignal>(Retroactive)
        .Add<LoginDoneSignal>(Retroactive)
        .SetHandler(this, [this] { _signalManager->Fire(GameValidationDoneSignal()); });
    _signalManager->CreateChecklist()
        .Add<HeroDataLoadedSignal>(Retroactive)
        .Add<CampaignDataLoadedSignal>(Retroactive)
        .Add<ItemDataLoadedSignal>(Retroactive)
        .Add<MudraDataLoadedSignal>(Retroactive)
        .Add<InitialAssetBundleLoadedSignal>(Retroactive)
        .SetHandler(this, [this] { _signalManager->Fire(InitialLoadDoneSignal()); });
    if (!_signalManager->IsInHistory<SystemCheckedSignal>()) _systemMonitor->ConnectGameserver();
}

}  // namespace ZVK
