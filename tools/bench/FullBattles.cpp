#include "Figures.h"
#include "engine/Format.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"

#include <stdexcept>

// Battles from a ready setup to the finished result, record included, on one core: a fixed set of 1,000 that covers all
// skills, with the tests' own heroes. The baseline draws random numbers. Turns and digest tell at once when the battles
// aren't the same any more.

using namespace ZVK::Battle;

Figure FullBattles() {
    BattleCatalogue catalogue("tests/simulation/definitions");
    std::vector<BattleInfo> battles;
    for (int number = 0; number < 1000; ++number) battles.push_back(RandomBattle(catalogue, number));
    BattleGenerator generator{BattleSettings()};
    double ours = Fastest([&] {
        for (const BattleInfo& battle : battles) generator.Generate(battle);
    });

    constexpr int draws = 10'000'000;
    BattleRandom random(1);
    int64_t sum = 0;
    double drawing = Fastest([&] {
        for (int i = 0; i < draws; ++i) sum += random.Next(1, 100);
    });
    if (!sum) throw std::runtime_error("nothing was drawn");

    size_t turns = 0;
    uint64_t digest = 0;
    for (const BattleInfo& battle : battles) {
        BattleResult result = generator.Generate(battle);
        for (const BattleRound* round : result.BattleChronicle->Rounds) turns += round->Turns.size();
        digest = digest * 31 + Digest(result);
    }
    double count = static_cast<double>(battles.size());
    return {count / ours * 1000, "/s", ours / count / (drawing / draws),
        Engine::Format("{} turns, digest {:016x}", turns, digest)};
}
