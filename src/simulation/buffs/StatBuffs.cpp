/*
 * Shifts numbers on a buff's carrier for as long as the buff stays. Adding and removing run the
 * same arithmetic with opposite signs, and no class here stores what it added, so the two cancel
 * only while the buff's power is the same at both moments. Whole points go through ModifyStat,
 * fractions straight into the stat's fields. The table at the end ties each name to a configured
 * object, so a plain new buff needs just another entry there.
 */
#include "simulation/Arithmetic.h"
#include "simulation/buffs/Buffs.h"

namespace ZVK::Battle {

namespace {

using Hero::StatType;

struct Change {
    StatType Stat = StatType::SkillDamage;  // which no buff can change
    // Zero turns an omitted second change into an addition of 0 points, so Apply needs no check
    // for it.
    int Times = 0;
    float BattleActionPower::* By = &BattleActionPower::Potency;
};

// Adds its potency to one or two of its carrier's stats, in whole points, and takes as much away when it goes.
struct StatBuff : BattleBuff {
    StatBuff(Change first, Change second = {}) : First(first), Second(second) {}

    void OnBuffAdded() override { Apply(1); }
    void OnBuffRemoved(Incidents&) override { Apply(-1); }
    virtual void Apply(int sign) {
        // Truncates before it multiplies: a potency of 10.7 at -3 times makes -30 points, not -32.
        for (const Change& change : {First, Second})
            Stat(Target()).ModifyStat(change.Stat, sign * change.Times * Truncate(Power.*change.By));
    }

    Change First, Second;
};

struct FireBlessing : StatBuff {
    FireBlessing() : StatBuff({StatType::Critical, 1}, {StatType::CriticalDamage, 1}) {}
    void Apply(int sign) override {
        // Tested on removal too, so a carrier of another faction doesn't lose points that it never
        // got.
        if (Stat(Target()).Faction == Hero::FactionType::Fire) StatBuff::Apply(sign);
    }
};

struct Berserk : StatBuff {
    Berserk() : StatBuff({StatType::Attack, 1}, {StatType::Defense, -3}) {}
    void Apply(int sign) override {
        StatBuff::Apply(sign);
        // Adding lowers the percentage and removing raises it again: an astral of 20 costs 0.2,
        // without truncation.
        Stat(Target()).AtkBuffPercent -= sign * (Power.Astral / 100);
    }
};

// Its energy is neither limited to 0 to 100 nor recorded.
struct Virtue : StatBuff {
    Virtue() : StatBuff({StatType::Critical, 1}) {}
    void Apply(int sign) override {
        StatBuff::Apply(sign);
        State().EnergyList[Target()] += sign * Truncate(Power.Astral);
    }
};

// These change a percentage by a hundredth of their potency.
struct PercentBuff : BattleBuff {
    PercentBuff(float& (*percentage)(BattleStat&), int sign) : Percentage(percentage), Sign(sign) {}

    void OnBuffAdded() override { Percentage(Stat(Target())) += Sign * (Power.Potency / 100); }
    void OnBuffRemoved(Incidents&) override { Percentage(Stat(Target())) -= Sign * (Power.Potency / 100); }

    // A function rather than a pointer to member, which couldn't reach Block inside SecondaryStat.
    float& (*Percentage)(BattleStat&);
    int Sign;
};

float& DamageDone(BattleStat& stat) { return stat.AtkBuffPercent; }
float& DamageWarded(BattleStat& stat) { return stat.DefBuffPercent; }
float& HitsBlocked(BattleStat& stat) { return stat.SecondaryStat.Block; }

}  // namespace

BuffClasses StatBuffs() {
    using enum StatType;
    // VitalStrike alone reads astral for a stat change: potency 20 and astral 5 give 20 attack and
    // 5 critical. BlkUp adds whole points, while Block at potency 15 adds 0.15.
    return {
        Named("AtkUp", StatBuff({Attack, 1})),
        Named("AtkDown", StatBuff({Attack, -1})),
        Named("DefUp", StatBuff({Defense, 1})),
        Named("DefDown", StatBuff({Defense, -1})),
        Named("HpUp", StatBuff({Health, 1})),
        Named("HpDown", StatBuff({Health, -1})),
        Named("AstralUp", StatBuff({StatType::Astral, 1})),
        Named("AstralDown", StatBuff({StatType::Astral, -1})),
        Named("BlkUp", StatBuff({Block, 1})),
        Named("BlkDown", StatBuff({Block, -1})),
        Named("CrtUp", StatBuff({Critical, 1})),
        Named("CrtDown", StatBuff({Critical, -1})),
        Named("CrdUp", StatBuff({CriticalDamage, 1})),
        Named("CrdDown", StatBuff({CriticalDamage, -1})),
        Named("SkillUp", StatBuff({SkillDamage, 1})),
        Named("SkillDown", StatBuff({SkillDamage, -1})),
        Named("Blunt", StatBuff({Attack, -1}, {SkillDamage, -1})),
        Named("VitalStrike", StatBuff({Attack, 1}, {Critical, 1, &BattleActionPower::Astral})),
        Named("FireBlessing", FireBlessing()),
        Named("Berserk", Berserk()),
        Named("Virtue", Virtue()),
        Named("HitUp", PercentBuff(DamageDone, 1)),
        Named("HitDown", PercentBuff(DamageDone, -1)),
        Named("Protection", PercentBuff(DamageWarded, 1)),
        Named("Block", PercentBuff(HitsBlocked, 1)),
    };
}

}  // namespace ZVK::Battle
