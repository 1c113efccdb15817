#include "simulation/NamedClass.h"

#include "simulation/buffs/Buffs.h"
#include "simulation/skills/Skills.h"

namespace ZVK::Battle {

namespace {

template <class Base>
std::vector<NamedClass<Base>> Collect(std::initializer_list<std::vector<NamedClass<Base>>> tables) {
    std::vector<NamedClass<Base>> all;
    for (const auto& table : tables) all.insert(all.end(), table.begin(), table.end());
    return all;
}

template <class Base>
const NamedClass<Base>* Find(const std::vector<NamedClass<Base>>& classes, std::string_view script) {
    constexpr std::string_view prefix = "ZVK.Skill.";
    if (!script.starts_with(prefix)) return nullptr;
    for (const NamedClass<Base>& one : classes)
        if (one.Name == script.substr(prefix.size())) return &one;
    return nullptr;
}

}  // namespace

const std::vector<SkillClass>& SkillClassList() {
    static const auto classes = Collect({
        ActiveDamage(),
        ActiveHealing(),
        ActiveOnBuffs(),
        ActiveEnergy(),
        ActiveScaling(),
        AttackTriggers(),
        AttackStrikes(),
        AttackBuffs(),
        AttackFollowUps(),
        AttackForOwner(),
        AttackOncePerTurn(),
        BuffReactions(),
        AttackedReactions(),
        RoundSkills(),
        HealthReactions(),
        OwnActions(),
    });
    return classes;
}

const std::vector<BuffClass>& BuffClassList() {
    static const auto classes = Collect({StatBuffs(), PeriodicBuffs(), ActionBuffs()});
    return classes;
}

const SkillClass* FindSkillClass(std::string_view script) { return Find(SkillClassList(), script); }
const BuffClass* FindBuffClass(std::string_view script) { return Find(BuffClassList(), script); }

}  // namespace ZVK::Battle
