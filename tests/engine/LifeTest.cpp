#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Writes down which of its hooks run, in which order.
std::string lives;

class Witness : public Component {
    COMPONENT(Witness, Component)
public:
    void Note(const std::string& text) { lives += text + " "; }
    Routine Count(int steps) {
        for (int i = 0; i < steps; ++i) {
            Note(std::to_string(i));
            co_await NextFrame();
        }
        co_await Seconds(0.05f);
        Note("waited");
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("no");
    }
    Routine Outer() {
        co_await Count(1);
        Note("outer");
    }

protected:
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnDisable() override { Note("disable"); }
    void Start() override { Note("start"); }
    void Update() override { Note("update"); }
    void OnDestroy() override { Note("destroy"); }
};
DEFINE_COMPONENT(Witness, FIELDS(), EVENTS(Note))

class Gold : public Service {
public:
    int Amount = 3;
};
struct ICounter {
    virtual ~ICounter() = default;
    virtual int Count() = 0;
};
class Purse : public Service, public ICounter, public IInitializable {
public:
    void Initialize() override { lives += "purse "; }
    int Count() override { return _gold->Amount; }

private:
    Inject<Gold> _gold;
};
class Clumsy : public Service, public IInitializable, public ITickable, public ILateTickable {
public:
    void Initialize() override { throw std::runtime_error("no"); }
    void Tick() override { throw std::runtime_error("no"); }
    void LateTick() override { throw std::runtime_error("no"); }
};
class Lonely : public Service {
    Inject<Witness> _nobody;
};
class Snake : public Service {
public:
    Snake() { _self->GetLife(); }

private:
    Inject<Snake> _self;
};

class Younger;
class Elder : public Service {
public:
    ~Elder() { lives += _younger || _unused ? "elder and others " : "elder "; }

private:
    Inject<Younger> _younger;
    Inject<Gold> _unused;
};
class Younger : public Service {
public:
    ~Younger() { lives += _elder ? "younger and elder " : "younger "; }

private:
    Inject<Elder> _elder;
};

struct LifeTest : testing::Test {
    std::unique_ptr<Application> MakeApp(std::function<void(Container&)> install = {}) {
        return std::make_unique<Application>(
            Application::Setup{.Device = std::make_shared<SdlGraphics>(72, 128), .Install = install});
    }
    std::unique_ptr<Application> App = MakeApp();
    SceneObject& Root = App->Get<Scenes>().Lasting().AddRoot("Root");
    void SetUp() override { lives.clear(); }
    std::string Diary() { return std::exchange(lives, {}); }
};

TEST(Event, ForgetsListenersThatHaveEndedThoughItNeverFires) {
    Event<> event;
    Service stays;
    auto held = std::make_shared<int>();
    event.Add({&stays, [held] {}});
    for (int i = 0; i < 100; ++i) {
        Service goes;
        event.Add({&goes, [held] {}});
    }
    EXPECT_LT(held.use_count(), 10);
    event();
    EXPECT_EQ(held.use_count(), 2);
}

TEST_F(LifeTest, HooksFollowTheStateOfTheObjectAndTheComponent) {
    Root.SetActive(false);
    SceneObject& child = Root.AddChild("Child");
    Witness& witness = child.Add<Witness>();
    EXPECT_EQ(Diary(), "");
    Root.SetActive(true);
    EXPECT_EQ(Diary(), "create enable ");
    App->Frame(0.01);
    App->Frame(0.01);
    EXPECT_EQ(Diary(), "start update update ");
    witness.SetEnabled(false);
    App->Frame(0.01);
    EXPECT_EQ(Diary(), "disable ");
    witness.SetEnabled(true);
    Root.SetActive(false);
    EXPECT_EQ(Diary(), "enable disable ");
    Root.SetActive(true);

    // What is destroyed while it is hidden doesn't wake any more.
    SceneObject& hidden = Root.AddChild("Hidden");
    hidden.SetActive(false);
    hidden.Add<Witness>();
    Diary();
    hidden.Destroy();
    hidden.SetActive(true);
    EXPECT_EQ(Diary(), "");
    Root.SetActive(false);
    Root.SetActive(true);
    EXPECT_EQ(Diary(), "disable enable ");

    Ref<Witness> handle = &witness;
    Callback<> callback{&witness, [] { lives += "called "; }};
    callback();
    Root.Destroy();
    callback();
    EXPECT_FALSE(handle);
    EXPECT_EQ(Diary(), "called ");
    App->Frame(0.01);
    EXPECT_EQ(Diary(), "disable destroy ");
    EXPECT_TRUE(App->Get<Scenes>().Lasting().Roots().empty());
}

TEST_F(LifeTest, WhatIsPutOnAHiddenShelfSleepsInItsPlace) {
    SceneObject &child = Root.AddChild("Child"), &shelf = Root.AddChild("Shelf");
    child.Add<Witness>();
    shelf.SetPosition({5, 0, 0});
    shelf.SetActive(false);
    child.SetParent(shelf);
    EXPECT_EQ(Diary(), "create enable disable ");
    EXPECT_EQ(child.WorldPosition(), Vector3());
}

TEST_F(LifeTest, RoutinesGoOnFromFrameToFrameWhileTheirObjectIsActive) {
    Witness& witness = Root.Add<Witness>();
    witness.SetEnabled(false);  // which doesn't stop its routines
    Diary();
    witness.StartRoutine(witness.Count(2));
    EXPECT_EQ(Diary(), "0 ");
    App->Frame(0.01);
    EXPECT_EQ(Diary(), "1 ");
    App->Run(0.05, 0.01);
    EXPECT_EQ(Diary(), "");
    App->Run(0.02, 0.01);
    EXPECT_EQ(Diary(), "waited ");

    witness.StartRoutine(witness.Outer());
    App->Get<Time>().Scale = 0;
    App->Run(1, 0.1);
    EXPECT_EQ(Diary(), "0 ");
    App->Get<Time>().Scale = 4;
    App->Run(0.02, 0.01);
    EXPECT_EQ(Diary(), "waited outer ");

    witness.StartRoutine(witness.Count(5));
    Root.SetActive(false);
    App->Frame(0.01);
    Root.SetActive(true);
    App->Run(0.1, 0.01);
    EXPECT_EQ(Diary(), "0 ");

    ExpectErrorLine("A routine failed: no");
    witness.StartRoutine(witness.Fail());
    App->Frame(0.01);
}

TEST_F(LifeTest, ContainersMakeServicesAndFillTheirCollaborators) {
    auto app = MakeApp([](Container& container) {
        container.Bind<Purse, ICounter>();
        container.Bind<Gold>();
        container.Bind<Gold>([] { return std::make_unique<Gold>(); }).IfNotBound();
    });
    EXPECT_EQ(Diary(), "purse ");
    EXPECT_EQ(app->Get<ICounter>().Count(), 3);
    EXPECT_EQ(&app->Get<ICounter>(), &app->Get<Purse>());

    // Hooks that fail are told of, and the others run.
    for (const char* hook : {"Initialize", "Tick", "LateTick"}) ExpectErrorLine(std::string("Clumsy.") + hook);
    app = MakeApp([](Container& container) {
        container.Bind<Clumsy>();
        container.Bind<Purse>();
        container.Bind<Gold>();
    });
    app->Frame(0.01);
    EXPECT_EQ(Diary(), "purse ");
    auto isFailure = [](const std::string& line) { return line.find("Clumsy.LateTick") != line.npos; };
    EXPECT_TRUE(std::ranges::any_of(Log::RecentLines(), isFailure)) << "developers read it";

    auto failure = [this](auto install) -> std::string {
        try {
            MakeApp(install);
        } catch (const std::logic_error& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_NE(failure([](Container& c) { c.Bind<Lonely>().Eager(); }).find("Witness"), std::string::npos);
    EXPECT_NE(failure([](Container& c) { c.Bind<Snake>().Eager(); }).find("needs itself"), std::string::npos);
}

class Guest : public Component, public ITickable {
    COMPONENT(Guest, Component)
public:
    void Tick() override { lives += "guest "; }
};
DEFINE_COMPONENT(Guest, FIELDS(), EVENTS())

class Host : public Service, public ITickable {
public:
    void Tick() override { Invite.RunOnce(); }
    Callback<> Invite;
};

TEST_F(LifeTest, ServicesMayAskForEachOtherWhileTheyEnd) {
    auto services = std::make_shared<Container>();
    services->Bind<Elder>().Eager();
    services->Bind<Younger>().Eager();
    services->Bind<Gold>();
    services->CreateServices();
    services.reset();
    EXPECT_EQ(Diary(), "younger and elder elder ");
}

TEST_F(LifeTest, HooksMayProvideFurtherOnes) {
    auto app = MakeApp([](Container& container) {
        container.Bind<Host>();
        container.Bind<Gold>();
    });
    SceneObject& root = app->Get<Scenes>().Lasting().AddRoot("Root");
    Host& host = app->Get<Host>();
    host.Invite = {&host, [&] {
                       for (int i = 0; i < 3; ++i) app->Services().Provide(TypeIdOf<Guest>(), root.Add<Guest>());
                   }};
    app->Frame(0.01);
    EXPECT_EQ(Diary(), "");
    app->Frame(0.01);
    EXPECT_EQ(Diary(), "guest guest guest ");
}

TEST(Event, ListenersMayChangeWhileItFires) {
    Service owner;
    Event<int> event;
    int sum = 0;
    event.Add({&owner, [&](int n) {
                   sum += n;
                   event.Clear();
                   event.Add({&owner, [&](int m) { sum += 100 * m; }});
               }});
    event.Add({&owner, [&](int n) { sum += 10 * n; }});
    event(1);
    EXPECT_EQ(sum, 1);
    event(2);
    EXPECT_EQ(sum, 201);
}

}  // namespace
