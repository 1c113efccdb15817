#include "engine/Application.h"
#include "engine/Camera.h"
#include "engine/CountingCanvas.h"
#include "engine/Layouts.h"
#include "engine/ParticleSystem.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/TriggerBox.h"

#include <gtest/gtest.h>
#include <set>

using namespace Engine;

namespace {

std::string moves;

class Figure : public Component, public IPressTarget, public ITouchTarget {
    COMPONENT(Figure, Component)
public:
    void OnTap(const PointerEvent&) override { moves += "tap " + Object().Name + " "; }
    void OnTouch(SceneObject& other) override { moves += "touch " + other.Name + " "; }
    void OnTouchEnd(SceneObject& other) override { moves += "leave " + other.Name + " "; }
};
DEFINE_COMPONENT(Figure, FIELDS(), EVENTS())

// Remembers where pictures are drawn, in which order.
struct Drawn : CountingCanvas {
    using CountingCanvas::CountingCanvas;
    std::vector<std::pair<float, Vector2>> All;  // by the red of their tint, the middle
    void Draw(const Picture&, const Affine& place, Vector2 size, Color tint, Blend) override {
        All.push_back({tint.R, place * (size * 0.5f)});
    }
};

struct WorldTest : testing::Test {
    Application App{{.Device = std::make_shared<SdlGraphics>(720, 1280), .ContentFolders = {SOURCE_DIR "/assets"}}};
    Scene& Place = App.Get<Scenes>().Lasting();
    Sprite Star = App.Get<Pictures>().Get("star");

    void SetUp() override { moves.clear(); }
    SceneObject& Add(std::string name, Vector3 position) {
        SceneObject& thing = Place.AddRoot(std::move(name));
        thing.SetPosition(position);
        return thing;
    }
    Camera& AddCamera(Vector3 position, float pitch) {
        SceneObject& eye = Add("Eye", position);
        eye.SetRotation({pitch, 0, 0});
        auto& camera = eye.Add<Camera>();
        camera.IsOrthographic = false;
        return camera;
    }
    SpriteRenderer& AddSprite(Vector3 position, float red) {
        auto& sprite = Add("Sprite", position).Add<SpriteRenderer>();
        sprite.Shown = Star;
        sprite.Tint.R = red;
        return sprite;
    }
    std::vector<std::pair<float, Vector2>> Draw(const Camera& camera) {
        Drawn canvas({720, 1280});
        DrawPass pass{.Target = canvas, .ToPixels = {}, .Visible = {0, 0, 720, 1280}};
        App.Get<World>().Draw(camera, pass);
        return canvas.All;
    }
};

// A window shows the world in its own place, between the widgets around it.
TEST_F(WorldTest, WindowsOpenOnTheWorld) {
    SceneObject& screen = Place.AddRoot("Screen", true);
    screen.Add<ScreenRoot>();
    SceneObject* menu = App.Get<Layouts>().BuildText("menu", R"({
        "name": "Menu", "anchor": "fill", "children": [
            { "name": "Behind", "size": [10, 10], "Image": { "Shown": "star", "Tint": "#330000" } },
            { "name": "Window", "at": [100, 200], "size": [300, 100], "WorldWindow": {}, "children": [
                { "name": "Eye", "position": [0, 0, -10], "Camera": { "HalfHeight": 5, "Layers": 256 } },
                { "name": "Star", "position": [2, 1, 0], "layer": 8, "SpriteRenderer": { "Shown": "star", "Tint": "#660000" } } ] },
            { "name": "Before", "size": [10, 10], "Image": { "Shown": "star", "Tint": "#990000" } } ] })",
        screen);
    Drawn canvas({720, 1280});
    App.Get<Screen>().SetCanvas(canvas);
    auto draw = [&] {
        canvas.All.clear();
        App.Get<Screen>().Draw();
        std::vector<int> order;
        for (auto [red, middle] : canvas.All) order.push_back(static_cast<int>(std::lround(red * 10)));
        return order;
    };
    menu->Find("Behind")->DrawnScale = 0.5f;  // a button that is pressed, and gives way alone
    EXPECT_EQ(draw(), (std::vector{2, 4, 6}));
    EXPECT_NEAR(canvas.All[1].second.X, 100 + 150 + 2 * 10, 0.01);
    EXPECT_NEAR(canvas.All[1].second.Y, 200 + 50 - 1 * 10, 0.01);
    Vector3 seen = menu->Find("Window/Eye")->Get<Camera>()->WorldToScreen({2, 1, 0});
    EXPECT_EQ(seen.Flat(), canvas.All[1].second);
    menu->Find("Window")->SetActive(false);
    EXPECT_EQ(draw(), (std::vector{2, 6}));
}

TEST_F(WorldTest, CamerasDrawTheirLayersBackToFront) {
    Camera& camera = AddCamera({0, 38, -55}, 26);
    AddSprite({0, 0, 0}, 0.3f);
    AddSprite({2, 0, 20}, 0.1f);
    AddSprite({0, 0, 0}, 0.4f);
    AddSprite({0, 0, 30}, 0.5f).SortingOrder = 1;
    AddSprite({0, 0, 5}, 0.9f).Object().Layer = 8;
    AddSprite({0, 0, -60}, 0.8f);  // behind the camera
    AddSprite({0, 0, 15}, 0.2f).Object().SetScale({-3, 3, 3});
    camera.Layers = ~(1u << 8);
    std::vector<float> order;
    for (auto [red, middle] : Draw(camera)) order.push_back(red);
    EXPECT_EQ(order, (std::vector<float>{0.1f, 0.2f, 0.3f, 0.4f, 0.5f}));
}

TEST_F(WorldTest, PlacesOnTheScreenAndInTheWorldBelongTogether) {
    Camera& camera = AddCamera({3, 38, -55}, 26);
    for (bool isOrthographic : {false, true}) {
        camera.IsOrthographic = isOrthographic;
        camera.HalfHeight = 40;
        Vector3 place(8, 3, 12), seen = camera.WorldToScreen(place);
        EXPECT_LT((camera.ScreenToWorld(seen) - place).Length(), 0.001f);
        SpriteRenderer& sprite = AddSprite(place, 1);
        Vector2 middle = Draw(camera).at(0).second;
        EXPECT_LT((middle - seen.Flat()).Length(), 0.01f);
        sprite.SetEnabled(false);
    }
}

TEST_F(WorldTest, ACameraTakesAPictureOfWhatItSees) {
    Camera& camera = AddCamera({0, 0, -10}, 0);
    SpriteRenderer& sprite = AddSprite({0, 0, 0}, 1);
    camera.SetEnabled(false);
    auto take = [&] { return App.Get<Graphics>().Capture(camera.TakePicture(90)); };
    std::string plain = take();
    EXPECT_EQ(plain.substr(1, 3), "PNG");
    sprite.Flash = 1;
    std::string white = take();
    sprite.Flash = 0;
    sprite.Look = PictureLook::Gray;
    std::string gray = take();
    sprite.SetEnabled(false);
    std::string empty = take();
    EXPECT_EQ((std::set{plain, white, gray, empty}).size(), 4u);
}

TEST_F(WorldTest, ParticlesFlyTheirTimeAndMayBeMoved) {
    SceneObject& fountain = Add("Fountain", {10, 0, 0});
    auto& coins = fountain.Add<ParticleSystem>();
    coins.Shown = Star;
    coins.Loops = false;
    coins.Bursts = {{0, 5}, {0.5f, 3}};
    coins.Rate = 11;
    coins.Duration = 0.6f;
    coins.Direction = {90, 90};
    coins.Speed = {4, 4};
    coins.Gravity = 2;
    App.Run(0.5, 0.1);
    EXPECT_EQ(coins.Live().size(), 10u);
    EXPECT_NEAR(coins.Live()[0].Position.Y, 4 * 0.4f - 2 * 0.4f * 0.4f / 2, 0.05f);
    EXPECT_EQ(coins.Live()[0].Position.X, 10);
    App.Run(0.2, 0.1);
    EXPECT_EQ(coins.Live().size(), 14u);
    EXPECT_FALSE(coins.IsPlaying());
    Vector3 chest(0, 5, 0);
    for (auto& coin : coins.Live()) coin.Position += (chest - coin.Position) * 0.5f;
    EXPECT_EQ(coins.Live()[0].Position.X, 5);
    App.Run(1.1, 0.1);
    EXPECT_EQ(coins.Live().size(), 0u);
}

TEST_F(WorldTest, PointersHitTheNearestBoxThatNoWidgetCovers) {
    Camera& camera = AddCamera({0, 38, -55}, 26);
    for (auto [name, z] : {std::pair("far", 8.f), std::pair("near", 0.f)}) {
        SceneObject& figure = Add(name, {0, 0, z});
        auto& box = figure.Add<TriggerBox>();
        box.Center = {0, 3, 0};
        box.Size = {4, 8, 4};
        figure.Add<Figure>();
    }
    Vector2 chest = camera.WorldToScreen({1, 4, 0}).Flat(), head = camera.WorldToScreen({1, 6.5f, 8}).Flat();
    auto tap = [this](Vector2 place) {
        App.Get<Pointer>().Press(place);
        App.Get<Pointer>().Release(place);
        return std::exchange(moves, {});
    };
    EXPECT_EQ(tap(chest), "tap near ");
    EXPECT_EQ(tap(head), "tap far ");
    EXPECT_EQ(tap(camera.WorldToScreen({5, 4, 0}).Flat()), "");
    EXPECT_EQ(camera.HitAt(chest, ~0u, 40), nullptr);
    SceneObject& page = Place.AddRoot("Page", true);
    page.Add<ScreenRoot>();
    page.Add<Image>().CatchesPointers = true;
    EXPECT_EQ(tap(chest), "");
}

TEST_F(WorldTest, BoxesTellWhatTheyTouchAndWhatTheyLeave) {
    SceneObject &dragged = Add("dragged", {0, 0, 0}), &circle = Add("circle", {3, 0, 0});
    dragged.Add<Figure>();
    dragged.Add<TriggerBox>().Size = {2, 2, 2};
    circle.Add<TriggerBox>().Size = {2, 2, 2};
    auto step = [this] {
        App.Frame(0.02);
        return std::exchange(moves, {});
    };
    EXPECT_EQ(step(), "");
    dragged.SetPosition({1.5f, 0, 0});
    EXPECT_EQ(step(), "touch circle ");
    EXPECT_EQ(step(), "touch circle ");
    circle.SetActive(false);
    EXPECT_EQ(step(), "leave circle ");
    EXPECT_EQ(step(), "");
}

}  // namespace
