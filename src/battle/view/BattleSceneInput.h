#pragma once

#include "engine/Container.h"
#include "engine/Event.h"
#include "simulation/BattleInput.h"
#include "simulation/Slots.h"

#include <array>
#include <map>

namespace ZVK::Battle {

// The player's say in a battle: which heroes may cast their skill as soon as they can. The battle asks before every
// cast and tells of each, on both sides; with the seed these records are what the server fights the battle again from.
// The opponents may always cast, and so may the player's heroes in auto mode.
class BattleSceneInput : public Engine::Service, public IBattleInput, public IBattleInputRecorder {
public:
    // The player tapped the skill. It holds until the hero has cast.
    void SetCasting(int heroIdx) { _castingList[static_cast<size_t>(heroIdx)] = true; }
    void SetAuto(bool autoCast);
    bool IsAutoMode() const { return _isAutoMode; }
    Engine::Event<bool> OnAutoUpdated;

    bool IsSkillAvailable(int heroIdx, int round) override;
    void ResetInput(int heroIdx) override;
    void RecordSkillActive(int round, int heroIdx) override { _records[round].push_back(heroIdx); }
    SkillInputs GetRecordedInputs(int totalRound) const override;

private:
    bool _isAutoMode = true;
    std::array<bool, SlotCount> _castingList{false, false, false, false, false, false,  // the player's
        true, true, true, true, true, true};
    std::map<int, std::vector<int>> _records;  // by round
};

}  // namespace ZVK::Battle
