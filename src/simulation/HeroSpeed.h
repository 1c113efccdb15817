#pragma once

#include <span>

namespace ZVK::Battle {

// A hero's place in the order of a round.
class HeroSpeed {
public:
    HeroSpeed() = default;
    HeroSpeed(int index, int defaultSpeed) : Index(index), DefaultSpeed(defaultSpeed) {}

    void ResetCurrentSpeed(double randomMultiplier);
    void DeleteCurrentSpeed() { CurrentSpeed = 0; }
    // By buffs. An addition also counts for a turn that is still to come, a reduction only from the next round on.
    void AddExtraSpeed(int speed) {
        _totalExtraSpeed += speed;
        if (CurrentSpeed != 0) CurrentSpeed += speed;
    }
    void ReduceExtraSpeed(int speed) { _totalExtraSpeed -= speed; }
    // One more turn in this round, for a hero that has had its own.
    void ActivateExtraTurn() {
        if (CurrentSpeed == 0) CurrentSpeed = 1;
        ++ExtraTurns;
    }

    int Index = 0;  // the slot
    int DefaultSpeed = 0;
    int CurrentSpeed = 0;  // 0 once the hero has had its turn in this round
    int ExtraTurns = 0;    // given in the whole battle

private:
    int _totalExtraSpeed = 0;
};

// Sorts the fastest to the front. How equals end up is part of the rules: three heroes are sorted by three swaps, which
// can carry one past its equal; any other number keeps equals in their order.
void SortBySpeed(std::span<HeroSpeed> order);

}  // namespace ZVK::Battle
