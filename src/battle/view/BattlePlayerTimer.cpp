#include "battle/view/BattlePlayerTimer.h"

#include "engine/Time.h"
#include "foundation/GameState.h"

namespace ZVK::Battle {

void BattlePlayerTimer::StartCounting(Callback<> onTimeSurpassed) {
    _onTimeSurpassed = std::move(onTimeSurpassed);
    _elapsed = 0;
}

void BattlePlayerTimer::LateTick() {
    if (!_onTimeSurpassed || (_tutorialManager && _tutorialManager->IsTutorialInProgress())) return;
    _elapsed += _time->Delta;
    if (_elapsed > TimeToWait) _onTimeSurpassed.RunOnce();
}

}  // namespace ZVK::Battle
