#pragma once

#include "simulation/Arena.h"

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

namespace ZVK::Battle {

// A class of skill or buff behaviour under the name that definitions call it by. It holds an object with the values of
// the class, which every battle copies.
template <class Base>
struct NamedClass {
    std::string_view Name;
    std::shared_ptr<const Base> Original;
    Base& (*CopyTo)(Arena& memory, const Base& original);

    Base& MakeIn(Arena& memory) const { return CopyTo(memory, *Original); }
};

// A row of a table of classes.
template <class T, class Base = typename T::Root>
NamedClass<Base> Named(std::string_view name, T original) {
    return {name, std::make_shared<const T>(std::move(original)),
        [](Arena& memory, const Base& from) -> Base& { return memory.New<T>(static_cast<const T&>(from)); }};
}

class SkillBehaviour;
class BattleBuff;
using SkillClass = NamedClass<SkillBehaviour>;
using BuffClass = NamedClass<BattleBuff>;

const std::vector<SkillClass>& SkillClassList();
const std::vector<BuffClass>& BuffClassList();
// By the name in a definition, such as "ZVK.Skill.Rally". Null when there is none.
const SkillClass* FindSkillClass(std::string_view script);
const BuffClass* FindBuffClass(std::string_view script);

}  // namespace ZVK::Battle
