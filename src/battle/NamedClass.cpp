#include "battle/NamedClass.h"

#include "battle/buffs/Buffs.h"
#include "battle/skills/Skills.h"

#include <unordered_map>

namespace ZVK::Battle {

namespace {

// By the name that definitions use, which has its old namespace before it.
template <class Base>
class Register {
public:
    explicit Register(std::initializer_list<std::vector<NamedClass<Base>>> tables) {
        for (const auto& table : tables)
            for (const NamedClass<Base>& one : table) _classes.emplace("ZVK.Skill." + std::string(one.Name), one);
    }
    const NamedClass<Base>* Find(std::string_view script) const {
        auto found = _classes.find(std::string(script));
        return found == _classes.end() ? nullptr : &found->second;
    }

private:
    std::unordered_map<std::string, NamedClass<Base>> _classes;
};

}  // namespace

const SkillClass* FindSkillClass(std::string_view script) {
    static const Register<SkillBehaviour> classes{ActiveDamageSkills()};
    return classes.Find(script);
}

const BuffClass* FindBuffClass(std::string_view script) {
    static const Register<BattleBuff> classes{StatBuffs(), PeriodicBuffs(), ActionBuffs()};
    return classes.Find(script);
}

}  // namespace ZVK::Battle
