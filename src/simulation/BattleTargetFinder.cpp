#include "simulation/BattleTargetFinder.h"

#include <bit>

namespace ZVK::Battle {

SlotSet FindLiving(std::span<const int, SlotCount> health) {
    SlotSet living = 0;
    for (int slot = 0; slot < SlotCount; ++slot) living |= static_cast<SlotSet>(health[slot] > 0) << slot;
    return living;
}

Slots ToSlots(SlotSet slots) {
    Slots list;
    for (; slots; slots &= slots - 1) list.Add(std::countr_zero(slots));
    return list;
}

int FindRandomTarget(SlotSet candidates, BattleRandom& random) {
    if (!candidates) return -1;
    for (int skipped = random.Next(std::popcount(candidates)); skipped > 0; --skipped) candidates &= candidates - 1;
    return std::countr_zero(candidates);
}

Slots SelectTarget(Skill::TargettingType targetting, SlotSet living, int heroIdx, BattleRandom& random) {
    bool isLeft = IsPlayerSide(heroIdx);
    SlotSet front = living & (isLeft ? LeftFront : RightFront), back = living & (isLeft ? LeftBack : RightBack);
    SlotSet enemyFront = living & (isLeft ? RightFront : LeftFront),
            enemyBack = living & (isLeft ? RightBack : LeftBack);
    auto one = [&](SlotSet candidates) {
        int slot = FindRandomTarget(candidates, random);
        return slot < 0 ? Slots() : Slots{slot};
    };

    using enum Skill::TargettingType;
    switch (targetting) {
        case SingleEnemy: return one(enemyFront ? enemyFront : enemyBack);
        case SingleBackEnemy: return one(enemyBack ? enemyBack : enemyFront);
        case AllFrontEnemy: return ToSlots(enemyFront ? enemyFront : enemyBack);
        case AllBackEnemy: return ToSlots(enemyBack ? enemyBack : enemyFront);
        case AllEnemy: return ToSlots(enemyFront | enemyBack);
        case Self: return {heroIdx};
        case SingleAlly: return one(front | back);
        case AllFrontAlly: return ToSlots(front ? front : back);
        case AllBackAlly: return ToSlots(back ? back : front);
        case SameRowAlly: return ToSlots(IsInFront(heroIdx) ? front : back);
        case AllAlly: return ToSlots(front | back);
        case All: return ToSlots(living);
        default: return {};
    }
}

}  // namespace ZVK::Battle
