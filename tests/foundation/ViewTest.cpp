#include "../ErrorLines.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "foundation/BackButtonController.h"
#include "foundation/UiLayerSaverService.h"
#include "shell/Modules.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

class TestPopup : public BasePopupUiHandler {
    COMPONENT(TestPopup, BasePopupUiHandler)
};
DEFINE_COMPONENT(TestPopup, FIELDS(), EVENTS())
class TestScreen : public BaseScreenUiHandler {
    COMPONENT(TestScreen, BaseScreenUiHandler)
};
DEFINE_COMPONENT(TestScreen, FIELDS(), EVENTS())
// Something that always stays in sight.
class TestLine : public Graphic {
    COMPONENT(TestLine, Graphic)
public:
    int Drawn = 0;
    void Draw(DrawPass&) override { ++Drawn; }
};
DEFINE_COMPONENT(TestLine, FIELDS(), EVENTS())
constexpr const ComponentInfo& (*views[])() = {&TestPopup::Info, &TestScreen::Info, &TestLine::Info};

struct ViewTest : testing::Test {
    Application App{{
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/foundation/assets", SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                container.Bind<SignalManager>();
                container.Bind<UiLayerSaverService, IUiLayerSaverService>();
            },
        .AddTables =
            [](Layouts& layouts) {
                layouts.AddComponents(FoundationModule().Components);
                layouts.AddComponents(views);
            },
    }};
    Pilot Hand{App};
    IUiLayerSaverService& Layers = App.Get<IUiLayerSaverService>();
    TestPopup* Popup = nullptr;
    TestScreen* Shop = nullptr;

    void SetUp() override {
        App.Get<Scenes>().Load("Layers");
        App.Frame(0.01);
        Popup = App.Get<Scenes>().Active()->GetAll<TestPopup>().at(0);
        Shop = App.Get<Scenes>().Active()->GetAll<TestScreen>().at(0);
    }
    bool IsWorldShown() { return Layers.GetMainCameraHandler()->Camera().IsEnabled(); }
};

TEST_F(ViewTest, LayersGoUpAndBackWithTheirViewsAndTheBackKeyClosesTheTopmost) {
    bool isLeaving = false;
    App.Get<SignalManager>().Subscribe<CloseAppSignal>(this->Popup, [&isLeaving] { isLeaving = true; });
    Shop->FadeIn();
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Overlay);
    EXPECT_FALSE(IsWorldShown());
    Popup->FadeIn();
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Popup);
    EXPECT_TRUE(Hand.Find("Popup/Still"));

    Hand.PressBack();
    Hand.PressBack();  // too soon to mean what lies below
    Hand.Wait(0.5);
    EXPECT_FALSE(Popup->Object().IsActive());
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Overlay);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Shop->Object().IsActive());
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Main);
    EXPECT_TRUE(IsWorldShown());
    EXPECT_FALSE(isLeaving);
    Hand.PressBack();
    EXPECT_TRUE(isLeaving);
}

TEST_F(ViewTest, WhoeverClosesFirstLeavesTheOthersInSight) {
    Shop->FadeIn();
    Hand.Wait(0.5);
    Popup->FadeIn();
    Hand.Wait(0.5);
    Shop->FadeOut();
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Popup);
    Shop->FadeIn();  // from the popup
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Overlay);
    Popup->FadeOut();
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Overlay);
    Shop->FadeOut();
    Hand.Wait(0.5);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Main);
    EXPECT_TRUE(IsWorldShown());
}

TEST_F(ViewTest, TheBackKeyClosesAScreenBeforeThePopupThatOpenedIt) {
    Popup->FadeIn();
    Hand.Wait(0.5);
    Shop->FadeIn();
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Shop->Object().IsActive());
    EXPECT_TRUE(Popup->Object().IsActive());
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Popup->Object().IsActive());
}

TEST_F(ViewTest, AViewOnItsWayOutTakesNoTaps) {
    Shop->FadeIn();
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Tap("Shop/Wall", 0));
    Shop->FadeOut();
    EXPECT_FALSE(Hand.Tap("Shop/Wall", 0));
    Shop->FadeIn();  // after all
    EXPECT_TRUE(Hand.Tap("Shop/Wall", 0));
}

TEST_F(ViewTest, NothingKeepsAViewFromLeavingUnlessItIsShownAgain) {
    std::string followed;
    auto say = [&](std::string word) { return Callback<>(Popup, [&followed, word] { followed += word + " "; }); };
    auto& animator = *Popup->Object().Get<Animator>();
    Popup->FadeIn();
    Hand.Wait(0.5);
    Popup->FadeOut(say("menu"));
    Hand.Wait(0.05);
    EXPECT_FALSE(animator.SetTrigger("Fade In"));
    Popup->FadeOut();
    Popup->FadeOut(say("reward"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Popup->Object().IsActive());
    EXPECT_EQ(followed, "menu reward ");

    for (float delay : {0.f, 0.05f, 10 / 60.f}) {  // the last one ends with the clip
        Popup->FadeIn();
        Hand.Wait(0.5);
        Popup->FadeOut();
        Hand.Wait(delay);
        Popup->Show();
        Hand.Wait(0.5);
        EXPECT_TRUE(Popup->Object().IsActive());
        EXPECT_EQ(animator.CurrentState(), "Shown");
        Hand.PressBack();
        Hand.Wait(0.5);
        EXPECT_FALSE(Popup->Object().IsActive());
    }
}

TEST_F(ViewTest, NothingBlinksWhenAViewOpens) {
    auto& line = *App.Get<Scenes>().Active()->GetAll<TestLine>().at(0);
    for (LayeredUiHandler* view : {static_cast<LayeredUiHandler*>(Shop), static_cast<LayeredUiHandler*>(Popup)}) {
        int before = line.Drawn;
        view->Show();
        for (int frame = 1; frame < 4; ++frame) {
            App.Frame(0.01);
            EXPECT_EQ(line.Drawn, before + frame);  // on the screen, and not on the still
        }
    }
}

TEST_F(ViewTest, WhatLiesBelowAPopupFollowsTheWindowsShape) {
    Popup->Show();
    Hand.Wait(0.1);
    SdlGraphics wide(480, 640);
    App.Get<Screen>().SetCanvas(wide.Screen());
    Hand.Wait(0.1);
    Vector2 still = Hand.Find("Popup/Still")->Get<Image>()->Shown->Source.Size();
    EXPECT_EQ(still, (Vector2{480, 640}));
    EXPECT_FALSE(IsWorldShown());
}

TEST_F(ViewTest, ASceneEndsWithAChangeOfLayersThatHasBegun) {
    RoutineRunner& routines = App.Get<RoutineRunner>();
    // Popups that open at the end of the last frame are heard of in the next.
    routines.Start(Popup, [](TestPopup* popup) -> Routine {
        co_await EndOfFrame();
        popup->Show();
    }(Popup));
    App.Frame(0.01);
    App.Get<Scenes>().Load("Layers");
    Hand.Wait(0.1);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Main);
}

TEST_F(ViewTest, APopupThatOpensAndClosesWithinAFrameLeavesTheWorldInSight) {
    Popup->Show();
    Popup->Hide();
    Hand.Wait(0.1);
    EXPECT_EQ(Layers.GetCurrentUiLayer(), UiLayer::Main);
    EXPECT_TRUE(IsWorldShown());
}

TEST_F(ViewTest, FadingOutRunsTheActionOnceTheViewIsHidden) {
    int hidden = 0;
    Popup->FadeOut({Popup, [&hidden] { ++hidden; }});  // shows it first
    EXPECT_TRUE(Popup->Object().IsActive());
    EXPECT_EQ(hidden, 0);
    Hand.Wait(0.5);
    EXPECT_FALSE(Popup->Object().IsActive());
    EXPECT_EQ(hidden, 1);
    Popup->Hide();
    EXPECT_EQ(hidden, 1);
}

}  // namespace
