#pragma once

#include <vector>

namespace ZVK::Battle {

// For each round the slots that cast their active skill in it, in the order of the casts, of either side. With the seed
// it is all that the server needs to fight a battle again.
using SkillInputs = std::vector<std::vector<int>>;

// Decides whether a hero that could cast its active skill does so.
struct IBattleInput {
    virtual ~IBattleInput() = default;
    // Rounds count from 0. Asked on every turn on which the hero is able to cast; on a no it attacks and keeps its
    // energy.
    virtual bool IsSkillAvailable(int heroIdx, int round) = 0;
    // The hero is about to cast.
    virtual void ResetInput(int heroIdx) = 0;
};

// Told of every cast.
struct IBattleInputRecorder {
    virtual ~IBattleInputRecorder() = default;
    virtual void RecordSkillActive(int round, int heroIdx) = 0;
    virtual SkillInputs GetRecordedInputs(int totalRound) const = 0;
};

// Every hero casts as soon as it can.
struct BattleInputAuto : IBattleInput {
    bool IsSkillAvailable(int, int) override { return true; }
    void ResetInput(int) override {}
};

// Heroes cast as recorded: each when it stands next in its round's list.
class BattleInputReplay : public IBattleInput {
public:
    explicit BattleInputReplay(SkillInputs inputs) : _inputs(std::move(inputs)) {}

    bool IsSkillAvailable(int heroIdx, int round) override {
        if (round != _round) _done = 0;
        _round = round;
        size_t at = static_cast<size_t>(round);
        return at < _inputs.size() && _done < _inputs[at].size() && _inputs[at][_done] == heroIdx;
    }
    void ResetInput(int) override { ++_done; }

private:
    SkillInputs _inputs;
    int _round = 0;
    size_t _done = 0;  // casts of this round
};

}  // namespace ZVK::Battle
