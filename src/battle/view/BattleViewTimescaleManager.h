#pragma once

#include "engine/Container.h"
#include "engine/Event.h"

namespace Engine {
class Settings;
class Time;
}  // namespace Engine

namespace ZVK::Battle {

using namespace Engine;

enum class BattleSpeed;

// How fast the battle runs: the scale of game time, and the player's choice in the settings.
class BattleViewTimescaleManager : public Service {
public:
    static constexpr const char* BATTLE_SPEED_KEY = "BATTLE_SPEED";

    BattleSpeed CurrentBattleSpeed() const { return _currentBattleSpeed; }
    // With `saveState` it is remembered for the next battle, except for a pause.
    void SetBattleSpeed(BattleSpeed newBattleSpeed, bool saveState);
    // To the next faster one, and from the fastest back to the first.
    void CycleBattleSpeed(bool includePause, bool saveState);

    Event<BattleSpeed> OnBattleSpeedChanged;

    // As stored, which may be no speed at all.
    int GetSavedTimeScaleState() const;
    void SaveTimeScaleState(BattleSpeed speed);

    // The scale of time alone: the battle's speed stays what it is.
    void Pause() { SetTimeScale(0); }
    void Normal() { SetTimeScale(1); }
    void Double() { SetTimeScale(2); }
    void Quadruple() { SetTimeScale(4); }

private:
    void SetTimeScale(float scale);

    Inject<Settings> _settings;
    Inject<Time> _time;
    BattleSpeed _currentBattleSpeed{1};
};

}  // namespace ZVK::Battle
