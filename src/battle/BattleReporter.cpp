#include "battle/BattleReporter.h"

#include "battle/BattleCode.h"
#include "battle/BattleGenerator.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/SystemRequests.h"

namespace ZVK::Battle {

void BattleReporter::Report(const FrontBattleInfo& battleInfo) {
    ReportBattleCodeMessage message{BattleCodeGenerator::EncodeFull(battleInfo), BattleGenerator::Version,
                                    _playerDataManager->PlayerId()};
    _requestManager->ReportBattleCode(message, {this, [](auto) {}});
}

}  // namespace ZVK::Battle
