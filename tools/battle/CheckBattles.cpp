#include "Commands.h"
#include "simulation/trials/BattleSetup.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

// By class: the skills or buffs of one may have many definitions.
template <class Class, class List>
bool PrintCounts(const char* title, const std::vector<Class>& classes, const List& definitions, auto idOf,
    const ActionCounts& counts) {
    std::map<std::string, int64_t> byClass;
    for (const Class& one : classes) byClass["ZVK.Skill." + std::string(one.Name)] = 0;
    for (const auto& definition : definitions)
        if (auto found = byClass.find(definition->BehaviourScript); found != byClass.end())
            found->second += counts[static_cast<size_t>(Id(idOf(*definition)).Number())];
    std::printf("\n%s\n", title);
    bool haveAllActed = true;
    for (const auto& [name, count] : byClass) {
        std::printf("%12lld  %s%s\n", static_cast<long long>(count), name.c_str(), count ? "" : "  NEVER");
        haveAllActed &= count > 0;
    }
    return haveAllActed;
}

}  // namespace

bool CheckBattles(const BattleCatalogue& catalogue, int count, int first) {
    BattleSettings settings;
    ActionCounts counts(static_cast<size_t>(Id::Count()));
    int64_t turns = 0;
    int failures = 0, leftWins = 0;
    for (int number = first; number < first + count; ++number) {
        // Half of them as players meet them, half with any skills together.
        BattleInfo info = RandomBattle(catalogue, number, number % 2 == 1);
        BattleTrial trial(info, settings);
        turns += trial.TurnCount;
        leftWins += trial.Result.Winner < 0;
        CountActions(*trial.Result.BattleChronicle, info, counts);
        if (trial.Problem.empty()) continue;
        ++failures;
        BattleSetup setup(info, settings, catalogue);
        setup.SkillInputs = trial.SkillInputs;
        std::string file = "battle-" + std::to_string(number) + ".json";
        std::ofstream(file) << setup.ToJson() << '\n';
        std::printf("Battle %d: %s; see %s\n", number, trial.Problem.c_str(), file.c_str());
    }
    std::printf("%d battles, %.1f turns each, %d won by the left side, %d against the rules\n", count,
        static_cast<double>(turns) / std::max(1, count), leftWins, failures);
    auto skillId = [](const Skill::SkillFrontData& skill) { return skill.SkillId; };
    auto buffId = [](const Skill::BuffFrontData& buff) { return buff.BuffId; };
    bool skills = PrintCounts("How often skills acted", SkillClassList(), catalogue.SkillList, skillId, counts);
    bool buffs = PrintCounts("How often buffs acted", BuffClassList(), catalogue.BuffList, buffId, counts);
    return failures == 0 && skills && buffs;
}
