#pragma once

#include "engine/DateTime.h"
#include "foundation/SignalManager.h"

namespace ZVK {

class GameClock;
class HeroRentalDataManager;
struct ResponseReceivedSignal;

namespace Battle {
struct IBattleManager;
}  // namespace Battle

// Brings borrowed heroes into battles. It loads what friends lend each other after the friends themselves, and offers
// the battles those borrowed heroes that can still fight.
class HeroRentalController : public Service, public IInitializable, public ITickable {
public:
    void Initialize() override;
    void Tick() override;

private:
    void UpdateBorrowedAsTempRoster();
    void OnBattleResult(const ResponseReceivedSignal& received);

    std::optional<DateTime> _firstEnd;  // of the loans that are offered
    Inject<GameClock> _clock;
    Inject<HeroRentalDataManager> _dataManager;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
