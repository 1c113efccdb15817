#include "battle/view/BattleSceneInput.h"

namespace ZVK::Battle {

void BattleSceneInput::SetAuto(bool autoCast) {
    _isAutoMode = autoCast;
    OnAutoUpdated(autoCast);
}

bool BattleSceneInput::IsSkillAvailable(int heroIdx, int) {
    return _isAutoMode || _castingList[static_cast<size_t>(heroIdx)];
}

void BattleSceneInput::ResetInput(int heroIdx) {
    if (SideOf(heroIdx) < 0) _castingList[static_cast<size_t>(heroIdx)] = false;
}

SkillInputs BattleSceneInput::GetRecordedInputs(int totalRound) const {
    SkillInputs inputs(static_cast<size_t>(totalRound));
    for (const auto& [round, slots] : _records)
        if (round < totalRound) inputs[static_cast<size_t>(round)] = slots;
    return inputs;
}

}  // namespace ZVK::Battle
