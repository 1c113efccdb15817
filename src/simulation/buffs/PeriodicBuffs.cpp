#include "simulation/buffs/Buffs.h"

namespace ZVK::Battle {

namespace {

// Hurts its carrier whenever its moment comes, with the stats that both sides have then. The hit is never blocked, and
// yet draws for it.
struct DamageOverTime : BattleBuff {
    explicit DamageOverTime(BuffHook moment) : BattleBuff({moment}) {}

    void OnMoment(BuffHook, Incidents& records) override {
        CalculatorResult hit = CalculateDamage(Stat(Owner()), Stat(Target()), Power, State().Random, BuffHit);
        BattleIncident& incident = Event().NewIncident(Owner(), {Target()});
        Event().DealDamage(incident, BuffId(), {&hit, 1}, false);
        records.Add(incident);
    }
};

struct Regeneration : BattleBuff {
    Regeneration() : BattleBuff({BuffHook::RoundStart}) {}

    void OnMoment(BuffHook, Incidents& records) override {
        Numbers heal;
        heal.Add(CalculateHeal(Stat(Owner()), Power));
        BattleIncident& incident = Event().NewIncident(Owner(), {Target()});
        Event().HealDamage(incident, BuffId(), heal);
        records.Add(incident);
    }
};

// Kills its carrier when it goes, whatever the cause: also when it is cleared, when the carrier dies of something else,
// and when the battle ends.
struct Doom : BattleBuff {
    void OnBuffRemoved(Incidents& records) override {
        BattleIncident& incident = Event().NewIncident(Owner(), {Target()});
        Event().Kill(incident, BuffId(), {true});
        records.Add(incident);
    }
};

}  // namespace

BuffClasses PeriodicBuffs() {
    return {
        Named("Bleed", DamageOverTime(BuffHook::SelfAction)),
        Named("Burn", DamageOverTime(BuffHook::TurnStart)),
        Named("Venom", DamageOverTime(BuffHook::RoundEnd)),
        Named("Regeneration", Regeneration()),
        Named("Doom", Doom()),
    };
}

}  // namespace ZVK::Battle
