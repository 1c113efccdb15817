#include "../ErrorLines.h"
#include "engine/Animator.h"
#include "engine/Application.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string diary;

class Actor : public Component {
    COMPONENT(Actor, Component)
public:
    void Say(const std::string& text) { diary += text + " "; }
    void Hide() {
        Say("hidden");
        Object().SetActive(false);
    }
    void AnimEventOnUiAnimationDone() { Say("done"); }
    void Reappear() {
        Object().SetActive(false);
        Object().SetActive(true);
    }
    void Show() { Animator::Trigger(Object().Get<Animator>(), "Show"); }
    void Grow(float size) { diary += std::to_string(static_cast<int>(size)) + " "; }
    float Glow = 3;

    Callback<> InLateUpdate;

protected:
    void LateUpdate() override { InLateUpdate.RunOnce(); }
};
DEFINE_COMPONENT(Actor, FIELDS(Glow), EVENTS(Say, Hide, AnimEventOnUiAnimationDone, Reappear, Show, Grow))

struct AnimatorTest : testing::Test {
    std::string Folder = testing::TempDir() + "animator-test";
    Application App{
        {.Device = std::make_shared<SdlGraphics>(72, 128), .ContentFolders = {Folder, SOURCE_DIR "/assets"}}};
    SceneObject& Root = App.Get<Scenes>().Lasting().AddRoot("Root");
    SceneObject& Child = Root.AddChild("Child");
    Actor& Player = Root.Add<Actor>();

    void SetUp() override { diary.clear(); }
    Animator& Play(const std::string& name, const std::string& states) {
        std::filesystem::create_directories(Folder + "/clips");
        std::ofstream(Folder + "/clips/" + name + ".json") << R"({ "states": )" << states << "}";
        auto& animator = Root.Add<Animator>();
        animator.SetController(name);
        return animator;
    }
    std::string Diary() { return std::exchange(diary, {}); }
};

TEST_F(AnimatorTest, EveryEventIsFiredOnceAndInOrderHoweverLongAFrameIs) {
    Animator& animator = Play("events", R"({
        "Rest": {},
        "In": { "on": "Go", "then": "Next", "events": [[0, "Say", "start"], [0.2, "Say", "b"], [0.1, "Grow", 7]] },
        "Next": { "length": 0.3, "then": "Turn", "events": [[0, "Say", "next"], [0.3, "Say", "end"]] },
        "Turn": { "length": 0.5, "loop": true, "events": [[0.25, "Say", "turn"]] } })");
    for (double step : {0.01, 0.07, 2.0}) {
        animator.SetTrigger("Go");
        App.Frame(step);  // its time had passed before
        EXPECT_EQ(Diary(), "start ");
        App.Run(2, step);
        EXPECT_EQ(Diary(), "7 b next end turn turn turn ") << step;
        Root.SetActive(false);
        Root.SetActive(true);
        App.Frame(step);
    }
}

TEST_F(AnimatorTest, AnEventMayChangeEndOrRestartTheMachine) {
    Animator& animator = Play("change", R"({
        "Rest": {},
        "Leave": { "on": "Leave", "events": [[0.1, "Hide"], [0.2, "Say", "never"]] },
        "Again": { "on": "Again", "events": [[0.1, "Reappear"], [0.2, "Say", "never"]] },
        "Ask": { "on": "Ask", "events": [[0.1, "Show"], [0.2, "Say", "never"]] },
        "Shown": { "on": "Show", "from": "Ask", "events": [[0.1, "Say", "shown"]] } })");
    auto run = [&](const char* trigger) {
        Root.SetActive(true);
        EXPECT_TRUE(animator.SetTrigger(trigger));
        App.Frame(0);
        App.Run(1, 1);
        return Diary();
    };
    EXPECT_EQ(run("Leave"), "hidden ");
    EXPECT_FALSE(animator.SetTrigger("Leave"));
    EXPECT_EQ(run("Again"), "");
    EXPECT_EQ(animator.CurrentState().Text, "Rest");
    EXPECT_EQ(run("Ask"), "shown ");
}

TEST_F(AnimatorTest, TriggersWaitForAStateThatTakesThem) {
    Animator& animator = Play("figure", R"({
        "Idle": { "on": ["Wake", "Thaw"], "from": ["Stunned", "Frozen"] },
        "Stunned": { "on": "Stun", "from": "Idle" },
        "Frozen": { "on": "Freeze", "from": "Idle" },
        "Strike": { "on": "Strike", "from": ["Idle", "Stunned"], "length": 0.2, "then": "Idle" },
        "Blink": { "on": "Blink", "from": ["Idle", "Stunned", "Blink"], "length": 0.1, "then": "back" },
        "Dark": { "when": { "Light": 2 } },
        "Dead": { "on": "Die", "when": { "IsMortal": true } } })");
    auto after = [&](std::initializer_list<const char*> triggers, double seconds = 0) {
        for (const char* trigger : triggers) animator.SetTrigger(trigger);
        App.Frame(0);
        App.Run(seconds, 0.05);
        return std::string(animator.CurrentState().Text);
    };
    EXPECT_EQ(after({"Strike"}), "Strike");
    EXPECT_FLOAT_EQ(animator.ClipLength(), 0.2f);
    EXPECT_EQ(after({"Stun"}, 0.1), "Strike");
    EXPECT_EQ(after({}, 0.1), "Stunned");
    EXPECT_EQ(after({"Blink"}), "Blink");
    EXPECT_EQ(after({"Blink"}), "Blink");  // once more doesn't make it lead back to itself
    EXPECT_EQ(after({"Freeze"}, 0.1), "Stunned");
    animator.ResetTrigger("Freeze");
    EXPECT_EQ(after({"Wake"}), "Idle");
    EXPECT_EQ(after({"Die"}), "Idle");
    animator.SetBool("IsMortal", true);
    EXPECT_EQ(after({}), "Dead");
    animator.SetInt("Light", 2);
    EXPECT_EQ(after({}), "Dark");

    int32_t state = animator.CurrentState().Hash;
    animator.SetKeepsState(true);
    Root.SetActive(false);
    Root.SetActive(true);
    EXPECT_EQ(animator.CurrentState(), state);
    animator.SetKeepsState(false);
    Root.SetActive(false);
    Root.SetActive(true);
    EXPECT_EQ(animator.CurrentState(), "Idle");
    EXPECT_EQ(animator.GetInt("Light"), 0);
    animator.Play(state);
    EXPECT_EQ(after({}), "Dark");
}

TEST_F(AnimatorTest, ClipsChangeWhatTheyFindAndGiveItBack) {
    Child.SetPosition({100, 10});
    Child.SetScale({-2, 2, 2});
    Animator& animator = Play("label", R"({
        "Rest": {},
        "Rise": { "on": "Rise", "length": 1, "tracks": {
            "Child": { "position": [[0, [0, 0]], [1, [0, 60]]], "scale": 1.5, "active": [[0, true], [0.9, false]] },
            "Nobody?": { "opacity": 0 },
            "": { "Actor.Glow": [[0, 0], [0.5, 8]] } } },
        "Slow": { "on": "Slow", "blend": 1, "tracks": { "Child": { "position": [0, 40] } } } })");
    animator.SetTrigger("Rise");
    App.Frame(0);
    App.Run(0.25, 0.25);
    EXPECT_EQ(Child.Position(), Vector3(100, 25));
    EXPECT_EQ(Child.Scale(), Vector3(-3, 3, 3));
    EXPECT_EQ(Player.Glow, 4);
    Child.SetPosition({300, 25});  // other code moves it, and it goes on from there
    App.Run(0.75, 0.25);
    EXPECT_EQ(Child.Position(), Vector3(300, 70));
    EXPECT_FALSE(Child.IsActive());

    animator.SetTrigger("Slow");
    App.Frame(0);
    App.Run(0.5, 0.25);
    EXPECT_EQ(Child.Position(), Vector3(300, 60));
    EXPECT_EQ(Child.Scale(), Vector3(-2.5f, 2.5f, 2.5f));
    EXPECT_TRUE(Child.IsActive());
    Root.SetActive(false);
    EXPECT_EQ(Child.Position(), Vector3(300, 10));
    EXPECT_EQ(Child.Scale(), Vector3(-2, 2, 2));
    EXPECT_EQ(Player.Glow, 3);
}

TEST_F(AnimatorTest, ACopyOfWhatIsJustPoppingUpGrowsToItsFullSize) {
    std::filesystem::create_directories(Folder + "/layouts");
    std::ofstream(Folder + "/layouts/cell.json") << R"({ "name": "Cell", "clips": "pop", "scale": 2 })";
    SceneObject* cell = App.Get<Layouts>().Build("cell", Root);
    cell->SetPosition({50, 0});
    App.Frame(0.01);
    EXPECT_EQ(cell->Scale().X, 0);
    SceneObject* copy = App.Get<Layouts>().Copy(*cell, Root);
    App.Run(1);
    EXPECT_EQ(copy->Scale(), Vector3(2, 2, 2));
    EXPECT_EQ(copy->Position(), Vector3(50, 0));
}

TEST_F(AnimatorTest, NothingIsDrawnInItsOldStateFirst) {
    Animator& animator = Play("late", R"({
        "Rest": {},
        "In": { "on": "In", "tracks": { "Child": { "scale": [[0, 0], [1, 1]] } } } })");
    App.Frame(0.1);
    Player.InLateUpdate = {&Player, [&] { animator.SetTrigger("In"); }};
    App.Frame(0.1);
    EXPECT_EQ(Child.Scale(), Vector3());
}

TEST_F(AnimatorTest, TheSharedClipsReportThatAViewHasComeAndHideItWhenItGoes) {
    Child.Name = "Panel";
    auto& animator = Root.Add<Animator>();
    for (const char* clips : {"popup", "screen", "panel"}) {
        Root.SetActive(true);
        animator.SetController(clips);
        animator.SetTrigger("Fade In");
        App.Run(0.4);
        EXPECT_EQ(Diary(), "done ") << clips;
        EXPECT_EQ(Root.Opacity * Child.Opacity, 1);
        animator.SetTrigger("Fade Out");
        App.Run(0.4);
        EXPECT_EQ(Diary(), "hidden ") << clips;
    }
}

TEST_F(AnimatorTest, AFileMayChangeStatesOfAnother) {
    Play("walks", R"({
        "Stands": { "then": "Goes", "events": [[0.1, "Say", "up"]] },
        "Goes": { "then": "Stands", "events": [[0, "Say", "walks"], [1, "Say", "far"]] } })");
    Animator& second = Play(
        "runs", R"({ "Goes": { "then": "Rests", "events": [[0, "Say", "runs"]] }, "Rests": {} }, "from": "walks")");
    App.Run(0.5);
    EXPECT_EQ(Diary(), "up walks up runs ");
    second.SetController("walks");
    App.Run(0.5);
    EXPECT_EQ(Diary(), "up walks ");
}

TEST_F(AnimatorTest, WhatNothingAnswersIsAnErrorLine) {
    ExpectErrorLine("Root has no \"Nobody\" to animate");
    Animator& animator = Play("faults", R"({
        "Rest": { "tracks": { "Nobody": { "scale": 1 } }, "events": [[0, "Fly"]] } })");
    ExpectErrorLine("an event lies behind the clip's end");
    Play("short", R"({ "Rest": { "length": 1, "events": [[2, "Say"]] } })");
    ExpectErrorLine("nothing on Root answers the event Fly");
    App.Frame(0.1);
    ExpectErrorLine("has no parameter \"Jump\"");
    EXPECT_FALSE(Animator::Trigger(&animator, "Jump"));
    EXPECT_FALSE(Animator::Trigger(nullptr, "Jump"));
}

}  // namespace
