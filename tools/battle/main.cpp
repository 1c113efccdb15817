#include "Commands.h"
#include "data/mudras/MudraSimHelper.h"
#include "engine/Content.h"
#include "engine/Json.h"
#include "records/Records.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"

#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>
#include <stdexcept>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

constexpr const char* usage =
    R"(Fights battles and prints their records.

battle SEED LEFT RIGHT   two parties: heroes as ID, ID:LEVEL or ID:LEVEL:RANK, slot by slot, with commas between them;
                         a slot may stay empty. Without a rank a hero has the highest that its level allows
battle --setup FILE      a battle kept as a file
battle --check N [FIRST] plays N random battles and checks them; those that go wrong are written to files
battle --balance N [LEVEL]  how often each hero wins
battle --digest N        one number for N random battles: the same wherever and however this program was compiled
battle --mudra ID [LEVEL] what a mudra can give

  --json                 the record as JSON
  --save FILE            writes the battle's setup to a file
  --presets FOLDER       heroes, skills and buffs; assets/presets when left out
)";

struct Options {
    std::vector<std::string> Arguments;
    std::string Setup, Save, Presets = "assets/presets";
    bool IsCheck = false, IsBalance = false, IsDigest = false, IsMudra = false, IsJson = false;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string_view name = arguments[i];
        auto value = [&] {
            if (++i == count) throw std::invalid_argument(std::string(name) + " needs a value");
            return arguments[i];
        };
        if (name == "--setup")
            options.Setup = value();
        else if (name == "--save")
            options.Save = value();
        else if (name == "--presets")
            options.Presets = value();
        else if (name == "--check")
            options.IsCheck = true;
        else if (name == "--balance")
            options.IsBalance = true;
        else if (name == "--digest")
            options.IsDigest = true;
        else if (name == "--mudra")
            options.IsMudra = true;
        else if (name == "--json")
            options.IsJson = true;
        else if (name.starts_with("--"))
            throw std::invalid_argument("there is no " + std::string(name));
        else
            options.Arguments.emplace_back(name);
    }
    return options;
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, separator);) parts.push_back(part);
    return parts;
}

void AddParty(BattleInfo& info, int firstSlot, const std::string& party, const BattleCatalogue& catalogue) {
    std::vector<std::string> heroes = Split(party, ',');
    if (heroes.size() > 6) throw std::invalid_argument("a party has six slots");
    for (size_t i = 0; i < heroes.size(); ++i) {
        std::vector<std::string> parts = Split(heroes[i], ':');
        if (parts.empty()) continue;
        int level = parts.size() > 1 ? std::stoi(parts[1]) : 1, rank = parts.size() > 2 ? std::stoi(parts[2]) : -1;
        auto isIt = [&](const auto& hero) { return hero->HeroData.HeroId == parts[0]; };
        auto hero = std::ranges::find_if(catalogue.HeroList, isIt);
        if (hero == catalogue.HeroList.end()) throw std::invalid_argument("there is no hero " + parts[0]);
        auto detail = HeroDetailStat::Build(**hero, level, rank, catalogue.Skills, catalogue.Buffs);
        info.Add(detail.get(), firstSlot + static_cast<int>(i));
    }
}

void Fight(const BattleSetup& setup, const BattleCatalogue& catalogue, const Options& options) {
    if (!options.Save.empty()) std::ofstream(options.Save) << setup.ToJson() << '\n';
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

int ShowMudra(const Options& options, int level) {
    AddRecords();
    Engine::Content content({options.Presets + "/../server"});
    auto text = content.Read("game_mudra.json").value_or("");
    auto mudras = Engine::ReadJson<std::vector<std::shared_ptr<Shared::MudraDataModel>>>(text, {.IsContent = true});
    if (mudras)
        for (const auto& mudra : *mudras) {
            if (options.Arguments.empty() || mudra->MudraId != options.Arguments[0]) continue;
            for (const MudraStatView& stat : MudraSimHelper(*mudra).GetMudraStats(level))
                std::printf("%-4s %s\n", stat.Name().c_str(), stat.ToString().c_str());
            return 0;
        }
    throw std::invalid_argument("there is no such mudra");
}

int Run(const Options& options) {
    if (!options.Setup.empty()) {
        auto setup = BattleSetup::Read(options.Setup);
        if (!setup) return 1;
        Fight(*setup, BattleCatalogue(*setup), options);
        return 0;
    }
    const std::vector<std::string>& arguments = options.Arguments;
    auto number = [&](size_t index, int otherwise) {
        return index < arguments.size() ? std::stoi(arguments[index]) : otherwise;
    };
    if (options.IsMudra) return ShowMudra(options, number(1, 1));
    BattleCatalogue catalogue(options.Presets);
    if (options.IsCheck) return CheckBattles(catalogue, number(0, 1000), number(1, 0)) ? 0 : 1;
    if (options.IsDigest) return PrintDigest(catalogue, number(0, 1000));
    if (options.IsBalance) return MeasureBalance(catalogue, number(0, 1000), number(1, 60)) ? 0 : 1;
    if (arguments.size() != 3) throw std::invalid_argument("a battle needs a seed and two parties");
    BattleInfo info(number(0, 0));
    AddParty(info, 0, arguments[1], catalogue);
    AddParty(info, 6, arguments[2], catalogue);
    Fight(BattleSetup(info, BattleSettings(), catalogue), catalogue, options);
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
