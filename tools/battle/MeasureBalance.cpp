#include "Commands.h"
#include "simulation/BattleGenerator.h"

#include <algorithm>
#include <cstdio>
#include <random>
#include <stdexcept>

using namespace ZVK;
using namespace ZVK::Battle;
using Engine::NameOf;

namespace {

struct Score {
    double Wins = 0, Battles = 0;
    double Rate() const { return 100 * Wins / Battles; }
};
using Scores = Engine::Dictionary<std::string, Score>;

void Print(const char* title, const Scores& scores) {
    std::vector<std::pair<std::string, Score>> list(scores.begin(), scores.end());
    std::ranges::sort(list, [](auto& a, auto& b) { return a.second.Rate() > b.second.Rate(); });
    std::printf("\n%s\n", title);
    for (const auto& [name, score] : list) std::printf("%6.1f %%  %s\n", score.Rate(), name.c_str());
}

}  // namespace

bool MeasureBalance(const BattleCatalogue& catalogue, int count, int level) {
    std::vector<std::shared_ptr<HeroDetailStat>> heroes;
    for (const auto& hero : catalogue.HeroList)
        heroes.push_back(HeroDetailStat::Build(*hero, level, HighestRank, catalogue.Skills, catalogue.Buffs));

    if (heroes.size() < SlotCount) throw std::invalid_argument("two parties need twelve heroes");

    Scores byHero, byRarity, byClass, byFaction;
    auto classOf = [&](size_t hero) { return catalogue.HeroList[hero]->HeroData.Class; };
    int rounds = 0, timeouts = 0;
    std::minstd_rand random;
    std::vector<size_t> order(heroes.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    for (int i = 0; i < count; ++i) {
        std::ranges::shuffle(order, random);
        auto isBefore = [&](size_t a, size_t b) { return classOf(a) < classOf(b); };  // tanks and rogues in front
        std::ranges::sort(order.begin(), order.begin() + 6, isBefore);
        std::ranges::sort(order.begin() + 6, order.begin() + 12, isBefore);
        for (int swapped : {0, 6}) {  // each pair of parties from both sides
            BattleInfo info(i);
            for (int slot = 0; slot < SlotCount; ++slot) info.Add(heroes[order[slot]].get(), (slot + swapped) % 12);
            BattleResult result = BattleGenerator(BattleSettings()).Generate(info);
            rounds += result.TotalRound;
            timeouts += result.BattleLostCause == BattleLostCause::RoundsUp;
            for (int slot = 0; slot < SlotCount; ++slot) {
                const Hero::HeroData& hero = catalogue.HeroList[order[slot]]->HeroData;
                bool isWon = SideOf((slot + swapped) % 12) == result.Winner;
                for (Score* score : {&byHero[hero.Name + ", " + std::to_string(hero.Star) + " stars, " +
                                             std::string(NameOf(hero.Class))],
                         &byRarity[std::to_string(hero.Star) + " stars"], &byClass[std::string(NameOf(hero.Class))],
                         &byFaction[std::string(NameOf(hero.Faction))]}) {
                    score->Wins += isWon;
                    ++score->Battles;
                }
            }
        }
    }
    std::printf("%.1f rounds a battle; %.1f %% end with the last\n", rounds / 2.0 / count, timeouts * 50.0 / count);
    Print("Heroes", byHero);
    Print("Rarities", byRarity);
    Print("Classes", byClass);
    Print("Factions", byFaction);
    return true;
}
