#pragma once

#include "../ErrorLines.h"
#include "simulation/BattleEvent.h"
#include "simulation/SkillDataLibrary.h"

#include <memory>
#include <string>
#include <vector>

namespace ZVK::Battle {

// A battlefield on which a single rule is tried. Its heroes have round numbers: a hit with a potency of 100 does as
// much damage as the attacker has attack; nobody is hit critically or blocks, unless the test says so.
//
//     Field field;
//     field.Add(0, {.Skills = {{"Revitalize", {{.Potency = 50}}}}});
//     field.Add(1, {.Health = 1000});
//     field.Health(1) = 300;
//     EXPECT_EQ(field.Cast(0), "0>1 Revitalize: Heal 50\n");
//
// What happened comes as text, an incident a line: who did it to whom, the source, the effects with a value for each
// receiver. What it set off stands below it, further in.
class Field {
public:
    using Wave = Skill::SkillWaveData;
    struct Skill {
        std::string Class;  // its id too
        std::vector<Wave> Waves = {};
        int Chance = 100;
        SkillType Type = SkillType::Active;
        bool IsUnlocked = true;
    };
    struct Hero {
        int Health = 1000, Attack = 100, Speed = 100;
        std::vector<Skill> Skills = {};
        ZVK::Hero::FactionType Faction = ZVK::Hero::FactionType::None;
    };

    Field();
    void Add(int slot, const Hero& hero);
    // Puts one of the tests' buffs, by its id, on a hero, by itself.
    void Put(int slot, std::string_view buff, float potency = 10);

    std::string Cast(int slot) { return Tell(Event().CastSkill(slot).Incidents); }
    std::string Attack(int slot) { return Tell(Event().Attack(slot).Incidents); }
    // Such as `At(&BattleEvent::OnRoundStart)`.
    std::string At(void (BattleEvent::*moment)(Incidents&));
    std::string Buffs(int slot);  // their ids
    // How many numbers were drawn since the last time this was asked.
    int Draws();

    int& Health(int slot) { return State().HealthList[slot]; }
    int& Energy(int slot) { return State().EnergyList[slot]; }
    BattleStat& Stat(int slot) { return State().BattleStats[slot]; }
    BattleEvent& Event();
    BattleState& State() { return Event().State; }

    static std::string Tell(const Incidents& incidents, int depth = 0);

private:
    BuffDataLibrary _buffs;
    std::vector<std::unique_ptr<SkillData>> _skills;
    BattleInfo _info{0};
    Arena _memory;
    BattleEvent* _event = nullptr;
    std::optional<BattleRandom> _drawn;
};

}  // namespace ZVK::Battle
