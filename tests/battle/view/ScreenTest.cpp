/*
 * Runs the screen controller in a BattleScene, whose stage, numbers and screens are test doubles,
 * so that many battles can be played without real graphics. Each test builds a scene, steers it
 * through the input, signals or avatars, and calls Frame until the state is Done. ExpectSameBattle
 * then takes the result, the recorded casts and the counters of the doubles and compares them with
 * a fresh simulation.
 */
#include "Stage.h"
#include "data/tutorial/TutorialSignals.h"

using namespace ZVK;
using namespace ZVK::Battle;
using State = BattleScreenController::State;

namespace {

// Whatever the screen shows, the battle is the one that the simulation fights from the same setup and the casts that
// were sent.
void ExpectSameBattle(BattleScene& scene) {
    auto& manager = scene.Get<TestBattleManager>();
    auto& screens = scene.Get<TestScreens>();
    SkillInputs casts = scene.Get<BattleSceneInput>().GetRecordedInputs(manager.Result.TotalRound);
    BattleInputReplay replay(casts);
    // The default settings match the ones that BattleScene binds. With different ones the logs
    // would differ even if the screen did everything right.
    BattleResult again = BattleGenerator({}).Generate(*manager.Info, &replay);
    EXPECT_EQ(PrintLog(*manager.Result.BattleChronicle), PrintLog(*again.BattleChronicle));
    size_t turns = 0;
    for (const BattleRound* round : again.BattleChronicle->Rounds) turns += round->Turns.size();
    // Every simulated turn must have been shown, except in a battle that was reported, because
    // that one may be decided before all its turns are on screen.
    EXPECT_TRUE(static_cast<size_t>(screens.Turns) == turns || scene.Get<TestReporter>().Reports > 0);
    EXPECT_EQ(screens.Victory.has_value(), again.Winner == -1);
    // Exactly one outcome is allowed: this fails when neither screen was shown and also when both
    // were.
    EXPECT_EQ(screens.Victory.has_value(), screens.Defeats == 0);
    if (screens.Victory) {
        EXPECT_EQ(screens.Victory->SkillInputs, casts);
        EXPECT_EQ(screens.Victory->BattleSeed, manager.Info->BattleSeed);
        EXPECT_GT(screens.Victory->CombatPoint, 0);
    }
}

// Returns false if the battle is still going when the frames run out. With 0 frames it only tells
// the present state.
bool Fight(BattleScene& scene, int frames = 100'000) {
    while (scene.State() != State::Done && frames-- > 0) scene.Frame();
    return scene.State() == State::Done;
}

}  // namespace

TEST(BattleScreen, ShowsRandomBattlesToTheirEnd) {
    for (int number = 0; number < 100; ++number) {
        SCOPED_TRACE(number);
        BattleScene scene(ForScreen(RandomBattle(BattleScene::Catalogue(), number)));
        scene.Get<BattleSceneInput>().SetAuto(number % 2 == 0);
        // Labels last 0, 4 or 8 frames: number 5 gives 5 % 3 * 4 = 8. How long they last must not
        // change the battle.
        scene.Get<TestNumbers>().FramesPerLabel = number % 3 * 4;
        ASSERT_TRUE(Fight(scene));
        EXPECT_EQ(scene.Get<TestReporter>().Reports, 0);
        ExpectSameBattle(scene);
        for (const auto& avatar : scene.Get<TestStage>().Avatars)
            if (avatar && !avatar->IsDeath) EXPECT_TRUE(avatar->Buffs.empty());  // all end with the battle
    }
}

TEST(BattleScreen, CastsWhenThePlayerSaysSo) {
    int casts = 0;
    for (int number = 0; number < 20; ++number) {
        BattleScene scene(ForScreen(RandomBattle(BattleScene::Catalogue(), number)));
        auto& input = scene.Get<BattleSceneInput>();
        input.SetAuto(false);
        for (int frame = 0; scene.State() != State::Done; ++frame) {
            // Asks for slots 0 to 5 in turn, at frames 0, 50 and so on up to 250, and for slot 0
            // again at frame 300.
            if (frame % 50 == 0) input.SetCasting(frame / 50 % 6);
            scene.Frame();
        }
        ExpectSameBattle(scene);
        for (const auto& round : input.GetRecordedInputs(scene.Get<TestBattleManager>().Result.TotalRound))
            casts += static_cast<int>(std::count_if(round.begin(), round.end(), [](int slot) { return slot < 6; }));
    }
    // Without casts the comparison above would prove nothing about them, so there must be more
    // than one per battle on average.
    EXPECT_GT(casts, 20);
}

TEST(BattleScreen, DecidesABattleThatGotStuck) {
    ExpectErrorLine("got stuck");
    BattleScene scene(ForScreen(RandomBattle(BattleScene::Catalogue(), 3)));
    while (scene.State() != State::Action) scene.Frame();
    for (auto& avatar : scene.Get<TestStage>().Avatars)
        if (avatar) avatar->HoldsBack = true;
    // These are 29 seconds at a time scale of 1, during which the held attacks must not yet be
    // reported.
    for (int i = 0; i < 290; ++i) scene.Frame();
    EXPECT_EQ(scene.Get<TestReporter>().Reports, 0);
    ASSERT_TRUE(Fight(scene, 2000));
    EXPECT_EQ(scene.Get<TestReporter>().Reports, 1);
    ExpectSameBattle(scene);
    int turns = scene.Get<TestScreens>().Turns;
    // Lets the held attacks end after the battle was decided. Such late ends must neither show
    // another turn nor leave Done.
    for (auto& avatar : scene.Get<TestStage>().Avatars)
        if (avatar && avatar->Command) avatar->Command->ExecuteOnDone();
    for (int i = 0; i < 100; ++i) scene.Frame();
    EXPECT_EQ(scene.State(), State::Done);
    EXPECT_EQ(scene.Get<TestScreens>().Turns, turns);
}

TEST(BattleScreen, WaitsForThePartyAndForTheTutorial) {
    // A campaign battle stays in Select until OnBattleStart is called, whereas the simulator
    // battles of the other tests start by themselves.
    BattleScene scene(ForScreen(RandomBattle(BattleScene::Catalogue(), 5)), BattleType::Campaign);
    auto& screens = scene.Get<TestScreens>();
    for (int i = 0; i < 10; ++i) scene.Frame();
    EXPECT_EQ(scene.State(), State::Select);
    screens.OnBattleStart();
    for (int i = 0; i < 20; ++i) scene.Frame();
    EXPECT_EQ(scene.State(), State::Action);
    EXPECT_TRUE(scene.Get<BattleScreenController>().IsBattleOngoing());

    scene.Get<SignalManager>().Fire(ForcePauseSignal());
    int turns = screens.Turns;
    for (int i = 0; i < 100; ++i) scene.Frame();
    EXPECT_EQ(screens.Turns, turns);
    scene.Get<SignalManager>().Fire(ForceResumeSignal());
    EXPECT_TRUE(Fight(scene));
}
