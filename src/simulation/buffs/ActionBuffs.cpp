#include "simulation/Arithmetic.h"
#include "simulation/buffs/Buffs.h"

namespace ZVK::Battle {

namespace {

// Its carrier can't act until all of them are gone.
struct Disable : BattleBuff {
    void OnBuffAdded() override { ++State().ActHandicaps[Target()]; }
    void OnBuffRemoved(Incidents&) override { --State().ActHandicaps[Target()]; }
};

// Who aims at a single enemy must take its carrier. Of two taunts on one hero, the first that goes ends both.
struct Taunt : BattleBuff {
    void OnBuffAdded() override { State().AddToPriority(Target()); }
    void OnBuffRemoved(Incidents&) override { State().RemoveFromPriority(Target()); }
};

// One more turn in each round, once its carrier has had its own.
struct ExtraTurn : BattleBuff {
    ExtraTurn() : BattleBuff({BuffHook::TurnEnd, BuffHook::RoundEnd}) {}

    void OnMoment(BuffHook moment, Incidents&) override {
        if (moment == BuffHook::RoundEnd) {
            IsDone = false;
        } else if (HeroSpeed* speed = State().GetHeroSpeed(Target()); !IsDone && speed && speed->CurrentSpeed == 0) {
            speed->ActivateExtraTurn();
            IsDone = true;
        }
    }

    bool IsDone = false;
};

struct Speed : BattleBuff {
    explicit Speed(bool isUp) : IsUp(isUp) {}

    void OnBuffAdded() override { Change(IsUp); }
    void OnBuffRemoved(Incidents&) override { Change(!IsUp); }
    void Change(bool isUp) {
        int points = Truncate(Power.Potency);
        if (HeroSpeed* speed = State().GetHeroSpeed(Target()))
            isUp ? speed->AddExtraSpeed(points) : speed->ReduceExtraSpeed(points);
    }

    bool IsUp;
};

}  // namespace

BuffClasses ActionBuffs() {
    return {
        Named("Stun", Disable()),
        Named("Freeze", Disable()),
        Named("Petrify", Disable()),
        Named("Taunt", Taunt()),
        Named("ExtraTurn", ExtraTurn()),
        Named("SpeedUp", Speed(true)),
        Named("SpeedDown", Speed(false)),
        Named("Initiative", Speed(true)),
    };
}

}  // namespace ZVK::Battle
