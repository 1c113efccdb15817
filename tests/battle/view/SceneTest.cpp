/*
 * Plays battles in the client's real scene and holds what was shown against the simulation. The
 * tests open a battle through SceneTest, run frames and disturb it, and then ExpectSameBattle
 * generates it again from its setup and the recorded casts and compares the logs. Confirmed links
 * the two halves: the win handler given in Open fills it and ExpectSameBattle reads it, so it has
 * to be empty when a battle starts. The parameter, from 0 to 9, splits the seeds and heroes into
 * tenths.
 */
#include "BattleClient.h"
#include "battle/view/AnimationCommand.h"
#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleUiHandler.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Lifecycle.h"
#include "engine/Time.h"
#include "engine/World.h"
#include "simulation/BattleGenerator.h"

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

struct SceneTest : BattleClient, testing::WithParamInterface<int> {
    // Holds the result of a win and stays empty after a loss. A test that plays several battles
    // resets it before each, or an earlier win would pass for one in a later battle.
    std::optional<BattleConfirmResult> Confirmed;

    void Open(std::shared_ptr<FrontBattleInfo> info) {
        BattleClient::Open(std::move(info),
            {.BattleType = BattleType::Simulator,
                .OnBattleWon = {&Get<BattleManager>(),
                    [this](const BattleConfirmResult& result, ShowRewardCallback) { Confirmed = result; }}});
    }

    // The record on screen is the one that the simulation gives from the same setup and the casts that were sent.
    void ExpectSameBattle(const FrontBattleInfo& info) {
        // Leaves only this helper when the battle hit the frame limit, so the calling loop still
        // goes on to its next seed.
        ASSERT_EQ(State(), BattleScreenController::State::Done);
        const BattleResult& result = Get<BattleManager>().LastBattleResult();
        SkillInputs casts = InScene<BattleSceneInput>().GetRecordedInputs(result.TotalRound);
        BattleInputReplay replay(casts);
        BattleResult again = BattleGenerator(Get<const BattleSettings>()).Generate(info, &replay);
        EXPECT_EQ(PrintLog(*result.BattleChronicle), PrintLog(*again.BattleChronicle));
        // Gives the win handler and the avatars 120 frames to finish before both are looked at.
        Run(120);
        // Only a Winner of -1 goes with a confirmed win. After a loss the next check compares the
        // casts with themselves and holds.
        ASSERT_EQ(Confirmed.has_value(), again.Winner == -1);
        EXPECT_EQ(Confirmed ? Confirmed->SkillInputs : casts, casts);

        // Whoever lives stands at his place again, as large and bright as before.
        for (const auto& avatar : InScene<BattleAvatarManager>().BattleAvatars) {
            // The fallen must be switched off, and their place, size and light are then not
            // checked.
            EXPECT_EQ(avatar->Object().IsActive(), !avatar->IsDeath) << avatar->Idx;
            if (avatar->IsDeath) continue;
            EXPECT_LT(avatar->Object().Position().Length(), 0.01f) << avatar->Idx;
            EXPECT_EQ(avatar->Object().Scale(), Vector3(1, 1, 1)) << avatar->Idx;
            EXPECT_EQ(avatar->Handler()->SpriteRenderer->Brightness, 1) << avatar->Idx;
            EXPECT_TRUE(avatar->GetAllBuffsApplied().empty()) << avatar->Idx;
        }
    }
};

}  // namespace

// An error line tells of every battle that got stuck.
TEST_P(SceneTest, PlaysRandomBattlesAtFullSpeed) {
    // Parameter 3 plays seeds 30 to 39, so the ten parameters together cover 0 to 99.
    for (int seed = GetParam() * 10; seed < GetParam() * 10 + 10; ++seed) {
        SCOPED_TRACE(seed);
        Confirmed.reset();
        auto info = RandomSides(seed);
        Open(info);
        // The limit turns a battle that never ends into a failed state check instead of an endless
        // loop.
        for (int frame = 0; frame < 40'000 && State() != BattleScreenController::State::Done; ++frame) {
            if (frame == 0) InScene<BattleUiHandler>().SetBattleSpeed(BattleSpeed::Quadruple, true, false);
            Run(1);
        }
        ExpectSameBattle(*info);
    }
}

// Casts, speed changes, auto play and pauses come at different intervals, so they overlap in
// changing ways during a battle. Only the casts may influence the outcome, and those are replayed.
TEST_P(SceneTest, PlaysTheSameBattleWhateverThePlayerDoes) {
    int seed = GetParam();
    auto info = RandomSides(seed);
    Open(info);
    auto& screen = InScene<BattleUiHandler>();
    screen.ChangeAuto(false);
    // The added 1 keeps seeds 0 and 1 apart, as this generator turns a seed of 0 into 1.
    std::minstd_rand random(static_cast<unsigned>(seed) + 1);
    for (int frame = 0; frame < 60'000 && State() != BattleScreenController::State::Done; ++frame) {
        if (frame % 40 == 0) InScene<BattleSceneInput>().SetCasting(static_cast<int>(random() % 6));
        // Only odd seeds change speed: frames 100, 600, 1100 and 1600 give the values 0, 1, 2 and
        // 3, and frame 2100 starts again at 0.
        if (frame % 500 == 100 && seed % 2)
            screen.SetBattleSpeed(static_cast<BattleSpeed>(frame / 500 % 4), true, false);
        if (frame % 700 == 300) screen.ChangeAuto(frame / 700 % 2);
        if (frame % 900 == 600) {
            // Frame 600 pauses the app, frame 1500 takes its focus away, frame 2400 pauses it
            // again. Either way the time scale must drop to 0 at once.
            frame % 1800 == 600 ? Get<Lifecycle>().Paused(true) : Get<Lifecycle>().Focused(false);
            EXPECT_EQ(Get<Engine::Time>().Scale, 0);
        }
        if (frame % 900 == 650) screen.SetBattleSpeed(BattleSpeed::Normal, true, false);
        Run(1);
    }
    ExpectSameBattle(*info);
}

// The same battle is opened ten times and dropped after 50, 97 and so on up to 473 frames, when
// the next one is opened over it. Nothing is compared, since getting through without an error is
// the test.
TEST_P(SceneTest, CanBeLeftAtAnyMoment) {
    for (int i = 0; i < 10; ++i) {
        Open(RandomSides(GetParam()));
        Run(50 + 47 * i);
    }
}

// From either side and at speeds 1 and 4: at least one hit, and then one end.
TEST_P(SceneTest, EveryHeroStrikesAndCasts) {
    const auto& heroes = Get<const AllHeroesPreset>().HeroList;
    Get<TutorialManager>().BeginTutorial();  // which may hold the battle
    for (size_t i = static_cast<size_t>(GetParam()); i < heroes.size(); i += 10) {
        auto info = std::make_shared<FrontBattleInfo>(1);
        for (int slot : {0, 1, 7, 8}) Add(*info, slot, *heroes[i]);
        // Simulated beforehand, only to obtain real action logs to perform. The map below points
        // into its result, so it has to live as long as the loops that use them.
        BattleGeneratable battle(*info, nullptr, Get<const BattleSettings>());
        battle.GenerateBattle();
        Open(info);
        // Holds the scene's own battle, so that its turns don't mix with the actions started by
        // hand below.
        Get<SignalManager>().Fire(ForcePauseSignal());
        Run(200);  // a turn may have begun
        auto& stage = InScene<IBattleStage>();
        auto& player = InScene<BattlePlayer>();
        for (int wait = 0; wait < 600 && !stage.IsReady(); ++wait) Run(1);

        std::map<std::tuple<int, BattleActionType>, const BattleActionLog*> actions;
        for (const BattleRound* round : battle.GetResult().BattleChronicle->Rounds)
            for (const BattleTurn* turn : round->Turns)
                if (!turn->Action.Incidents.empty())
                    actions.try_emplace({SideOf(turn->Action.ActorIdx), turn->Action.ActionType}, &turn->Action);
        // Four are two sides times an attack and a cast. For each pair try_emplace keeps the first
        // action that has incidents, which is also why reading the first incident below is
        // possible.
        EXPECT_EQ(actions.size(), 4u) << heroes[i]->HeroData.Name;
        for (float speed : {1.f, 4.f})
            for (const auto& [key, action] : actions) {
                SCOPED_TRACE(Format("{} {} {} at speed {}", heroes[i]->HeroData.Name, NameOf(action->ActionType),
                    action->ActorIdx, speed));
                Get<Engine::Time>().Scale = speed;
                int hits = 0, ends = 0, target = (*action->Incidents.begin()).Receivers[0];
                auto placeOf = [&](int slot) { return stage.GetCharacterParent(slot)->WorldPosition(); };
                // A hit counts only while no end has come, so one that arrives after the end can't
                // satisfy the test.
                auto command = std::make_shared<const AnimationCommand>(
                    placeOf(action->ActorIdx) + player.GetProjectileVFXSpawnPosOffset(action->ActorIdx),
                    placeOf(target) + player.GetHitVFXSpawnPosOffset(target), stage.GetCharacterParent(target),
                    action->AttackType, Callback<float, bool>{&player, [&](float, bool) { hits += ends == 0; }},
                    Callback<>{&player, [&] { ++ends; }});
                if (action->ActionType == BattleActionType::Attack)
                    stage.GetBattleAvatar(action->ActorIdx)->DoAttack(command);
                else
                    stage.StartSkillSequence(*action, command);
                for (int frame = 0; frame < 1200 && ends == 0; ++frame) Run(1);
                // Goes on for 30 frames after the first end, so that a second one would be counted
                // too.
                Run(30);
                EXPECT_GE(hits, 1);
                EXPECT_EQ(ends, 1);
            }
        // Sets the speed back from 4 before the next hero's battle is opened.
        Get<Engine::Time>().Scale = 1;
    }
}

INSTANTIATE_TEST_SUITE_P(Tenth, SceneTest, testing::Range(0, 10));
