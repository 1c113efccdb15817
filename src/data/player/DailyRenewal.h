#pragma once

#include "engine/DateTime.h"
#include "foundation/SignalManager.h"

namespace ZVK {

class GameClock;
class PlayerDataManager;
struct ITutorialState;

// With each day of the game the server renews quests, errands, deals and goods, and the player's record with them. A
// second later the record is loaded anew, and again as long as the answer is still yesterday's. So whoever shows what a
// new day changes asks for it at `PlayerDataReloadedSignal`, and needs no clock for that.
class DailyRenewal : public Service, public IInitializable, public ITickable {
public:
    void Initialize() override;
    void Tick() override;
    bool IsDue() const;  // the record is still yesterday's

private:
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<GameClock> _clock;
    Inject<ITutorialState, Maybe> _tutorial;
    std::optional<DateTime> _writtenAt;  // the record, by the server's clock
    double _asksAgainAt = 0;             // by the clock's seconds, at the earliest
    int _tries = 0;                      // in vain, with growing pauses between them
};

}  // namespace ZVK
