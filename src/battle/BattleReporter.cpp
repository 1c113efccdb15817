/*
 * Encodes the full setup of the current battle and sends it with the simulation's version and the
 * player's id.
 */
#include "battle/BattleReporter.h"

#include "battle/BattleCode.h"
#include "battle/IBattleManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/SystemRequests.h"
#include "simulation/BattleGenerator.h"

namespace ZVK::Battle {

void BattleReporter::Report() {
    // A battle must have been opened before, since its setup is dereferenced here.
    ReportBattleCodeMessage message{BattleCodeGenerator::EncodeFull(*_battleDataManager->CurrentBattleInfo()),
        BattleGenerator::Version, _playerDataManager->PlayerId()};
    _requestManager->ReportBattleCode(message, On([](auto) {}));
}

}  // namespace ZVK::Battle
