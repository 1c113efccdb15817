#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/CountingCanvas.h"
#include "engine/DoubleTap.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Pilot.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>
#include <set>

using namespace Engine;

namespace {

struct ScreenTest : testing::Test {
    Application App{{.Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/engine/assets", SOURCE_DIR "/assets"}}};
    Scene& Shown = Open("Choice");
    Service Owner;

    Scene& Open(std::string scene) {
        App.Get<Scenes>().Load(std::move(scene));
        App.Frame(0.016);
        return *App.Get<Scenes>().Active();
    }
    void Press(Vector2 place) { App.Get<Pointer>().Press(place); }
    void Release(Vector2 place) { App.Get<Pointer>().Release(place); }
};

TEST_F(ScreenTest, ATapCountsWhenPressedAndReleasedOnTheSameWidgetWithNothingInFront) {
    SceneObject* yes = Shown.Find("Screen/Choice/Panel/Yes");
    ASSERT_TRUE(yes);
    int taps = 0;
    yes->Get<Button>()->Clicked.Add({&Owner, [&taps] { ++taps; }});
    Vector2 middle = yes->ScreenArea().Center(), outside = middle - Vector2{300, 0};

    Press(middle);
    Release(middle + Vector2{5, 5});
    EXPECT_EQ(taps, 1);
    Press(middle);
    Release(outside);
    Press(outside);
    Release(middle);
    EXPECT_EQ(taps, 1);

    // What is on its way out catches taps, and hands them to nobody.
    EXPECT_FALSE(Pilot(App).Targets().empty());
    yes->Parent()->IsLeaving = true;
    Press(middle);
    Release(middle);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Pilot(App).Targets().empty());
    for (bool isActive : {false, true}) yes->Parent()->SetActive(isActive);  // it comes again
    EXPECT_FALSE(Pilot(App).Targets().empty());
    yes->Get<Button>()->Clicked.Set({&Owner, [] { throw std::runtime_error("no"); }});
    ExpectErrorLine("Button.OnPointer");
    Press(middle);
    Release(middle);

    SceneObject& cover = Shown.Find("Screen")->AddChild("Cover");
    cover.SetRect({{0, 0}, {1, 1}});
    auto& picture = cover.Add<Image>();
    yes->Get<Button>()->Clicked.Set({&Owner, [&taps] { ++taps; }});
    Press(middle);
    Release(middle);
    EXPECT_EQ(taps, 2);
    picture.CatchesPointers = true;
    Press(middle);
    Release(middle);
    EXPECT_EQ(taps, 2);
    cover.SetActive(false);
    yes->Get<Button>()->SetInteractable(false);
    Press(middle);
    Release(middle);
    EXPECT_EQ(taps, 2);
}

TEST_F(ScreenTest, TheSecondOfTwoTapsDoesntReachWhatTheFirstOneOpened) {
    SceneObject* yes = Shown.Find("Screen/Choice/Panel/Yes");
    SceneObject& cover = Shown.Find("Screen")->AddChild("Cover");
    cover.SetRect({{0, 0.1f}, {1, 1}});
    cover.Add<Image>().CatchesPointers = true;
    cover.SetActive(false);
    int closed = 0;
    yes->Get<Button>()->Clicked.Add({&Owner, [&cover] { cover.SetActive(true); }});
    cover.Add<Button>().Clicked.Add({&Owner, [&closed] { ++closed; }});
    auto tap = [this, middle = yes->ScreenArea().Center()] {
        App.Get<DoubleTap>().Press(middle);
        Release(middle);
    };
    App.Get<DoubleTap>().Press(yes->ScreenArea().Center());
    App.Get<DoubleTap>().Press({1, 1}, 1);  // the other thumb
    Release(yes->ScreenArea().Center());
    tap();
    App.Get<Pointer>().Release({1, 1}, 1);
    EXPECT_TRUE(cover.IsActive());
    EXPECT_EQ(closed, 0);
    App.Frame(0.5);
    tap();
    tap();  // on one and the same thing
    EXPECT_EQ(closed, 2);

    cover.Get<Button>()->IsCostly = true;
    cover.SetActive(false);
    App.Frame(0.5);
    tap();
    for (double wait : {0.8, 0.4, 0.4}) {  // and whoever goes on tapping
        App.Frame(wait);
        tap();
        EXPECT_EQ(closed, 2);
    }
    App.Frame(0.5);
    tap();
    EXPECT_EQ(closed, 3);
}

TEST_F(ScreenTest, StandsInTheMiddleOfAWideWindow) {
    CountingCanvas window({1920, 1080});
    auto& screen = App.Get<Screen>();
    screen.SetCanvas(window);
    EXPECT_EQ(screen.Size(), (Vector2{960, 1280}));
    EXPECT_LT((screen.ToDesign({960, 540}) - screen.Size() * 0.5f).Length(), 0.01f);
}

TEST_F(ScreenTest, ACopyIsBuiltAnewAndShowsWhatTheOriginalShowsNow) {
    SceneObject* panel = Shown.Find("Screen/Choice/Panel");
    panel->Find("Yes/Label")->Get<Text>()->SetValue("Now");
    panel->Find("No")->SetActive(false);
    panel->Find("Yes")->Get<Image>()->Shown = nullptr;
    Rect before = panel->ScreenArea();
    panel->SetScale({0.5f, 0.5f, 1});
    panel->SetRotation({0, 0, 90});
    EXPECT_NEAR(panel->ScreenArea().Width, before.Height / 2, 0.01f);
    SceneObject* copy = App.Get<Layouts>().Copy(*panel, *panel->Parent());
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->Find("Yes/Label")->Get<Text>()->Value(), "Now");
    EXPECT_FALSE(copy->Find("No")->IsActive());
    EXPECT_FALSE(copy->Find("Yes")->Get<Image>()->Shown);
    EXPECT_EQ(copy->ScreenArea(), panel->ScreenArea());
}

TEST_F(ScreenTest, ATextShrinksIntoItsWidget) {
    SceneObject* widget = App.Get<Layouts>().BuildText("text", R"({ "name": "Text", "size": [100, 40],
        "Text": { "_value": "<link=a>as long as two</link>", "_wraps": false, "_shrinksToFit": true } })",
        *Shown.Find("Screen"));
    App.Frame(0.016);
    for (auto [x, link] : {std::pair(-1.f, ""), {50, "a"}, {101, ""}})
        EXPECT_EQ(widget->Get<Text>()->LinkAt({x, 20}), link) << x;
}

TEST_F(ScreenTest, ATextMayLoseItsIcons) {
    auto* label = Shown.Find("Screen/Choice/Panel/Yes/Label")->Get<Text>();
    std::set<std::string> pictures;
    for (const char* value : {"5 <sprite=star>", "Free", "Taken"}) {
        label->SetValue(value);
        App.Frame(0.016);
        pictures.insert(App.Get<Graphics>().Capture());
    }
    EXPECT_EQ(pictures.size(), 3u);
}

TEST_F(ScreenTest, AMaskHidesWhatSticksOutOfItAndNothingElse) {
    SceneObject* page = App.Get<Layouts>().BuildText("page", R"({ "name": "Page", "anchor": "fill", "children": [
        { "name": "List", "size": [100, 100], "Mask": {}, "children": [
            { "name": "Row", "at": [80, 0], "size": [50, 50], "Image": {} } ] },
        { "name": "Next", "at": [200, 0], "size": [50, 50], "Image": {} } ] })",
        *Shown.Find("Screen"));
    auto draw = [&](const char* path, float width) {
        page->Find(path)->SetSize({width, 50});
        App.Frame(0.016);
        return App.Get<Graphics>().Capture();
    };
    EXPECT_TRUE(draw("List/Row", 50) == draw("List/Row", 20));
    EXPECT_FALSE(draw("Next", 50) == draw("Next", 20));
}

TEST_F(ScreenTest, WhatIsWrongInALayoutIsAnErrorLine) {
    for (const char* problem : {"_fill isn't filled", "ProgressBar._value: ", "there is no component Bars"})
        ExpectErrorLine(problem);
    App.Get<Layouts>().BuildText("bar",
        R"({ "name": "Bar", "active": false, "ProgressBar": { "_value": "much" }, "Bars": {} })",
        *Shown.Find("Screen"));
}

}  // namespace
