#include "../ErrorLines.h"
#include "engine/Content.h"
#include "simulation/SkillDataLibrary.h"

#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <iterator>
#include <set>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

template <class Class>
std::set<std::string> NamesOf(const std::vector<Class>& classes) {
    std::set<std::string> names;
    for (const Class& one : classes) names.insert("ZVK.Skill." + std::string(one.Name));
    return names;
}

// The names that only one of the two has.
std::vector<std::string> Differing(const std::set<std::string>& used, const std::set<std::string>& known) {
    std::vector<std::string> names;
    std::ranges::set_symmetric_difference(used, known, std::back_inserter(names));
    return names;
}

}  // namespace

// The tests' own skills and buffs use every class, so that random battles try them all. Each file of skill classes has
// its definitions in the file of the same name.
TEST(Definitions, UseEveryClass) {
    std::string folder = SOURCE_DIR "/tests/simulation/definitions";
    Engine::Content content({folder});
    std::set<std::string> buffIds, uniqueIds, used;
    auto buffs = content.Load<AllBuffsPreset>("buffs");
    for (const auto& buff : buffs->BuffList) {
        buffIds.insert(buff->BuffId);
        used.insert(buff->BehaviourScript);
    }
    EXPECT_EQ(Differing(used, NamesOf(BuffClassList())), std::vector<std::string>());

    used.clear();
    for (const auto& file : std::filesystem::directory_iterator(folder + "/skills")) {
        auto skills = content.Load<AllSkillsPreset>("skills/" + file.path().stem().string());
        for (const auto& skill : skills->SkillList) {
            used.insert(skill->BehaviourScript);
            for (const Skill::SkillWaveData& wave : skill->SkillWaves)
                for (const Skill::SkillBuffInfo& buff : wave.BuffInfos) {
                    EXPECT_TRUE(buffIds.contains(buff.BuffId)) << skill->SkillId << " puts " << buff.BuffId;
                    EXPECT_TRUE(uniqueIds.insert(buff.UniqueId).second) << buff.UniqueId << " stands for two buffs";
                }
        }
    }
    EXPECT_EQ(Differing(used, NamesOf(SkillClassList())), std::vector<std::string>());
}
