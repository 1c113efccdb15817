#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Display;
class Time;
}  // namespace Engine

namespace ZVK {

class PlayerDataManager;
class PlayerMemory;

// How many frames a second are drawn: few in menus, more in battles. Power saving halves the resolution too.
class FpsController : public Service, public IInitializable, public ITickable {
public:
    static constexpr int GlobalFPS = 30, UnlockedFPS = 45, PowerSavingFPS = 30;

    void Initialize() override;
    void Tick() override;

    void Lock() { SetUnlocked(false); }
    void Unlock() { SetUnlocked(true); }
    bool Unlocked() const { return _unlocked; }

private:
    void SetUnlocked(bool isUnlocked);
    void UpdateFPS();
    void SendFPSDrop();

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerMemory> _playerMemory;
    Inject<Display> _display;
    Inject<Time> _time;
    bool _unlocked = false;
    int _anrSentCounter = 5;  // how many slow seconds are still reported
    int _frames = 0;
    double _countedSince = 0;
};

}  // namespace ZVK
