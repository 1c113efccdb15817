#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

class AnalyticDataManager;
class PlayerDataManager;
struct BattleFinishedSignal;
struct BattleStartedSignal;

// Reports the battles on the screen, always with the place in the campaign that the player has reached.
class BattleAnalyticEventHandler : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void OnStarted(const BattleStartedSignal& battle);
    void OnFinished(const BattleFinishedSignal& battle);

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<AnalyticDataManager> _analytics;
};

}  // namespace ZVK
