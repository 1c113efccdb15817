#include "engine/Application.h"
#include "engine/Graphic.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/Time.h"
#include "engine/Tweens.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct TweenTest : testing::Test {
    Application App{{.Device = std::make_shared<SdlGraphics>(72, 128)}};
    SceneObject& Thing = App.Get<Scenes>().Lasting().AddRoot("Thing");
    Tweens& Moves = App.Get<Tweens>();
    std::string Diary;

    Callback<> Note(std::string text) {
        return {&App.Get<Scenes>(), [this, text] { Diary += text + " "; }};
    }
    float X() const { return Thing.Position().X; }
};

TEST_F(TweenTest, RunOnTheirClockFromWhatTheyFind) {
    Tween slow = Moves.Move(Thing, {10, 0}, 1).With(Ease::Linear).After(0.5f).Then(Note("moved"));
    Moves.Change(
             Thing, [] { return 0.f; }, [this](float now) { Thing.SetScale({now, 1, 1}); }, 4, 4)
        .With(Ease::Linear)
        .InRealTime();
    App.Frame(0.1);  // which had passed before
    App.Run(0.4, 0.1);
    Thing.SetPosition({8, 0});
    App.Run(0.6, 0.1);
    EXPECT_NEAR(X(), 9, 0.01f);

    App.Get<Time>().Scale = 0;
    App.Run(1, 0.1);
    EXPECT_NEAR(X(), 9, 0.01f);
    EXPECT_NEAR(Thing.Scale().X, 2, 0.01f);
    EXPECT_TRUE(slow.IsRunning());
    App.Get<Time>().Scale = 2;
    App.Run(0.3, 0.1);
    EXPECT_FALSE(slow.IsRunning());
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(Diary, "moved ");
}

TEST_F(TweenTest, SequencesRunTheirPartsInOrderAlsoInALongFrame) {
    for (double step : {0.05, 5.0}) {
        Thing.SetPosition({});
        Tween tour = Moves.Sequence(Thing).Then(Note("end"));
        tour.Append(Note("start"));
        tour.Append(Moves.Move(Thing, {4, 0}, 0.5f).Then(Note("there")));
        tour.Join(Moves.Scale(Thing, {2, 2, 2}, 0.2f).Then(Note("grown")));
        tour.Wait(0.5f);
        tour.Append(Moves.Move(Thing, {1, 0}, 0.25f));
        tour.Insert(0.75f, Note("rest"));
        App.Run(0.9, 0.05);
        EXPECT_EQ(X(), 4);
        App.Run(5, step);
        EXPECT_EQ(X(), 1);
        EXPECT_EQ(std::exchange(Diary, {}), "start grown there rest end ");
    }
}

TEST_F(TweenTest, APartThatEndsWithItsSequenceIsOverToo) {
    for (float length : {0.1f, 0.9f, 1.8f}) {
        Tween tour = Moves.Sequence(Thing).Then(Note("end"));
        tour.Wait(0.3f).Append(Moves.Move(Thing, {1, 0}, length).Then(Note("there")));
        App.Run(3, 0.1);
        EXPECT_EQ(std::exchange(Diary, {}), "there end ") << length;
    }
}

TEST_F(TweenTest, ASequenceWithoutLengthGivesItsPartsBackOnce) {
    Moves.Sequence(Thing).Append(Moves.Move(Thing, {1, 0}, 0));
    App.Frame(0.1);
    Moves.Move(Thing, {4, 0}, 1);
    Moves.Scale(Thing, {2, 2, 2}, 1);
    Moves.Fade(Thing, 0.5f, 1);
    App.Run(2, 0.1);
    EXPECT_EQ(X(), 4);
    EXPECT_EQ(Thing.Scale().X, 2);
    EXPECT_EQ(Thing.Opacity, 0.5f);
}

TEST_F(TweenTest, RepeatFollowASpeedAndEndWithTheirTarget) {
    Moves.Move(Thing, {8, 0}, 1).With(Ease::Linear).Repeat(0, true);
    App.Frame(0);
    App.Run(100.25, 0.25);
    EXPECT_NEAR(X(), 2, 0.01f);
    App.Run(1, 0.25);
    EXPECT_NEAR(X(), 6, 0.01f);
    Moves.Kill(Thing);

    Tween shot = Moves.MoveInWorld(Thing, {6, 100}).AtSpeed(50).Named("shot").Then(Note("hit"));
    App.Frame(0);
    App.Run(1, 0.25);
    EXPECT_NEAR(Thing.Position().Y, 50, 0.01f);
    Moves.Pause("shot");
    App.Run(1, 0.25);
    EXPECT_NEAR(Thing.Position().Y, 50, 0.01f);
    Moves.Resume("shot");
    Thing.Destroy();
    App.Frame(0.1);
    App.Run(5, 0.25);
    EXPECT_FALSE(shot.IsRunning());
    EXPECT_EQ(Diary, "");
}

TEST_F(TweenTest, ShakesLeaveTheObjectWhereItWouldBeWithout) {
    Moves.Shake(Thing, {.Seconds = 0.35f, .Strength = {1, 0.5f, 0}, .Vibrato = 30});
    App.Run(0.1, 0.01);
    Moves.Shake(Thing, {.Seconds = 0.35f, .Strength = {1, 0.5f, 0}, .Vibrato = 30}).Named("second");
    float furthest = 0;
    for (int i = 0; i < 20; ++i) {
        App.Frame(0.01);
        furthest = std::max(furthest, Thing.Position().Length());
    }
    EXPECT_GT(furthest, 0.3f);
    EXPECT_LT(furthest, 2.3f);
    Moves.Kill("second");
    App.Run(0.1, 0.01);
    EXPECT_LT(Thing.Position().Length(), 0.0001f);
}

}  // namespace
