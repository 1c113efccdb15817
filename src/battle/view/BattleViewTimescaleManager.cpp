#include "battle/view/BattleViewTimescaleManager.h"

#include "battle/view/BattleViewTypes.h"
#include "engine/Settings.h"
#include "engine/Time.h"

namespace ZVK::Battle {

void BattleViewTimescaleManager::SetBattleSpeed(BattleSpeed newBattleSpeed, bool saveState) {
    if (newBattleSpeed == _currentBattleSpeed) return;
    _currentBattleSpeed = newBattleSpeed;
    if (saveState) SaveTimeScaleState(newBattleSpeed);
    OnBattleSpeedChanged(newBattleSpeed);
    switch (newBattleSpeed) {
        case BattleSpeed::Pause: return Pause();
        case BattleSpeed::Normal: return Normal();
        case BattleSpeed::Double: return Double();
        case BattleSpeed::Quadruple: return Quadruple();
    }
}

void BattleViewTimescaleManager::CycleBattleSpeed(bool includePause, bool saveState) {
    auto next = static_cast<BattleSpeed>((static_cast<int>(_currentBattleSpeed) + 1) % 4);
    SetBattleSpeed(next == BattleSpeed::Pause && !includePause ? BattleSpeed::Normal : next, saveState);
}

int BattleViewTimescaleManager::GetSavedTimeScaleState() const {
    return _settings->GetInt(BATTLE_SPEED_KEY, static_cast<int>(BattleSpeed::Normal));
}

void BattleViewTimescaleManager::SaveTimeScaleState(BattleSpeed speed) {
    if (speed != BattleSpeed::Pause) _settings->SetInt(BATTLE_SPEED_KEY, static_cast<int>(speed));
}

void BattleViewTimescaleManager::SetTimeScale(float scale) { _time->Scale = scale; }

}  // namespace ZVK::Battle
