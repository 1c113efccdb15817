#include "battle/view/TestManualBattleAction.h"

#include "engine/Log.h"
#include "foundation/SignalManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(TestManualBattleAction, FIELDS(Step), EVENTS())

void TestManualBattleAction::OnCreate() {
    _input->TextTyped.Add(On([this](std::string_view text) {
        if (text != " " || _input->TypingInto) return;
        if (auto signal = Step.GetActivitySignal(On([] { Log::Info("DONE"); }))) _signalManager->Fire(signal);
    }));
}

}  // namespace ZVK::Battle
