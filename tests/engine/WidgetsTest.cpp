#include "engine/DoubleTap.h"
#include "engine/Format.h"
#include "engine/Input.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ControlGroup.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/Fitters.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/SnapScroll.h"
#include "engine/widgets/TextLinks.h"
#include "engine/widgets/Toggle.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Widgets as a player meets them, on the pages that the gallery shows.
struct WidgetsTest : testing::Test {
    Application App{{.Device = std::make_shared<SdlGraphics>(360, 640), .ContentFolders = {SOURCE_DIR "/assets"}}};
    Pilot Player{App};
    Service Owner;
    SceneObject* Stage = nullptr;
    std::string Diary;

    SceneObject& Open(std::string_view layout) {
        App.Get<Scenes>().Load("Gallery");
        App.Frame(0.016);
        Stage = App.Get<Scenes>().Active()->Find("Stage");
        SceneObject* page = App.Get<Layouts>().Build(layout, *Stage);
        App.Frame(0.016);
        return *page;
    }
    template <class T>
    T& Get(SceneObject& page, std::string_view path) {
        SceneObject* found = page.Find(path);
        if (!found || !found->Get<T>()) throw std::runtime_error("no " + std::string(path));
        return *found->Get<T>();
    }
    template <class Event>
    void Note(Event& event, std::string name) {
        event.Add({&Owner, [this, name](auto&&... values) {
                       Diary += name;
                       ((Diary += Format("{}", values)), ...);
                       Diary += ' ';
                   }});
    }
    std::string Noted() { return std::exchange(Diary, {}); }
};

TEST_F(WidgetsTest, OfATabGroupOneIsOnAndTheOthersHearOfIt) {
    SceneObject& page = Open("gallery/widgets");
    auto &first = Get<Toggle>(page, "Tabs/First"), &second = Get<Toggle>(page, "Tabs/Second");
    Note(first.Changed, "first:");
    Note(second.Changed, "second:");
    Player.Tap("Tabs/Second");
    EXPECT_EQ(Noted(), "first:false second:true ");
    Player.Tap("Tabs/Second");
    first.SetOnQuietly(true);
    EXPECT_EQ(Noted(), "");
    EXPECT_FALSE(second.IsOn());
}

TEST_F(WidgetsTest, ATabThatWasChosenBeforeItsPageOpensStaysChosen) {
    Open("gallery/lists");
    Stage->SetActive(false);
    SceneObject& page = *App.Get<Layouts>().Build("gallery/widgets", *Stage);
    auto &first = Get<Toggle>(page, "Tabs/First"), &second = Get<Toggle>(page, "Tabs/Second");
    ASSERT_TRUE(first.IsOn());
    second.SetOnQuietly(true);
    Stage->SetActive(true);
    EXPECT_TRUE(second.IsOn());
    EXPECT_FALSE(first.IsOn());
    Player.Tap("Tabs/First");
    EXPECT_FALSE(second.IsOn());
}

TEST_F(WidgetsTest, ALockedGroupLocksItsButtonsAndAnOpenOneLetsPressesThrough) {
    SceneObject& page = Open("gallery/widgets");
    auto &cancel = Get<Button>(page, "Panel/Cancel"), &free = Get<Button>(page, "Panel/Free");
    Note(cancel.Clicked, "cancel");
    Note(free.Clicked, "free");
    auto& group = page.Find("Panel")->Add<ControlGroup>();
    Sprite resting = cancel.Object().Get<Image>()->Shown;
    group.SetInteractable(false);
    EXPECT_NE(cancel.Object().Get<Image>()->Instead, nullptr);
    Player.Tap("Panel/Cancel");
    EXPECT_EQ(Noted(), "");
    group.SetInteractable(true);
    EXPECT_EQ(cancel.Object().Get<Image>()->Instead, nullptr);
    Player.Tap("Panel/Cancel");
    EXPECT_EQ(Noted(), "cancel ");
    cancel.SetInteractable(false);
    EXPECT_NE(cancel.Object().Get<Image>()->Instead, nullptr);

    group.BlocksPointers = false;
    SceneObject* hit = App.Get<Screen>().HitAt(free.Object().ScreenArea().Center());
    EXPECT_EQ(hit, &page);
}

TEST_F(WidgetsTest, AButtonGivesWayWithoutLosingAPressAtItsEdge) {
    auto& cancel = Get<Button>(Open("gallery/widgets"), "Panel/Cancel");
    Note(cancel.Clicked, "cancel");
    Rect area = cancel.Object().ScreenArea();
    Vector2 edge{area.X + 1, area.Center().Y};
    App.Get<Pointer>().Press(edge);
    Player.Wait(0.1);
    EXPECT_FLOAT_EQ(cancel.Object().DrawnScale, 0.96f);
    App.Get<Pointer>().Release(edge);
    Player.Wait(0.2);
    EXPECT_EQ(cancel.Object().DrawnScale, 1);
    EXPECT_EQ(Noted(), "cancel ");
}

TEST_F(WidgetsTest, AThumbThatRestsHoldsUpNoOtherFinger) {
    SceneObject& page = Open("gallery/widgets");
    auto &cancel = Get<Button>(page, "Panel/Cancel"), &free = Get<Button>(page, "Panel/Free");
    Note(cancel.Clicked, "cancel");
    Note(free.Clicked, "free");
    auto& pointer = App.Get<Pointer>();
    Vector2 thumb = cancel.Object().ScreenArea().Center();
    pointer.Press(thumb, 1);
    for (Vector2 place : {free.Object().ScreenArea().Center(), thumb}) {
        pointer.Press(place, 2);
        pointer.Release(place, 2);
    }
    pointer.Release(thumb, 1);
    EXPECT_EQ(Noted(), "free cancel ");

    pointer.Press(thumb, 1);
    cancel.Object().SetActive(false);
    pointer.Press(free.Object().ScreenArea().Center(), 2);
    pointer.Release(free.Object().ScreenArea().Center(), 2);
    cancel.Object().SetActive(true);
    pointer.Release(thumb, 1);
    EXPECT_EQ(Noted(), "free ") << "the thumb meant what was there before";
}

TEST_F(WidgetsTest, ASliderFollowsTapsAndSidewaysDrags) {
    SceneObject& page = Open("gallery/widgets");
    auto& slider = Get<Slider>(page, "Panel/Settings/Music/Volume");
    Rect track = slider.Object().Find("Track")->ScreenArea();
    Vector2 middle = track.Center();
    Player.TapAt(middle);
    EXPECT_NEAR(slider.Value(), 0.5f, 0.01f);
    EXPECT_NEAR(slider.Object().Find("Track/Handle")->ScreenArea().Center().X, middle.X, 1);
    EXPECT_NEAR(slider.Object().Find("Track/Fill")->ScreenArea().Right(), middle.X, 1);
    Player.Drag(middle, {track.Right() + 200, middle.Y});
    EXPECT_EQ(slider.Value(), 1);
    Player.Drag(middle, middle + Vector2{0, 200});
    EXPECT_EQ(slider.Value(), 1);

    Note(slider.Changed, "changed:");
    slider.SetValueQuietly(0);
    slider.SetValue(0.25f);
    slider.SetValue(0.25f);
    EXPECT_EQ(Noted(), "changed:0.25 ");
}

TEST_F(WidgetsTest, AFieldTakesWhatIsTypedUpToItsLimit) {
    SceneObject& page = Open("gallery/widgets");
    auto& field = Get<InputField>(page, "Panel/Settings/Name");
    auto& shown = Get<Text>(page, "Panel/Settings/Name/Window/Text");
    auto& input = App.Get<Input>();
    field.SetLimit(6);
    Note(field.Changed, "");
    Note(field.Submitted, "submitted ");
    Player.Type("nobody listens");
    Player.Tap("Settings/Name");
    SceneObject& cursor = *shown.Object().Find("Cursor");
    EXPECT_NEAR(cursor.ScreenArea().Center().Y, shown.Object().ScreenArea().Center().Y, 1);  // also before any letter
    Player.Type("<b>é");
    Player.Type("\x01longer");
    EXPECT_EQ(Noted(), "<b>é <b>élo ");
    EXPECT_EQ(field.Length(), 6u);
    EXPECT_EQ(shown.Value(), "<b>élo");
    EXPECT_FALSE(page.Find("Panel/Settings/Name/Hint")->IsActive());

    for (Key key : {Key::Left, Key::Left, Key::Erase, Key::Home, Key::Delete}) input.Press(key);
    EXPECT_EQ(field.Value(), "b>lo");
    // A tap puts the cursor where the finger is.
    Rect text = shown.Object().ScreenArea();
    Player.TapAt({text.X + shown.WidthOf("b>"), text.Center().Y});
    Player.Type("!");
    EXPECT_EQ(field.Value(), "b>!lo");
    Noted();
    input.Press(Key::Enter);
    EXPECT_EQ(Noted(), "submitted b>!lo ");
    EXPECT_FALSE(field.IsFocused());

    field.Focus();
    Player.TapAt({360, 20});
    EXPECT_FALSE(field.IsFocused());

    field.Focus();
    page.IsLeaving = true;
    Player.Wait(0.1);
    EXPECT_FALSE(field.IsFocused());
}

TEST_F(WidgetsTest, AFieldHidesPasswordsAndBreaksLongTexts) {
    SceneObject& page = Open("gallery/fields");
    auto &password = Get<InputField>(page, "Panel/Password"), &bio = Get<InputField>(page, "Panel/Bio");
    EXPECT_EQ(password.Value(), "lantern");
    EXPECT_EQ(Get<Text>(page, "Panel/Password/Window/Text").Value(), "•••••••");

    Player.Tap("Panel/Bio");
    Player.Type("I keep the lantern on the north quay, and I never sleep");
    App.Get<Input>().Press(Key::Enter);
    Player.Type("Come by");
    EXPECT_EQ(bio.Value(), "I keep the lantern on the north quay, and I never sleep\nCome by");
    std::string shown = Get<Text>(page, "Panel/Bio/Window/Text").Value();
    EXPECT_EQ(std::count(shown.begin(), shown.end(), '\n'), 2) << shown;
}

TEST_F(WidgetsTest, ADropdownOpensItsListOverEverything) {
    SceneObject& page = Open("gallery/widgets");
    auto& language = Get<Dropdown>(page, "Language");
    Note(language.Changed, "chose:");
    Player.Tap("Language");
    Rect list = Player.Find("Stage/List")->ScreenArea();
    SceneObject* second = Player.Find("Stage/List")->Children().at(2).get();
    Player.TapAt(second->ScreenArea().Center());
    EXPECT_EQ(Noted(), "chose:1 ");
    EXPECT_EQ(Get<Text>(page, "Language/Caption").Value(), "Deutsch");
    Player.Tap("Language");
    EXPECT_EQ(Player.Find("Stage/List")->ScreenArea(), list) << "also the second time";
    Player.TapAt({360, 20});
    EXPECT_FALSE(page.Find("Language/List")->IsActive());
    EXPECT_EQ(Noted(), "");
}

TEST_F(WidgetsTest, ATapOnALinkOfATextGivesItsId) {
    SceneObject& page = Open("gallery/widgets");
    auto& links = Get<TextLinks>(page, "Story");
    Note(links.Tapped, "");
    Rect text = links.Object().ScreenArea();
    for (float x = text.X; x < text.Right(); x += 20) Player.TapAt({x, text.Center().Y});
    std::string taps = Noted();
    EXPECT_TRUE(taps.starts_with("terms ")) << taps;
    EXPECT_LT(taps.size(), 6u * 14);
}

TEST_F(WidgetsTest, PagesComeToRestInTheMiddle) {
    SceneObject& page = Open("gallery/pages");
    auto& banners = Get<SnapScroll>(page, "Banners");
    banners.PageChanged.Add({&Owner, [this](size_t to) { Diary += Format("{} ", to); }});
    auto middleOf = [&](const char* name) { return page.Find(name)->ScreenArea().Center().X; };
    Player.Drag({500, 640}, {260, 640}, 0.2);  // a flick
    Player.Wait(1);
    EXPECT_EQ(Noted(), "1 ");
    EXPECT_NEAR(middleOf("Banners/Content/Liriel"), 360, 1);
    Player.Drag({500, 640}, {400, 640}, 2);  // not far enough
    Player.Wait(1);
    EXPECT_EQ(Noted(), "");
    EXPECT_NEAR(middleOf("Banners/Content/Liriel"), 360, 1);
    for (int notch = 0; notch < 3; ++notch) App.Get<Pointer>().Scroll({0, -1});
    Player.Wait(1);
    EXPECT_EQ(Noted(), "2 ");
    banners.GoTo(9, true);
    EXPECT_NEAR(middleOf("Banners/Content/Odila"), 360, 1);
}

TEST_F(WidgetsTest, AListScrollsUnderTheFingerWithoutPressingItsButtons) {
    SceneObject& page = Open("gallery/lists");
    auto& view = Get<ScrollView>(page, "Friends");
    auto& list = Get<LongList>(page, "Friends/Content");
    list.SetFill({&Owner, [&](SceneObject& row, size_t i) {
                      row.Find("Name")->Get<Text>()->SetValue(Format("{}", i));
                      row.Find("Send")->Get<Button>()->Clicked.Set({&Owner, [this, i] { Diary += Format("{} ", i); }});
                  }});
    list.SetCount(1000);
    App.Frame(0.016);
    EXPECT_EQ(view.Position().Y, 1);
    EXPECT_LT(list.Object().Children().size(), 15u);

    list.ScrollTo(0);
    EXPECT_EQ(view.Position().Y, 1);

    Vector2 send = list.RowAt(3)->Find("Send")->ScreenArea().Center();
    Player.TapAt(send);
    EXPECT_EQ(Noted(), "3 ");
    Player.Drag(send, send - Vector2{0, 400});
    EXPECT_EQ(Noted(), "");
    float thrown = view.Position().Y;
    EXPECT_LT(thrown, 1 - 400 / list.Object().Size().Y);
    Player.Wait(3);
    EXPECT_LT(view.Position().Y, thrown);

    list.ScrollTo(500);
    App.Frame(0.016);
    float before = view.Position().Y;
    App.Get<Pointer>().Scroll({0, -1});
    EXPECT_LT(view.Position().Y, before);
    list.ScrollTo(500);
    App.Frame(0.016);
    Player.TapAt(list.RowAt(502)->Find("Send")->ScreenArea().Center());
    EXPECT_EQ(Noted(), "502 ");
    EXPECT_EQ(list.RowAt(3), nullptr);

    view.SetVerticalPosition(0);
    App.Frame(0.016);
    EXPECT_EQ(view.Position().Y, 0);
    EXPECT_TRUE(list.RowAt(999));
    list.SetCount(2);
    Player.Wait(1);
    Player.TapAt(list.RowAt(1)->Find("Send")->ScreenArea().Center());
    EXPECT_EQ(Noted(), "1 ");
}

TEST_F(WidgetsTest, AFingerStopsAGlidingListOrSwipesItOn) {
    SceneObject& page = Open("gallery/lists");
    auto& view = Get<ScrollView>(page, "Friends");
    auto& list = Get<LongList>(page, "Friends/Content");
    list.SetFill({&Owner, [&](SceneObject& row, size_t) {
                      row.Find("Send")->Get<Button>()->Clicked.Set({&Owner, [this] { Diary += "sent "; }});
                  }});
    list.SetCount(1000);
    App.Frame(0.016);
    auto& pointer = App.Get<Pointer>();
    auto swipe = [&](bool hasPalm = false) {
        App.Get<DoubleTap>().Press({360, 1000}, 1);
        for (float y : {900, 800, 700, 600}) {
            pointer.Move({360, y}, 1);
            if (hasPalm && y == 600) pointer.Press({360, 300}, 2);
            App.Frame(0.016);
        }
        pointer.Release({360, 600}, 1);
        return view.Position().Y;
    };
    float once = swipe(), twice = swipe();
    EXPECT_GT(once - twice, (1 - once) / 2);

    auto tap = [&] {
        size_t row = 0;
        while (!list.RowAt(row) || list.RowAt(row)->ScreenArea().Y < 500) ++row;
        Vector2 send = list.RowAt(row)->Find("Send")->ScreenArea().Center();
        pointer.Press(send, 1);
        pointer.Release(send, 1);
    };
    tap();
    EXPECT_EQ(Noted(), "");
    Player.Wait(0.5);
    EXPECT_EQ(view.Position().Y, twice);
    tap();
    EXPECT_EQ(Noted(), "sent ");

    auto glide = [&](bool hasPalm) {
        float from = swipe(hasPalm);
        pointer.Release({360, 300}, 2);
        Player.Wait(3);
        return from - view.Position().Y;
    };
    EXPECT_FLOAT_EQ(glide(true), glide(false));
}

TEST_F(WidgetsTest, AThumbPressesNothingInAListThatAnotherFingerScrolls) {
    auto& list = Get<LongList>(Open("gallery/lists"), "Friends/Content");
    list.SetFill({&Owner, [&](SceneObject& row, size_t) {
                      row.Find("Send")->Get<Button>()->Clicked.Set({&Owner, [this] { Diary += "sent "; }});
                  }});
    list.SetCount(1000);
    App.Frame(0.016);
    size_t rows = 0;  // which come again below
    while (list.RowAt(rows)) ++rows;
    float step = list.RowAt(1)->ScreenArea().Y - list.RowAt(0)->ScreenArea().Y;
    Vector2 thumb = list.RowAt(3)->Find("Send")->ScreenArea().Center();
    auto& pointer = App.Get<Pointer>();
    pointer.Press(thumb, 1);
    pointer.Press({360, 1000}, 2);
    pointer.Move({360, 900}, 2);
    pointer.Move({360, 900 - static_cast<float>(rows) * step}, 2);
    App.Frame(0.016);
    pointer.Release(thumb, 1);
    EXPECT_EQ(Noted(), "");
}

TEST_F(WidgetsTest, AThumbThatHasMovedAListLeavesItToTheNextFinger) {
    auto& list = Get<ScrollView>(Open("gallery/lists"), "Shelf");
    auto& pointer = App.Get<Pointer>();
    Vector2 middle = list.Object().ScreenArea().Center();
    auto drag = [&](int64_t finger, float way) {
        App.Get<DoubleTap>().Press(middle, finger);
        pointer.Move(middle - Vector2(way, 0), finger);
        pointer.Move(middle - Vector2(way + 100, 0), finger);
        return list.Position().X;
    };
    float before = drag(1, 20), after = drag(2, 20);
    EXPECT_GT(after, before);
    pointer.Move(middle - Vector2(60, 0), 1);
    EXPECT_EQ(list.Position().X, after) << "it follows one at a time";
    pointer.Release(middle - Vector2(60, 0), 1);
    EXPECT_GT(drag(1, 20), after) << "two thumbs that swipe in turn";
}

TEST_F(WidgetsTest, AViewGivesWayAtItsEndsAndSpringsBack) {
    SceneObject& page = Open("gallery/lists");
    auto& shelf = Get<ScrollView>(page, "Shelf");
    auto& pointer = App.Get<Pointer>();
    auto pull = [&](Vector2 by) {
        pointer.Press({360, 90});
        pointer.Move(Vector2{360, 90} + by * 0.5f);
        pointer.Move(Vector2{360, 90} + by);
    };
    pull({300, 0});
    float pulled = shelf.Position().X;
    EXPECT_LT(pulled, 0);
    pointer.Release({660, 90});
    Player.Wait(1);
    EXPECT_EQ(shelf.Position().X, 0);
    pull({0, 200});  // it goes only sideways
    pointer.Release({360, 290});
    EXPECT_EQ(shelf.Position().X, 0);

    shelf.Ends = ScrollEnds::Clamped;
    pull({-700, 0});
    EXPECT_EQ(shelf.Position().X, 1);
    pointer.Release({-340, 90});
    shelf.SetEnabled(false);
    pull({300, 0});
    EXPECT_EQ(shelf.Position().X, 1);
    shelf.SetHorizontalPosition(0.5f);
    EXPECT_FLOAT_EQ(shelf.Position().X, 0.5f);
}

TEST_F(WidgetsTest, WhatIsMaskedCantBeTapped) {
    SceneObject& page = Open("gallery/lists");
    page.Find("Friends")->SetSize({688, 300});
    auto& list = Get<LongList>(page, "Friends/Content");
    list.SetFill([](SceneObject&, size_t) {});
    list.SetCount(5);
    App.Frame(0.016);
    auto isHit = [&](size_t row) {
        SceneObject* button = list.RowAt(row)->Find("Send");
        return App.Get<Screen>().HitAt(button->ScreenArea().Center()) == button;
    };
    EXPECT_TRUE(isHit(1));
    EXPECT_FALSE(isHit(3));
}

// ---- Layout

struct ArrangeTest : WidgetsTest {
    SceneObject& Box = Open("gallery/lists").AddChild("Box");

    template <class T>
    T& Fill(std::initializer_list<Vector2> sizes) {
        Box.SetSize({400, 300});
        for (Vector2 size : sizes) Box.AddChild("").SetSize(size);
        return Box.Add<T>();
    }
    std::string Places() {
        std::string places;
        for (auto& child : Box.Children()) {
            Vector2 corner = CornerOf(*child);
            if (child->IsActive()) places += Format("{},{} ", corner.X, corner.Y);
        }
        return places;
    }
};

TEST_F(ArrangeTest, AColumnStacksItsActiveChildrenInTheirOrder) {
    auto& column = Fill<Column>({{100, 50}, {200, 30}, {100, 20}});
    column.Spacing = 10;
    column.Padding = {20, 5, 0, 0};
    column.Rebuild();
    EXPECT_EQ(Places(), "20,5 20,65 20,105 ");
    // What an animation moves is left to it.
    MoveCorner(*Box.Children()[0], {0, 0});
    column.Rebuild();
    EXPECT_EQ(Places(), "0,0 20,65 20,105 ");
    // One that goes makes room, and finds its room again.
    for (bool isActive : {false, true}) {
        Box.Children()[1]->SetActive(isActive);
        column.Rebuild();
        EXPECT_EQ(Places(), isActive ? "0,0 20,65 20,105 " : "0,0 20,65 ");
    }
    Box.Children()[1]->SetActive(false);
    Box.Children()[2]->SetSiblingIndex(0);
    column.Align = {1, 1};
    column.Rebuild();
    EXPECT_EQ(Places(), "300,220 300,250 ");
    Box.Add<FitToContent>().Across = true;
    column.Rebuild();
    EXPECT_EQ(Box.Size(), (Vector2{120, 85}));
    EXPECT_EQ(Places(), "20,5 20,35 ");
}

TEST_F(ArrangeTest, ARowStaysInTheMiddleWhenAPartOfItGrows) {
    auto& row = Fill<Row>({{100, 50}});
    row.Align = {0.5f, 0};
    SceneObject& label = *Box.Children()[0];
    label.SetRect({{0, 0}, {0, 0}, {0.5f, 0.5f}, {100, 50}});
    row.Rebuild();
    EXPECT_EQ(Places(), "150,0 ");
    label.SetSize({200, 50});
    row.Rebuild();
    EXPECT_EQ(Places(), "100,0 ");
}

TEST_F(ArrangeTest, AGridBreaksIntoRows) {
    auto& grid = Fill<Grid>({{}, {}, {}, {}});
    grid.Cell = {100, 80};
    grid.Spacing = {25, 10};
    grid.Align = {0.5f, 0};
    grid.Rebuild();
    EXPECT_EQ(Places(), "25,0 150,0 275,0 25,90 ");
    EXPECT_EQ(Box.Children()[0]->Size(), grid.Cell);
    grid.Columns = 2;
    grid.Rebuild();
    EXPECT_EQ(Places(), "87.5,0 212.5,0 87.5,90 212.5,90 ");
}

TEST_F(ArrangeTest, AParentFitsAroundATextThatBreaksWithItsWidth) {
    Fill<Column>({{400, 20}});
    Box.Add<FitToContent>();
    SceneObject& label = *Box.Children()[0];
    label.SetRect({{0, 0}, {1, 0}, {0.5f, 0}, {0, 20}});
    label.Add<FitToContent>();
    label.Add<Text>().SetValue(
        "A text that is long enough to need several lines in a narrow box, and fewer in a wide one");
    App.Frame(0.016);
    float wide = Box.Size().Y;
    Box.SetSize({200, wide});
    App.Frame(0.016);
    EXPECT_GT(Box.Size().Y, wide * 1.5f);
    EXPECT_EQ(Box.Size().Y, label.Size().Y);
}

TEST_F(ArrangeTest, FittersKeepShapeAndSafeArea) {
    Box.SetSize({400, 300});
    SceneObject& picture = Box.AddChild("");
    auto& aspect = picture.Add<AspectFitter>();
    aspect.Ratio = 2;
    aspect.Rebuild();
    EXPECT_EQ(picture.Size(), (Vector2{400, 200}));
    aspect.Ratio = 0;  // as the picture has it
    picture.Add<Image>().Shown = std::make_shared<Picture>(Picture{.Size = {20, 10}});
    aspect.Way = AspectWay::Cover;
    aspect.Rebuild();
    EXPECT_EQ(picture.Size(), (Vector2{600, 300}));

    SceneObject& safe = Stage->AddChild("");
    safe.SetRect({{0, 0}, {1, 1}});
    safe.Add<SafeArea>();
    App.Get<Screen>().SetSafeArea({0, 60, 720, 1200});
    App.Frame(0.016);
    EXPECT_EQ(safe.ScreenArea(), (Rect{0, 60, 720, 1200}));
}

}  // namespace
