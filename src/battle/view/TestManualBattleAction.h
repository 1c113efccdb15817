#pragma once

#include "battle/view/ManualBattleActionData.h"
#include "engine/Input.h"

namespace ZVK {
class SignalManager;
}

namespace ZVK::Battle {

// For whoever writes lessons: put into the battle's scene, it carries out its one step at each press of the space bar.
class TestManualBattleAction : public Component {
    COMPONENT(TestManualBattleAction, Component)
public:
    ManualBattleActionData Step;

protected:
    void OnCreate() override;

private:
    Inject<Input> _input;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK::Battle
