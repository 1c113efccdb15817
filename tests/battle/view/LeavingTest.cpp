// A battle is held, ends, and is left, with a player who is quick on the back key.

#include "BattleClient.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/CharacterDisplayView.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/TurnDisplayHandler.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/widgets/Text.h"
#include "records/Rewards.h"

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

struct LeavingTest : BattleClient {
    int Done = 0, Closed = 0;
    bool HoldsAnswer = false;
    Callback<> Answer;  // of the mode to a result, while it is held

    // Six against six that begin at once, ours with this share of their energy.
    void Begin(int ourLevel, int theirLevel, float energy = 0) {
        auto info = RandomSides(1, ourLevel, 0, 5);
        auto theirs = RandomSides(2, theirLevel, 6, 11);
        for (int slot = 0; slot < 6; ++slot) info->SetModifier(slot, HeroInfoModifier{1, energy});
        for (int slot = 6; slot < SlotCount; ++slot)
            static_cast<BattleInfo&>(*info).Add(theirs->GetParticipant(slot), slot);
        Open(info, {.BattleType = BattleType::Simulator,
                       .ReturnScreen = "Main",
                       .OnBattleDone = {&Get<BattleManager>(), [this](Callback<> leave) { ++Done, leave(); }},
                       .OnBattleWon = {&Get<BattleManager>(),
                           [this](const BattleConfirmResult&, ShowRewardCallback show) {
                               auto gold = std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 5);
                               Hold({&Get<BattleManager>(), [show, gold] { show({gold}); }});
                           }},
                       .OnBattleLost = {&Get<BattleManager>(), [this](Callback<> done) { Hold(done); }},
                       .OnBattleClose = {&Get<BattleManager>(), [this] { ++Closed; }}});
    }
    void Hold(Callback<> answer) {
        Answer = std::move(answer);
        if (!HoldsAnswer) Answer();
    }
    void Fight() {
        InScene<BattleUiHandler>().SetBattleSpeed(BattleSpeed::Quadruple, true, false);
        ASSERT_TRUE(Hand.WaitUntil([this] { return State() == BattleScreenController::State::Done; }, 400));
    }
};

TEST_F(LeavingTest, WhoeverLeavesFirstLeavesAlone) {
    struct {
        int OurLevel, TheirLevel;
        const char* Button;
        int Done;
    } ways[] = {{60, 1, "Victory/Continue", 1}, {1, 60, "Defeat/Back", 1}, {1, 60, "Defeat/Again", 0}};
    for (const auto& way : ways) {
        SCOPED_TRACE(way.Button);
        Done = Closed = 0;
        Begin(way.OurLevel, way.TheirLevel);
        Fight();
        ASSERT_TRUE(Hand.WaitFor(way.Button));
        Run(150);
        Look(std::string("end-") + (way.Button[0] == 'V' ? "victory" : "defeat"));
        ASSERT_TRUE(Hand.Tap(way.Button));
        for (Ref<BattleUiHandler> screen = &InScene<BattleUiHandler>(); screen;) {
            Hand.PressBack();
            Run(3);
        }
        Run(60);
        EXPECT_EQ(Done, way.Done);
        EXPECT_EQ(Closed, way.Done);
    }
}

TEST_F(LeavingTest, TheBackKeyLeavesAResultAsItsButtonDoes) {
    HoldsAnswer = true;
    for (auto [ourLevel, theirLevel] : {std::pair{60, 1}, {1, 60}}) {
        Done = Closed = 0;
        Begin(ourLevel, theirLevel);
        InScene<BattleUiHandler>().AllowPause(false);  // as against others
        InScene<BattleUiHandler>().BeginBattle();
        Fight();
        auto pressOften = [this] {
            for (int i = 0; i < 60; ++i) {
                Hand.PressBack();
                Run(2);
            }
        };
        pressOften();
        EXPECT_FALSE(InScene<BattleUiHandler>().IsLeft());
        Answer();
        Run(1);
        EXPECT_EQ(Hand.Find("Cells/Slot/Root/Amount") != nullptr, ourLevel > theirLevel);
        pressOften();
        EXPECT_EQ(Done, 1);
        EXPECT_EQ(Closed, 1);
    }
}

TEST_F(LeavingTest, TheMenuStaysWithAHeldBattle) {
    Get<Device>().SetAwake(false);
    Begin(40, 40);
    InScene<BattleUiHandler>().SetBattleSpeed(BattleSpeed::Pause, true, false);  // before the first round
    Run(30);
    Hand.PressBack();
    EXPECT_FALSE(InScene<BattleUiHandler>().IsLeft());
    EXPECT_EQ(Get<Engine::Time>().Scale, 1);
    EXPECT_TRUE(dynamic_cast<SimulatedDevice&>(Get<Device>()).IsAwake);
    ASSERT_TRUE(Hand.WaitUntil([this] { return State() == BattleScreenController::State::Action; }));
    for (int presses : {1, 2, 2}) {  // a quick second press holds it again
        for (int i = 0; i < presses; ++i) {
            Hand.PressBack();
            Run(2);
        }
        Run(60);
        EXPECT_EQ(Get<Engine::Time>().Scale, 0);
        EXPECT_TRUE(Hand.Find("Pause/Panel/Resume"));
    }
    const auto& skill = *Get<SkillDataLibrary>().TryGetSkillFrontData("0691");
    for (bool isDimmed : {true, false}) {
        InScene<SkillDisplayManager>().ShowZoomInSkillName(skill);
        EXPECT_EQ(Hand.Find("SkillNames/Behind") != nullptr, isDimmed);
        InScene<SkillDisplayManager>().EndZoomInSkillName();
        ASSERT_TRUE(Hand.Tap("Panel/SkillBackdrop/Switch"));
    }
    ASSERT_TRUE(Hand.Tap("Pause/Panel/Resume"));
    EXPECT_EQ(Get<Engine::Time>().Scale, 1);
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Pause/Panel"); }));

    auto& round = *Hand.Find("Header/Round/Text")->Get<Text>();
    ASSERT_TRUE(Hand.WaitUntil([&] { return round.Value()[0] == '2'; }, 200));
    Run(30);
    auto next = Hand.Find("Turns/Queue")->GetAllBelow<TurnBoxHandler>();
    EXPECT_EQ(std::ranges::count_if(next, [](auto* box) { return box->Object().Opacity > 0; }), 6);
}

TEST_F(LeavingTest, WhoBeginsWithFullEnergyLooksReady) {
    Get<Settings>().SetInt("autoplay", 0);
    Begin(40, 40, 1);
    ASSERT_TRUE(Hand.WaitFor("Portrait3/Root/Moves/Card/Skill/Icon"));
    Run(60);
    Look("ready");
    auto* portrait = Hand.Find("Portrait3/Root")->Get<Animator>();
    EXPECT_EQ(portrait->CurrentState().Text, "Ready");
    auto& input = InScene<BattleSceneInput>();
    EXPECT_FALSE(input.IsSkillAvailable(3, 0));  // until the player says so
    Hand.Tap("Portrait3/Root");
    Run(5);
    Look("ordered");
    EXPECT_EQ(portrait->CurrentState().Text, "Ordered");
    EXPECT_TRUE(input.IsSkillAvailable(3, 0) && !input.IsSkillAvailable(0, 0));
    for (bool isAuto : {true, false}) {
        ASSERT_TRUE(Hand.Tap("Header/Auto"));
        EXPECT_EQ(input.IsAutoMode(), isAuto);
    }

    // An enemy takes the energy; when it is back, the skill can be ordered anew.
    Get<SignalManager>().Fire(ForcePauseSignal());
    auto* view = InScene<BattleUiHandler>().GetCharacterDisplayView(3);
    for (float energy : {0.5f, 1.f}) view->UpdateValue(1, energy);
    Run(30);
    EXPECT_EQ(portrait->CurrentState().Text, "Ready");
    Hand.Tap("Portrait3/Root");
    Run(5);
    EXPECT_EQ(portrait->CurrentState().Text, "Ordered");
    Get<SignalManager>().Fire(ForceResumeSignal());
    for (bool isShown : {true, false}) {  // the skill's great name
        EXPECT_TRUE(Hand.WaitUntil([&] { return InScene<SkillDisplayManager>().IsPlayingAnimation() == isShown; }, 60));
        EXPECT_TRUE(Hand.WaitUntil([&] { return (Hand.Find("SkillNames/Shout")->Opacity > 0) == isShown; }, 1));
    }
}

TEST_F(LeavingTest, WhatIsToldOfOneHeroCanBeRead) {
    Begin(40, 40);
    ASSERT_TRUE(Hand.WaitUntil([this] { return State() == BattleScreenController::State::Action; }));
    Run(60);  // until the curtain is gone
    auto& numbers = InScene<BattleNumberManager>();
    auto& signs = InScene<BattleBuffManager>();
    using enum BattleIncidentType;
    for (int slot : {5, 11}) {  // those at the screen's sides
        Vector3 place = InScene<PositionMarker>().GetCharacterParent(slot)->WorldPosition();
        std::vector<SceneObject*> labels;
        const BattleNumber told[] = {
            {.IncidentType = Damage, .Value = 123'456, .DamageOrHealIncident = true, .IsCrit = true},
            {.IncidentType = Damage, .Value = 35, .DamageOrHealIncident = true},
            {.IncidentType = Heal, .Value = 460, .DamageOrHealIncident = true},
            {.BuffEffectType = BuffEffectType::Petrify, .Status = DamageStatus::Inflict}};
        for (const BattleNumber& number : told)
            labels.push_back(
                dynamic_cast<BattleNumberAnimHandler&>(*numbers.ShowBattleNumber(number, place)).Object().Parent());
        for (BuffEffectType buff : {BuffEffectType::SpeedDown, BuffEffectType::BlockDown}) {
            BattleBuffHandler* sign = signs.PresetBuff(buff, place);
            sign->Show();
            labels.push_back(&sign->Object());
        }
        Run(2);
        Look(Format("labels-{}", slot));
        for (size_t i = 0; i < labels.size(); ++i) {
            for (size_t k = 0; k < i; ++k)
                EXPECT_GE(std::abs(labels[i]->WorldPosition().Y - labels[k]->WorldPosition().Y), 35) << i << " " << k;
            float x = labels[i]->WorldPosition().X;
            EXPECT_GT(std::min(x, 720 - x), 30) << i;
        }
    }

    Run(60);
    auto strike = [&](int slot) {
        auto shown = numbers.ShowBattleNumber({.IncidentType = Damage, .Value = 35, .DamageOrHealIncident = true},
            InScene<PositionMarker>().GetCharacterParent(slot)->WorldPosition());
        return dynamic_cast<BattleNumberAnimHandler&>(*shown).Object().Parent();
    };
    SceneObject* farther = strike(3);
    Run(1);
    for (int i = 0; i < 8; ++i) EXPECT_NE(strike(5), farther);  // it isn't in their way, so it stays
}

// What has to be read takes as long in a fast battle.
TEST_F(LeavingTest, TheFastestSpeedIsToldAndBarsStay) {
    Get<Settings>().SetInt(BattleViewTimescaleManager::BATTLE_SPEED_KEY, 2);
    Begin(40, 40);
    ASSERT_TRUE(Hand.WaitUntil([this] { return State() == BattleScreenController::State::Action; }));
    Get<TutorialManager>().BeginTutorial();  // which may hold the battle
    Get<SignalManager>().Fire(ForcePauseSignal());
    EXPECT_EQ(Get<Engine::Time>().Scale, 2);  // as the player has left it
    ASSERT_TRUE(Hand.Tap("Header/Speed"));
    EXPECT_EQ(Get<Engine::Time>().Scale, 4);
    EXPECT_TRUE(Hand.Find("SpeedNotice"));
    Run(600);  // the last blow is long over
    EXPECT_FALSE(Hand.Find("SpeedNotice"));

    SceneObject* bars = InScene<BattleBarManager>().Object().Find("Bars")->Children().front()->Find("Bars");
    Vector3 hero = InScene<PositionMarker>().GetCharacterParent(0)->WorldPosition();
    EXPECT_NEAR(bars->ScreenArea().Center().X, InScene<BattleCameraHandler>().MainCamera()->WorldToScreen(hero).X, 40);
    auto change = [this](float health) {
        InScene<BattleViewHeroState>().OnAvatarPointsValueChanged(0, 0, 0, health, 0.5f);
    };
    change(0.5f);
    Run(200);
    EXPECT_TRUE(bars->IsActive());
    Run(60);
    EXPECT_FALSE(bars->IsActive());
    change(0);
    Run(120);
    change(0);
    EXPECT_FALSE(bars->IsActive());  // the fallen have none

    auto& number = dynamic_cast<BattleNumberAnimHandler&>(*InScene<BattleNumberManager>().ShowBattleNumber(
        {.IncidentType = BattleIncidentType::Damage, .Value = 35, .DamageOrHealIncident = true}, {}));
    Run(20);
    EXPECT_TRUE(number.DoneAnimating());  // nobody waits for it
    EXPECT_TRUE(number.Object().IsActiveInHierarchy());
}

}  // namespace
