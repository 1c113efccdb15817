#include "simulation/skills/Skills.h"

#include <algorithm>
#include <array>

// Passive skills that answer a buff that their owner got. The chance is drawn for every new buff, whichever it is.
namespace ZVK::Battle {

namespace {

// Runs its waves when one of certain buffs arrives.
struct BuffAnswer : On<Hook::BuffAdded> {
    explicit BuffAnswer(std::initializer_list<Id> buffs) { std::copy(buffs.begin(), buffs.end(), Buffs.begin()); }

    bool ValidateSkillBuff(Id buff) override {
        return SkillBehaviour::ValidateSkillBuff(buff) && std::find(Buffs.begin(), Buffs.end(), buff) != Buffs.end();
    }

    std::array<Id, 8> Buffs;
};

// Throws off debuffs as soon as they land: the waves' targets lose every buff with one of these effects. What is thrown
// off isn't always what was answered.
struct Deflect : BuffAnswer {
    Deflect(std::initializer_list<Id> buffs, BuffFilter thrownOff) : BuffAnswer(buffs), ThrownOff(thrownOff) {}

    void ClearBuff(BattleIncident& incident, const SkillWave&) override { Event().ClearBuff(incident, ThrownOff); }

    BuffFilter ThrownOff;
};

// Heals as well, and neither hurts nor puts buffs. It clears at once, and once more after the wave.
struct DeflectVenom : Deflect {
    DeflectVenom() : Deflect({Buff::Venom}, {BuffEffectType::Venom}) {}

    void ProcessWave(Wave& wave) override {
        wave.HealPass();
        ClearBuff(wave.Incident, wave.Data);
    }
};

// Answers an extra turn once a round, which the trigger limit doesn't count. A single ally is never the owner.
struct MirageRipple : On<Hook::BuffAdded, Hook::RoundStart> {
    void OnRoundStart(Incidents&) override { HasActed = false; }
    bool ValidateSkillBuff(Id buff) override {
        return SkillBehaviour::ValidateSkillBuff(buff) && !HasActed && buff == Buff::ExtraTurn;
    }
    void StartSkill() override { HasActed = true; }

    Slots FindTarget(TargettingType targetting, int) override {
        if (targetting != TargettingType::SingleAlly) return DefaultTargetting(targetting);
        Slots allies = DefaultTargetting(TargettingType::AllAlly);
        allies.Remove(Owner());
        if (allies.empty()) return {};
        return {allies[State().Random.Next(allies.size())]};
    }

    bool HasActed = false;
};

}  // namespace

SkillClasses BuffReactions() {
    using enum BuffEffectType;
    return {
        Named("DeflectBurn", Deflect({Buff::Burn}, {Burn})),
        Named("DeflectVenom", DeflectVenom()),
        Named("DeflectBleed", Deflect({Buff::Bleed}, {Bleed})),
        Named("DeflectFreeze", Deflect({Buff::Freeze}, {Freeze})),
        Named("DeflectPetrify", Deflect({Buff::Petrify}, {Petrify})),
        Named("DeflectStun", Deflect({Buff::Stun}, {Stun})),
        Named("DebuffDissipate", Deflect({Buff::Stun, Buff::Freeze, Buff::Petrify, Buff::Burn, Buff::Venom, Buff::Bleed,
                                             Buff::Berserk, Buff::DefenseDown},
                                     {Petrify, Freeze, Burn, Venom, Bleed, Berserk, DefenseDown})),
        Named("Groundworks", Deflect({Buff::Stun, Buff::Freeze}, {Petrify})),
        Named("GenericBrave", BuffAnswer({Buff::Brave})),
        Named("BraveTech", BuffAnswer({Buff::Brave})),
        Named("GenericReinforced", BuffAnswer({Buff::Reinforced})),
        Named("GenericSwift", BuffAnswer({Buff::Swift})),
        Named("GenericOnSpdDown", BuffAnswer({Buff::SpeedDown})),
        Named("GenericOnBurn", BuffAnswer({Buff::Burn})),
        Named("GenericFrost", BuffAnswer({Buff::Freeze})),
        Named("Chandelier", BuffAnswer({Buff::FireBlessing})),
        Named("GenericVirtue", BuffAnswer({Buff::Virtue})),
        Named("MirageRipple", MirageRipple()),
    };
}

}  // namespace ZVK::Battle
