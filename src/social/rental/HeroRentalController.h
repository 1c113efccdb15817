#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

class HeroRentalDataManager;
struct ResponseReceivedSignal;

namespace Battle {
struct IBattleManager;
}  // namespace Battle

// Brings borrowed heroes into battles. It loads what friends lend each other after the friends themselves, and offers
// the battles those borrowed heroes that can still fight.
class HeroRentalController : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void UpdateBorrowedAsTempRoster();
    void OnBattleResult(const ResponseReceivedSignal& received);

    Inject<HeroRentalDataManager> _dataManager;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
