#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Passive skills that answer a basic attack on their owner, or a hit that it blocked.
namespace ZVK::Battle {

namespace {

// Strikes back at the attacker with the first wave's power, even as the owner falls. Not counted.
struct CounterAttack : On<Hook::Attacked> {
    void OnAttacked(Incidents& records, int attacker) override {
        if (!ValidateSkill()) return;
        Wave wave(*this, 0, NewIncident({attacker}));
        wave.TriggerPassive();
        wave.DamageRolls();
        wave.DamageApplication();
        records.Add(wave.Incident);
    }
};

// Heals the attacker, not the owner, with the first wave's power. Not counted.
struct CounterHeal : On<Hook::Attacked> {
    void OnAttacked(Incidents& records, int attacker) override {
        if (!ValidateSkill()) return;
        BattleIncident& incident = NewIncident({attacker});
        TriggerPassive(incident);
        BattleIncident& healing = Event().NewIncident(attacker, {attacker});
        incident.Reactions.Add(healing);
        Wave(*this, 0, healing).HealPass();
        records.Add(incident);
    }
};

// Puts the first wave's buffs on the attacker. Not counted.
struct ThrowBack : On<Hook::Attacked> {
    void OnAttacked(Incidents& records, int attacker) override {
        if (!ValidateSkill()) return;
        Wave wave(*this, 0, NewIncident({attacker}));
        wave.BuffRoll();
        Drain(wave);
        if (!wave.Rolled) return;
        wave.TriggerPassive();
        wave.BuffPlacement();
        records.Add(wave.Incident);
    }
    virtual void Drain(Wave&) {}
};

// Only while the owner taunts. The chance is drawn in any case.
struct ChillingAura : ThrowBack {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Taunt); }
};

// Only while the owner is reinforced; otherwise no chance is drawn.
struct CoverStrike : ThrowBack {
    bool ValidateSkill() override { return Carries(Owner(), Buff::Reinforced) && SkillBehaviour::ValidateSkill(); }
};

// Takes as much energy as the wave has astral. Without buffs that stays out of the record.
struct DeepscaleArmor : ThrowBack {
    void Drain(Wave& wave) override { wave.ReduceEnergy(Truncate(wave.Data.Astral)); }
};

// Strengthens the owner with the first wave's buffs, and takes the attacker's raised blocking away. Not counted.
struct GuardAbsorb : On<Hook::Attacked> {
    void OnAttacked(Incidents& records, int attacker) override {
        if (!Carries(attacker, Buff::BlockUp) || !ValidateSkill()) return;
        Wave wave(*this, 0, NewIncident({Owner()}));
        wave.BuffRoll();
        if (wave.Rolled) {
            wave.TriggerPassive();
            wave.BuffPlacement();
            records.Add(wave.Incident);
        }
        BattleIncident& absorbed = NewIncident({attacker});
        Event().ClearBuff(absorbed, {BuffEffectType::BlockUp});
        records.Add(absorbed);
    }
};

// Puts the waves' buffs, whatever their power.
struct SupportAttack : On<Hook::Attacked> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.BuffPlacement();
    }
};

// Only while the owner has as much energy as the first wave has potency. It keeps it.
struct HeavenlyCharisma : SupportAttack {
    bool ValidateSkill() override {
        return Energy(Owner()) >= Truncate(WaveData(0).Potency) && SkillBehaviour::ValidateSkill();
    }
};

// Takes as much energy as the first wave has astral, in every wave.
struct ReactiveEnergy : On<Hook::Attacked> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.ReduceEnergy(Truncate(WaveData(0).Astral));
        wave.BuffPlacement();
    }
};

// Gives the owner as much energy as the first wave has potency, while it has its blocking raised. The chance is drawn
// in any case. Not counted.
struct EnergyBlock : On<Hook::Block> {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::BlockUp); }
    void OnBlock(Incidents& records, int) override {
        if (!ValidateSkill()) return;
        Wave wave(*this, 0, NewIncident({Owner()}));
        wave.TriggerPassive();
        wave.AddEnergy(Truncate(wave.Data.Potency));
        records.Add(wave.Incident);
    }
};

}  // namespace

SkillClasses AttackedReactions() {
    return {
        Named("GenericOnAttacked", On<Hook::Attacked>()),
        Named("GenericOnBlock", On<Hook::Block>()),
        Named("CounterAttack", CounterAttack()),
        Named("CounterHeal", CounterHeal()),
        Named("SpeedSap", ThrowBack()),
        Named("ChillingAura", ChillingAura()),
        Named("CoverStrike", CoverStrike()),
        Named("DeepscaleArmor", DeepscaleArmor()),
        Named("GuardAbsorb", GuardAbsorb()),
        Named("SupportAttack", SupportAttack()),
        Named("HeavenlyCharisma", HeavenlyCharisma()),
        Named("ReactiveEnergy", ReactiveEnergy()),
        Named("EnergyBlock", EnergyBlock()),
    };
}

}  // namespace ZVK::Battle
