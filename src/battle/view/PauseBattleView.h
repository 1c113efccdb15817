#pragma once

#include "foundation/BaseUiHandler.h"

namespace ZVK {

struct PauseBattleSignal : ISignal {
    explicit PauseBattleSignal(bool pause) : Pause(pause) {}
    bool Pause;
};

}  // namespace ZVK

namespace ZVK::Battle {

// The menu over a battle that is held.
class PauseBattleView : public BaseUiHandler {
    COMPONENT(PauseBattleView, BaseUiHandler)
public:
    void Show() override;
    void Hide() override;

private:
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK::Battle
