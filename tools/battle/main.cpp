#include "Commands.h"
#include "Muster.h"
#include "data/mudras/MudraSimHelper.h"
#include "simulation/trials/BattleSetup.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

constexpr const char* usage =
    R"(Fights battles and prints their records.

battle SEED LEFT RIGHT   two parties: heroes as ID, ID:LEVEL or ID:LEVEL:RANK, slot by slot, with commas between them;
                         a slot may stay empty. Without a rank a hero has the highest that its level allows
battle --code CODE       a battle that the client has logged or reported. Its heroes have the highest rank, full health,
                         and no mudras, of which the code says nothing
battle --setup FILE      a battle kept as a file
battle --check N [FIRST] plays N random battles and checks them; those that go wrong are written to files
battle --balance N [LEVEL]  how often each hero wins
battle --digest N        one number for N random battles: the same wherever and however this program was compiled
battle --mudra ID [LEVEL] what a mudra can give

  --wear SLOT:MUDRA:LEVEL[:STAT,STAT]
                         gives the hero on a slot, 0 to 11, a mudra: with these of its stats, or with all
  --json                 the record as JSON
  --save FILE            writes the battle's setup to a file
  --presets FOLDER       heroes, skills and buffs; assets/presets when left out
)";

struct Options {
    std::vector<std::string> Arguments;
    std::vector<std::string> Mudras;
    std::string Code, Setup, Save, Presets;
    std::string_view Task;  // such as "--check"; empty to fight a battle
    bool IsJson = false;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    // The program stands in build/bin.
    auto bin = std::filesystem::canonical("/proc/self/exe").parent_path();
    options.Presets = bin.parent_path().parent_path() / "assets/presets";
    for (int i = 1; i < count; ++i) {
        std::string_view name = arguments[i];
        auto value = [&] {
            if (++i == count) throw std::invalid_argument(std::string(name) + " needs a value");
            return arguments[i];
        };
        if (name == "--setup")
            options.Setup = value();
        else if (name == "--code")
            options.Code = value();
        else if (name == "--wear")
            options.Mudras.emplace_back(value());
        else if (name == "--save")
            options.Save = value();
        else if (name == "--presets")
            options.Presets = value();
        else if (name == "--check" || name == "--balance" || name == "--digest" || name == "--mudra")
            options.Task = name;
        else if (name == "--json")
            options.IsJson = true;
        else if (name.starts_with("--"))
            throw std::invalid_argument("there is no " + std::string(name));
        else
            options.Arguments.emplace_back(name);
    }
    return options;
}

void Fight(const BattleSetup& setup, const BattleCatalogue& catalogue, const Options& options) {
    if (!options.Save.empty()) {
        if (auto folder = std::filesystem::path(options.Save).parent_path(); !folder.empty())
            std::filesystem::create_directories(folder);
        if (!(std::ofstream(options.Save) << setup.ToJson() << std::endl))
            throw std::runtime_error(options.Save + " can't be written");
    }
    BattleInputReplay replay(setup.SkillInputs.value_or(SkillInputs()));
    BattleInfo info = setup.MakeInfo(catalogue);
    BattleResult result = BattleGenerator(setup.Settings).Generate(info, setup.SkillInputs ? &replay : nullptr);
    if (options.IsJson) {
        std::puts(RecordToJson(result).c_str());
        return;
    }
    std::fputs(PrintLog(*result.BattleChronicle).c_str(), stdout);
    std::printf("The %s side won after %d rounds\n", result.Winner < 0 ? "left" : "right", result.TotalRound);
}

int PrintDigest(const BattleCatalogue& catalogue, int count) {
    uint64_t digest = 0;
    for (int number = 0; number < count; ++number) {
        BattleInfo info = RandomBattle(catalogue, number, number % 2 == 1);
        digest = digest * 31 + Digest(BattleGenerator(BattleSettings()).Generate(info));
    }
    std::printf("%016llx\n", static_cast<unsigned long long>(digest));
    return 0;
}

int ShowMudra(const Shared::MudraDataModel& mudra, int level) {
    for (const MudraStatView& stat : MudraSimHelper(mudra).GetMudraStats(level))
        std::printf("%-4s %s\n", stat.Name().c_str(), stat.ToString().c_str());
    return 0;
}

int Run(const Options& options) {
    if (!options.Setup.empty()) {
        auto setup = BattleSetup::Read(options.Setup);
        if (!setup) return 1;
        Fight(*setup, BattleCatalogue(setup->SkillList, setup->BuffList), options);
        return 0;
    }
    const std::vector<std::string>& arguments = options.Arguments;
    auto number = [&](size_t index, int otherwise) {
        return index < arguments.size() ? ReadNumber(arguments[index]) : otherwise;
    };
    const std::string tables = options.Presets + "/../server";
    if (options.Task == "--mudra")
        return ShowMudra(*FindMudra(tables, arguments.empty() ? "" : arguments[0]), number(1, 1));
    BattleCatalogue catalogue(options.Presets);
    if (options.Task == "--check") return CheckBattles(catalogue, number(0, 1000), number(1, 0)) ? 0 : 1;
    if (options.Task == "--digest") return PrintDigest(catalogue, number(0, 1000));
    if (options.Task == "--balance") return MeasureBalance(catalogue, number(0, 1000), number(1, 60)) ? 0 : 1;
    Muster muster(catalogue, tables);
    if (!options.Code.empty()) {
        muster.AddCode(options.Code);
    } else {
        if (arguments.size() != 3) throw std::invalid_argument("a battle needs a seed and two parties");
        muster.Seed = number(0, 0);
        muster.AddParty(0, arguments[1]);
        muster.AddParty(SideSize, arguments[2]);
    }
    for (const std::string& mudra : options.Mudras) muster.Wear(mudra);
    Fight(BattleSetup(muster.MakeInfo(), BattleSettings(), catalogue), catalogue, options);
    return 0;
}

}  // namespace

int main(int count, char** arguments) try {
    if (count == 1 || !std::strcmp(arguments[1], "--help")) {
        std::fputs(usage, stdout);
        return 0;
    }
    return Run(ReadOptions(count, arguments));
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
