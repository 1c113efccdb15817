#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Passive skills that heal, charge or cost their owner when it attacks.
namespace ZVK::Battle {

namespace {

// Heals the owner once with the first wave's power; the record tells it for each of those it hit. Not counted.
struct HealOnAttack : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        Wave wave(*this, 0, React(attack, {Owner()}));
        Numbers amounts;
        for (int i = 0; i < attack.Receivers.size(); ++i) amounts.Add(CalculateHeal(Stat(Owner()), wave.Power));
        wave.HealDamage(amounts);
    }
};

// Only while fire blesses the owner. The chance is drawn in any case.
struct FlameSeer : HealOnAttack {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::FireBlessing); }
};

// Gives the owner as much energy as the first wave has potency, if the first of those it hit carries a buff. The chance
// is drawn in any case. Not counted.
struct GiantChallenger : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill() || State().CountBuff(attack.Receivers[0]) < 1) return;
        TriggerPassive(attack);
        Event().AddEnergy(React(attack, {Owner()}), SkillId(), Truncate(WaveData(0).Potency));
    }
};

// Takes energy from those it hit, and gives the owner as much, however little they had. Not counted.
struct VitalDrain : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        int energy = Truncate(WaveData(0).Potency);
        Event().ReduceEnergy(React(attack, attack.Receivers), SkillId(), energy);
        Event().AddEnergy(React(attack, {Owner()}), SkillId(), energy);
    }
};

// Each wave costs the owner as much energy as the first has potency, and puts its buffs on the owner. They are drawn
// for each of those it hit, and the first draw counts. Without the energy no chance is drawn.
struct Haughty : On<Hook::AttackConfirm> {
    int EnergyCost() const { return Truncate(WaveData(0).Potency); }

    bool ValidateSkill() override { return Energy(Owner()) >= EnergyCost() && SkillBehaviour::ValidateSkill(); }
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        BattleIncident& own = React(wave.Incident, {Owner()});
        Event().ReduceEnergy(own, SkillId(), EnergyCost());
        for (size_t i = 0; i < wave.Data.BuffInfos.size(); ++i)
            Event().PutBuff(own, wave.Data.BuffInfos[i], wave.BuffValues(i));
    }
};

// Costs the owner half its health. The owner's other skills take that for a hit.
struct Sacrifice : On<Hook::DealDamage> {
    Sacrifice() { MaxTriggerPerTurn = 1; }

    void OnDealDamage(BattleIncident& hit, Numbers&) override {
        if (!ValidateSkill()) return;
        StartSkill();
        TriggerPassive(hit);
        CalculatorResult half{.Damage = RoundHalfToEven(static_cast<float>(Health(Owner())) * 0.5f)};
        Event().DealDamage(React(hit, {Owner()}), SkillId(), {&half, 1}, true);
    }
};

}  // namespace

SkillClasses AttackForOwner() {
    return {
        Named("GenericHealOnAttack", HealOnAttack()),
        Named("FlameSeer", FlameSeer()),
        Named("GiantChallenger", GiantChallenger()),
        Named("VitalDrain", VitalDrain()),
        Named("Haughty", Haughty()),
        Named("Sacrifice", Sacrifice()),
    };
}

}  // namespace ZVK::Battle
