// From the title to the main menu, as a player meets it, with everything that may go wrong on the way.

#include "../Quiet.h"
#include "Title.h"
#include "bundles/AssetBundleManager.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Layouts.h"
#include "engine/Lifecycle.h"
#include "engine/Pointer.h"
#include "engine/Settings.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "foundation/ISceneLoaderService.h"
#include "foundation/LoadingSignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "server/Tables.h"
#include "shell/front/FrontScreenHandler.h"
#include "shell/front/LoginManager.h"
#include "shell/scenes/LoadingUiHandler.h"

using namespace ZVK;
using Server::Mood;

namespace {

struct Front : Title {
    // Answers each popup of the kind that offers another try.
    bool TryAgain() {
        for (const char* button : {"Notice/Panel/Buttons/Yes", "Question/Panel/Buttons/Yes"})
            if (Player->Find(button)) return Player->Tap(button);
        return false;
    }
    bool IsAskedToTryAgain() {
        return Wait(
            [this] {
                return Player->Find("Notice/Panel/Buttons/Yes") != nullptr ||
                       Player->Find("Question/Panel/Buttons/Yes") != nullptr;
            },
            0.25);
    }
    template <class Signal>
    static bool Has(Application& client) {
        return client.Get<SignalManager>().IsInHistory<Signal>();
    }
};

}  // namespace

TEST_F(Front, AGuestChoosesALanguageAndAgreesToTheTerms) {
    Start(Data);
    ASSERT_TRUE(Tap("Title/Guest"));
    ASSERT_TRUE(Tap("Question/Panel/Buttons/No"));  // thinks better of it
    Player->Wait(1);
    ASSERT_TRUE(Tap("Title/Guest"));
    ASSERT_TRUE(Tap("Question/Panel/Buttons/Yes"));
    Player->Wait(1);
    Player->PressBack();  // and again, which chooses no language
    Player->Wait(1);
    Game->SetMood(Mood::Silent);
    EnterAsGuest("No");
    Player->Wait(1);  // while the server takes its time
    EXPECT_FALSE(Player->Find("Title/Guest"));
    EXPECT_TRUE(Player->Find("Title/Status"));
    Game->SetMood(Mood::Fine);
    ASSERT_TRUE(WaitForSignal<LoginDoneSignal>());
    EXPECT_EQ(Client->Get<LocalizationManager>().CurrentLanguage(), Language::ID);
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    EXPECT_FALSE(Client->Get<Settings>().Has("TERMSOFSERVICE"));
    ASSERT_TRUE(Tap("Title/Tap"));
    EXPECT_TRUE(Client->Get<Settings>().GetText("TERMSOFSERVICE").starts_with("TOS_AGREE_"));
    // It is on the disk before the next scene comes, in which the game may die.
    EXPECT_TRUE(Wait([this] { return Settings(Data).Has("TERMSOFSERVICE"); }));

    Start(Data);  // asks only for the tap, in his language
    EXPECT_EQ(Client->Get<LocalizationManager>().CurrentLanguage(), Language::ID);
    ASSERT_TRUE(Tap("Title/Tap"));
}

TEST_F(Front, AnAccountLeadsToItsPlayer) {
    auto logIn = [this](const char* email, const char* password, const char* button) {
        ASSERT_TRUE(Tap("Body/Email"));
        for (const char* text : {email, password}) {
            if (text == password) Client->Get<Input>().Press(Key::Enter);  // leads on to the other field
            Player->Wait(0.05);
            Client->Get<Input>().Press(Key::End);
            for (int i = 0; i < 40; ++i) Client->Get<Input>().Press(Key::Erase);
            Player->Wait(0.05);
            Player->Type(text);
        }
        ASSERT_TRUE(Tap(button));
    };
    auto note = [this] { return Player->Find("Body/Note")->Get<Text>()->Value(); };
    auto player = [this] { return Client->Get<LoginManager>().PlayerId(); };
    std::vector<std::string> players;
    for (const char* email : {"ayu@lantern.example", "budi@lantern.example"}) {
        Start();
        static_cast<ManualClock&>(Client->Get<Clock>()).Advance(TimeSpan::FromDays(20'000));  // a device that is wrong
        ASSERT_TRUE(Tap("Title/Login"));
        logIn(email, "short", "Panel/New");
        EXPECT_TRUE(Wait([&] { return note().find("at least 8") != std::string::npos; }));
        logIn(email, "seven lanterns", "Panel/New");
        ASSERT_TRUE(WaitForSignal<InitialLoadDoneSignal>());
        players.push_back(player());
    }
    EXPECT_NE(players[0], players[1]);

    Start(Data);
    ASSERT_TRUE(Tap("Title/Login"));
    ASSERT_TRUE(Wait([this] { return Player->Find("Body/Email") != nullptr; }));
    Player->Wait(0.5);
    ASSERT_TRUE(Tap("Body/Email"));
    Client->Get<Input>().Press(Key::Tab);
    Player->Type("seven lanterns");  // in the same frame, as password managers do
    EXPECT_EQ(Player->Find("Body/Email")->Get<InputField>()->Value(), "");
    ASSERT_TRUE(Tap("Account/Panel/Paper/Close"));  // thinks better of it
    Player->Wait(1);
    Game->SetMood(Mood::Slow);
    ASSERT_TRUE(Tap("Title/Login"));
    Client->Get<Lifecycle>().Focused(true);  // loses patience, and looks in again
    ASSERT_TRUE(Tap("Title/Login"));
    logIn(" Ayu@lantern.example", "six lanterns", "Panel/Confirm");
    EXPECT_TRUE(Wait([&] { return note().find("is wrong") != std::string::npos; }));
    Game->SetMood(Mood::Refusing);
    logIn("ayu@lantern.example", "seven lanterns", "Panel/Confirm");
    EXPECT_TRUE(Wait([&] { return note().find("isn't answering") != std::string::npos; }));
    Game->SetMood(Mood::Fine);
    ASSERT_TRUE(Tap("Panel/Confirm"));
    ASSERT_TRUE(WaitForSignal<LoginDoneSignal>());
    EXPECT_EQ(player(), players[0]);
    EXPECT_TRUE(Wait([this] { return Client->Get<LoginManager>().Email() == "ayu@lantern.example"; }));
    Start(Data);  // the link is kept
    ASSERT_TRUE(WaitForSignal<LoginDoneSignal>());
    EXPECT_EQ(player(), players[0]);
}

// Whatever happens to the server, and whenever: as soon as it is back, another try leads on.
TEST_F(Front, EveryStationCanBeTriedAgain) {
    struct Station {
        const char* Name;
        bool (*IsReached)(Application&);
    };
    constexpr Station stations[] = {{"health check", [](Application&) { return true; }},
        {"player", [](Application& client) { return Has<IdCheckSignal>(client) && Has<SystemCheckedSignal>(client); }},
        {"first tables", &Has<LoginDoneSignal>}, {"other tables", &Has<InitialLoadDoneSignal>}};
    for (const Station& station : stations)
        for (Mood mood : {Mood::Silent, Mood::Refusing, Mood::Cut, Mood::Nonsense}) {
            SCOPED_TRACE(std::string(station.Name) + ", " + std::to_string(static_cast<int>(mood)));
            Start();
            // Exactly when the station is reached, before the next request is sent.
            auto& signals = Client->Get<SignalManager>();
            bool isOut = station.IsReached(*Client);
            if (isOut) Game->SetMood(mood);
            signals.Subscribe<ISignal>(&signals, [&](auto&) {
                if (!isOut && station.IsReached(*Client)) Game->SetMood(mood);
                isOut = isOut || station.IsReached(*Client);
            });
            if (station.IsReached != stations[0].IsReached) EnterAsGuest();
            Player->Wait(0.5);  // until that question is gone
            ASSERT_TRUE(IsAskedToTryAgain());
            EXPECT_FALSE(Has<AllLoadDoneSignal>(*Client));
            Game->SetMood(Mood::Fine);
            ASSERT_TRUE(TryAgain());
            if (station.IsReached == stations[0].IsReached) EnterAsGuest();
            ASSERT_TRUE(Wait([&] {
                TryAgain();  // what timed out meanwhile asks once more
                return Has<AllLoadDoneSignal>(*Client);
            }));
            Client = nullptr;  // it still fires signals while it ends
        }
}

// What is on the disk at any moment is what a killed client leaves behind.
TEST_F(Front, AKilledClientStartsAgain) {
    std::filesystem::create_directories(Data);
    std::vector<std::string> copies;
    auto keep = [&] {
        copies.push_back(Folder + "/killed-" + std::to_string(copies.size()));
        std::filesystem::copy(Data, copies.back(), std::filesystem::copy_options::recursive);
    };
    Start(Data);
    ASSERT_TRUE(WaitForSignal<IdCheckSignal>());
    keep();
    EnterAsGuest();
    keep();
    ASSERT_TRUE(WaitForSignal<LoginDoneSignal>());
    keep();
    ASSERT_TRUE(WaitForSignal<InitialLoadDoneSignal>());
    keep();
    std::string player = Client->Get<LoginManager>().PlayerId();
    for (size_t i = 0; i < copies.size(); ++i) {
        SCOPED_TRACE(copies[i]);
        Start(copies[i]);
        ASSERT_TRUE(WaitForSignal<IdCheckSignal>());
        if (!Client->Get<LoginManager>().HasPlayerId()) EnterAsGuest();
        ASSERT_TRUE(WaitForSignal<AllLoadDoneSignal>());
        EXPECT_TRUE(i < 2 || Client->Get<LoginManager>().PlayerId() == player);
    }
}

// As after the first chapter, when the rest is downloaded.
TEST_F(Front, TheTitleCanBeShownAgain) {
    Start();
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(WaitForSignal<AllLoadDoneSignal>());
    auto& signals = Client->Get<SignalManager>();
    std::string player = Client->Get<LoginManager>().PlayerId();
    Client->Get<AssetBundleManager>().BYPASS_POPUP = true;
    signals.RemoveHistory<InitialAssetBundleLoadedSignal>();
    signals.RemoveHistory<InitialLoadDoneSignal>();
    Client->Get<Scenes>().Load("Front");
    ASSERT_TRUE(WaitForSignal<InitialLoadDoneSignal>());
    Player->Wait(1.5);
    EXPECT_EQ(Player->Find("Title/Guest"), nullptr);
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));  // only the tap on the title confirms them
    ASSERT_TRUE(Tap("Title/Tap"));
    EXPECT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Main"; }));
    EXPECT_EQ(Client->Get<LoginManager>().PlayerId(), player);
    EXPECT_EQ(Game->Requests("HealthCheck"), 1);
    EXPECT_EQ(Game->Requests("CreatePlayer"), 1);
}

TEST_F(Front, ATitleLeftOpenOvernightLeadsIntoTheNewDay) {
    DateTime start = ManualClock().Start;
    auto now = std::make_shared<std::atomic<int64_t>>(start.Ticks);  // the server outlives this function
    Game = std::make_unique<Server::GameServer>(Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server",
        .Bundles = Shelf,
        .Now = [now] { return DateTime{*now}; },
        .SkipsPrologue = true});
    Start();
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(WaitForSignal<AllLoadDoneSignal>());
    ASSERT_TRUE(Wait(IsQuiet(*Client)));
    auto& signals = Client->Get<SignalManager>();
    std::string popups;
    signals.Subscribe<ShowPopupSignal>(
        &signals, [&](const ShowPopupSignal& popup) { popups += popup.StringGroupPath + " "; });
    // As a window that was minimised does, it wakes up in the morning and is tapped at once.
    static_cast<ManualClock&>(Client->Get<Clock>()).Advance(TimeSpan::FromHours(20));
    *now += TimeSpan::FromHours(20).Ticks;
    Game->SetMood(Mood::Slow);
    ASSERT_TRUE(Tap("Title/Tap"));
    ASSERT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Main"; }));
    auto isDark = [this] {
        SceneObject* curtain = Player->Find("Curtain/Cover");
        return curtain && curtain->Opacity > 0.9f;
    };
    EXPECT_TRUE(isDark());
    Wait([&] { return popups.find("new_day") != popups.npos; });
    EXPECT_EQ(popups.find("new_day"), popups.npos) << popups;

    // It closes again when the same client comes back to the title.
    Client->Get<Scenes>().Load("Front");
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(Tap("Title/Tap"));
    ASSERT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Main"; }));
    EXPECT_TRUE(isDark());
}

// Which opens with a battle.
TEST_F(Front, NewPlayersBeginWithTheStory) {
    Game = std::make_unique<Server::GameServer>(
        Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server", .Bundles = Shelf});
    Start();
    auto& signals = Client->Get<SignalManager>();
    signals.Subscribe<InitialLoadDoneSignal>(&signals, [this] { Game->SetMood(Mood::Slow); });
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(Tap("Title/Tap"));
    EXPECT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Battle"; }));
    EXPECT_GT(Player->Find("Curtain/Cover")->Opacity, 0.9f);
    // What was still on its way arrives after the title has gone.
    EXPECT_TRUE(WaitForSignal<AllLoadDoneSignal>());
}

TEST_F(Front, TheTitleComesBackWhenTheStoryCannotBegin) {
    Game = std::make_unique<Server::GameServer>(
        Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server", .Bundles = Shelf});
    Start();
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(WaitForSignal<AllLoadDoneSignal>());
    ASSERT_TRUE(Wait(IsQuiet(*Client)));
    Game->SetMood(Mood::Refusing, 1);
    ASSERT_TRUE(Tap("Title/Tap"));
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
    Player->Wait(1);
    EXPECT_EQ(Player->Find("Main/Title")->Opacity, 1);
    ASSERT_TRUE(Tap("Title/Tap"));
    EXPECT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Battle"; }));
}

TEST_F(Front, WhoeverLeftTheFirstChapterBeginsAnew) {
    Game = std::make_unique<Server::GameServer>(Server::GameServer::Setup{
        .Content = SOURCE_DIR "/assets/server", .Bundles = Shelf, .Adapt = [](Server::Tables& tables) {
            tables.NewPlayer.HasReset = false;
            tables.NewPlayer.Campaign.CurrentChapter = "0";
            tables.NewPlayer.Campaign.CurrentSegment = "4";
        }});
    Start();
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(WaitForSignal<AllLoadDoneSignal>());
    std::string player = Client->Get<LoginManager>().PlayerId();
    ASSERT_TRUE(Tap("Title/Tap"));
    ASSERT_TRUE(Wait(IsQuiet(*Client)));
    Game->SetMood(Mood::Refusing, 1);
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
    Player->Wait(1);
    EXPECT_EQ(Client->Get<LoginManager>().PlayerId(), player);
    // The new player is there, also when the answer only names him.
    auto& signals = Client->Get<SignalManager>();
    signals.Subscribe<ResponseReceivedSignal>(&signals, [](const ResponseReceivedSignal& received) {
        if (auto reply = received.Is<ResetAccountResponse>()) reply->NewPlayer = nullptr;
    });
    ASSERT_TRUE(Tap("Title/Tap"));  // it's there again
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Wait([this] { return Client->Get<Scenes>().Active()->Name() == "Main"; }));
    EXPECT_NE(Client->Get<LoginManager>().PlayerId(), player);
}

TEST_F(Front, WhoHasAnOldClientCanUpdateItOrLeave) {
    Start();
    Player->Wait(0.1);
    Client->Get<SignalManager>().Fire(ClientOldSignal());
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Update"));
    EXPECT_EQ(dynamic_cast<SimulatedDevice&>(Client->Get<Device>()).OpenedUrls.size(), 1u);
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Close"));
    EXPECT_TRUE(Client->Get<Lifecycle>().IsQuitting());
}

TEST_F(Front, ScenesChangeThroughAnEmptyOne) {
    Start();
    Player->Wait(0.1);
    std::string scenes;
    Client->Get<SignalManager>().Subscribe<SceneLoadedSignal>(
        &*Client->Get<Scenes>().Active()->GetContainer()->Find<SignalManager>(),
        // The empty one may be gone before it is told of.
        [&](const SceneLoadedSignal& loaded) { scenes += (loaded.Scene ? loaded.Scene->Name() : "Empty") + " "; });
    auto* loader = Client->Services().Find<ISceneLoaderService>();
    loader->LoadSceneAsync("Sample");
    loader->LoadSceneAsync("Sample");
    Player->Wait(0.1);
    loader->LoadSceneAsync("Sample");
    loader->LoadSceneAsync("Gallery");
    Player->Wait(0.1);
    EXPECT_EQ(scenes, "Empty Sample Empty Gallery ");
}

TEST_F(Front, TheLoadingOverlayCountsInPairs) {
    Start();
    Player->Wait(1);
    auto& signals = Client->Get<SignalManager>();
    auto isThere = [this] {
        Client->Frame(0.01);
        return Player->Find("Loading/Wait") != nullptr;
    };
    signals.Fire(StartLoadingSignal());
    EXPECT_FALSE(isThere());  // the title shows its own progress
    signals.Fire(TappedToStartSignal());
    EXPECT_TRUE(isThere());
    signals.Fire(LoadAssetStartSignal());
    signals.Fire(EndLoadingSignal());
    EXPECT_TRUE(isThere());
    signals.Fire(LoadAssetEndSignal());
    EXPECT_FALSE(isThere());
    signals.Fire(EndLoadingSignal());  // of nothing
    Client->Get<Pointer>().Press({});
    signals.Fire(StartLoadingSignal());
    EXPECT_FALSE(isThere()) << "what is pressed can still be tapped";
    Client->Get<Pointer>().Release({});
    EXPECT_TRUE(isThere());
    signals.Fire(EndLoadingSignal());
    EXPECT_FALSE(isThere());
    signals.Subscribe<LoadAssetEndSignal>(&signals, [&] { signals.Fire(StartLoadingSignal()); });
    signals.Fire(LoadAssetEndSignal());
    EXPECT_TRUE(isThere()) << "a tap before the next frame wouldn't be held off";
}

TEST_F(Front, ALoadingBarFollowsWithoutJumps) {
    Start();
    Player->Wait(0.1);
    SceneObject& made = *Client->Get<Layouts>().Build("parts/loading-bar", *Player->Find("Main/Title"));
    auto& bar = *made.Get<LoadingUiHandler>();
    int completed = 0;
    bar.SetOnProgressBarCompleted({&bar, [&completed] { ++completed; }});
    auto shown = [&](double seconds) {
        Player->Wait(seconds);
        return made.Find("Share")->Get<Text>()->Value();
    };
    bar.SetTargetProgress(0.5f);
    EXPECT_EQ(shown(1.75), "25%");
    EXPECT_EQ(shown(2), "50%");
    bar.SetTargetProgress(1);
    EXPECT_EQ(shown(1.75), "75%");
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(shown(2), "100%");
    EXPECT_EQ(completed, 1);
}
