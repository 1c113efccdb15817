#include "shell/front/AllLoadController.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "foundation/Checklist.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StartupSignals.h"
#include "heroes/AltarDataManager.h"
#include "heroes/LevelUpDataManager.h"
#include "items/BlacksmithDataManager.h"

namespace ZVK {

void AllLoadController::Initialize() {
    _signalManager->CreateChecklist()
        .Add<LvlCostLoadedSignal>(Retroactive)
        .Add<SacrificeLoadedSignal>(Retroactive)
        .Add<FusionLoadedSignal>(Retroactive)
        .Add<BlacksmithLoadedSignal>(Retroactive)
        .Add<ErrandLevelCostLoadedSignal>(Retroactive)
        .Add<ErrandAvailabilityLoadedSignal>(Retroactive)
        .Add<DailyLoginLoadedSignal>(Retroactive)
        .Add<PlayerMudraLoadedSignal>(Retroactive)
        .SetHandler(this, [this] { _signalManager->Fire(AllLoadDoneSignal()); });
}

}  // namespace ZVK
