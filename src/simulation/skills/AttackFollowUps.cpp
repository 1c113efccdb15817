#include "simulation/skills/Skills.h"

#include <climits>

// Passive skills that add a second strike to a hit, for some of those whom it found.
namespace ZVK::Battle {

namespace {

// Without buffs. No skill takes the second strike for a hit of its own, unless the class says so.
struct SecondStrike : SkillBehaviour {
    using SkillBehaviour::SkillBehaviour;

    virtual bool IsStruck(int target) const = 0;

    void ProcessWave(Wave& wave) override {
        Flags struck;
        for (int target : wave.Targets) {
            bool isStruck = IsStruck(target);
            struck.Add(isStruck);
            if (isStruck)
                wave.DamageRoll(target);
            else
                wave.ZeroEntry();
        }
        if (!wave.AnyHit) return;
        wave.TriggerPassive();
        wave.DamageApplication(CanTriggerPassive);
        wave.ExtraRecord(struck);
    }

    bool CanTriggerPassive = false;
};

// On heroes of one faction, however often it comes to it.
struct FactionRazer : SecondStrike {
    explicit FactionRazer(Hero::FactionType faction) : SecondStrike({Hook::DealDamage}), Faction(faction) {
        MaxTriggerPerTurn = INT_MAX;
    }

    bool IsStruck(int target) const override { return Stat(target).Faction == Faction; }

    Hero::FactionType Faction;
};

struct VenomRazer : SecondStrike {
    VenomRazer() : SecondStrike({Hook::AttackConfirm}) { CanTriggerPassive = true; }

    bool IsStruck(int target) const override { return Carries(target, Buff::Venom); }
};

// On the slowed. Every wave computes its own damage, but from the first that has any, each does that of the first wave
// of all. The hit records the computed damage as if it were its own. Not counted.
struct TimeIsOver2 : On<Hook::DealDamage> {
    void OnDealDamage(BattleIncident& hit, Numbers& damages) override {
        if (!ValidateSkill()) return;
        const Slots& targets = hit.Receivers;
        CalculatorResult firstWave[Slots::Capacity];
        Numbers struck;
        bool isDamaged = false;
        for (int wave = 0; wave < WaveCount(); ++wave) {
            for (int i = 0; i < targets.size(); ++i) {
                CalculatorResult strike;
                if (Carries(targets[i], Buff::SpeedDown)) {
                    TriggerPassive(hit);
                    strike = CalculateDamage(Stat(Owner()), Stat(targets[i]),
                        {WaveData(wave).Potency, WaveData(wave).Astral}, State().Random, SkillHit);
                }
                if (wave == 0) firstWave[i] = strike;
                damages.Add(strike.Damage);
                struck.Add(strike.Damage > 0);
                isDamaged |= strike.Damage > 0;
            }
            if (!isDamaged) continue;
            TriggerPassive(hit);
            Event().DealDamage(hit, SkillId(), {firstWave, static_cast<size_t>(targets.size())}, false);
            Event().Add(hit, SkillId(), BattleIncidentType::Extra, struck);
        }
    }
};

}  // namespace

SkillClasses AttackFollowUps() {
    return {
        Named("MoonRazer", FactionRazer(Hero::FactionType::Moon)),
        Named("SunRazer", FactionRazer(Hero::FactionType::Sun)),
        Named("VenomRazer", VenomRazer()),
        Named("TimeIsOver2", TimeIsOver2()),
    };
}

}  // namespace ZVK::Battle
