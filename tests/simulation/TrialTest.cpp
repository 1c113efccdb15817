/*
 * Runs whole battles and checks them against the rules of BattleTrial, whose Problem stays empty
 * when they hold. The battles are either made from a number or read from kept files. The last test
 * sends a battle through its JSON form and back, and replays it with the recorded skill inputs to
 * reach the same result.
 */
#include "../ErrorLines.h"
#include "engine/Json.h"
#include "simulation/trials/BattleSetup.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

// Read from disk at the first call, then shared by the tests.
const BattleCatalogue& Catalogue() {
    static const BattleCatalogue catalogue(SOURCE_DIR "/tests/simulation/definitions");
    return catalogue;
}

}  // namespace

TEST(BattleTrial, RandomBattlesKeepTheRules) {
    for (int number = 0; number < 1000; ++number)
        EXPECT_EQ(BattleTrial(RandomBattle(Catalogue(), number), {}).Problem, "") << number;
}

// Battles that went wrong once; `build/bin/battle --check` writes them.
TEST(BattleTrial, KeptBattlesKeepTheRules) {
    // With an error code a folder that does not exist gives no files instead of an exception, and
    // the test passes.
    std::error_code none;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/tests/simulation/kept", none)) {
        auto setup = BattleSetup::Read(file.path());
        // Built from the lists in the kept file, so the shared catalogue has no part in the
        // battle.
        BattleCatalogue catalogue(setup->SkillList, setup->BuffList);
        EXPECT_EQ(BattleTrial(setup->MakeInfo(catalogue), setup->Settings).Problem, "") << file.path();
    }
}

TEST(BattleSetup, MakesTheSameBattleFromItsFile) {
    for (int number = 0; number < 20; ++number) {
        BattleInfo info = RandomBattle(Catalogue(), number);
        BattleTrial trial(info, {});
        BattleSetup setup(info, {}, Catalogue());
        // The inputs come from the trial's run and must be in the setup before it is written, as
        // the replay reads them from there.
        setup.SkillInputs = trial.SkillInputs;

        auto kept = Engine::ReadJson<BattleSetup>(setup.ToJson());
        BattleCatalogue catalogue(kept->SkillList, kept->BuffList);
        BattleInputReplay replay(*kept->SkillInputs);
        BattleResult result = BattleGenerator(kept->Settings).Generate(kept->MakeInfo(catalogue), &replay);
        EXPECT_EQ(Digest(result), Digest(trial.Result));
        // Another limit of rounds must give another digest, or the equality above would prove
        // little.
        EXPECT_NE(Digest(result), Digest(BattleGenerator({.MaxRound = 2}).Generate(info)));
    }
}
