#include "../ErrorLines.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/StartupSignals.h"
#include "server/Bundles.h"
#include "shell/Client.h"
#include "shell/bundles/AssetBundleManager.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace ZVK;
using Server::Mood;

namespace {

namespace fs = std::filesystem;

// The real client, from its title on, with a server that has bundles for it.
struct Bundles : testing::Test {
    std::string Folder =
        testing::TempDir() + "bundles-" + testing::UnitTest::GetInstance()->current_test_info()->name();
    std::string Data = Folder + "/data", Shelf = Folder + "/shelf";
    std::unique_ptr<Server::GameServer> Game;
    std::unique_ptr<Application> Client;
    std::optional<Pilot> Player;

    Bundles() {
        fs::remove_all(Folder);
        Offer(std::string(300000, 'a'));
        Game = std::make_unique<Server::GameServer>(
            Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server", .Bundles = Shelf});
    }
    ~Bundles() override {
        Client = nullptr;
        fs::remove_all(Folder);
    }

    // Seven bundles, one of which holds this text.
    void Offer(const std::string& text) {
        std::map<std::string, Server::BundleRecipe> recipes{{"home/story", {{{"Tale.txt", text}}, {"home/1"}}}};
        for (char c = '1'; c <= '6'; ++c)
            recipes[std::string("home/") + c] = {{{"Note.txt", std::string(1000, c)}}, {"home/story"}};
        Server::SaveBundles(Server::PackBundles(recipes), Shelf);
    }
    // With `data`, it remembers its player and its bundles.
    void Start(const std::string& data = {}) {
        Client = nullptr;  // the one before must have closed its files
        Client = MakeClient({.Device = std::make_shared<SdlGraphics>(360, 640),
                             .Assets = SOURCE_DIR "/assets",
                             .Data = data,
                             .Server = "http://127.0.0.1:" + std::to_string(Game->Port()) + "/api/"});
        Client->Get<Scenes>().Load("Front");
        Player.emplace(*Client);
    }
    // A client that keeps its data runs on the real clock, and replies take real time.
    bool Wait(const std::function<bool()>& condition, double step = 1 / 60.0) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            Client->Frame(step);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    bool Tap(const char* widget) {
        return Wait([&] { return Player->Find(widget) != nullptr; }) && Player->Tap(widget);
    }
    void EnterAsGuest() {
        ASSERT_TRUE(Tap("Title/Guest"));
        ASSERT_TRUE(Tap("Question/Panel/Buttons/Yes"));
        Player->Wait(1);  // until the next question has taken its place
        ASSERT_TRUE(Tap("Question/Panel/Buttons/Yes"));
    }
    bool HasAll() { return Client->Get<SignalManager>().IsInHistory<InitialAssetBundleLoadedSignal>(); }
    bool IsReady() {
        return Wait([this] { return HasAll(); });
    }
    std::string Tale() {
        auto& manager = Client->Get<AssetBundleManager>();
        Wait([&] { return manager.IS_INITIALIZED(); });
        auto operations = manager.LoadBundleAsync("home/story");
        Wait([&] { return manager.GetLoadedBundle("home/1") && manager.GetLoadedBundle("home/story"); });
        const AssetBundle::Asset* tale = operations.at(0)->Bundle ? operations[0]->Bundle->Find("Tale") : nullptr;
        return tale ? std::string(tale->Bytes) : "none";
    }
    int Downloads() { return Game->Bundles().Requests("home/story"); }
};

}  // namespace

TEST_F(Bundles, AreDownloadedOnceAndStayOverRestarts) {
    Start(Data);
    EnterAsGuest();
    ASSERT_TRUE(IsReady());  // a new player isn't asked
    EXPECT_EQ(Tale(), std::string(300000, 'a'));
    EXPECT_EQ(Downloads(), 1);

    Start(Data);
    ASSERT_TRUE(IsReady());
    EXPECT_EQ(Tale(), std::string(300000, 'a'));
    EXPECT_EQ(Downloads(), 1);
    EXPECT_EQ(Player->Find("Question/Panel"), nullptr);
}

TEST_F(Bundles, OfLastYearAndHalfWrittenOnesAreReplaced) {
    Start(Data);
    EnterAsGuest();
    ASSERT_TRUE(IsReady());
    Client = nullptr;
    Offer(std::string(400000, 'b'));
    std::string half = Data + "/bundles/home/1";
    for (const auto& file : fs::directory_iterator(half)) fs::resize_file(file.path(), 500);
    std::ofstream(half + "/0.part") << "half";

    Start(Data);
    ASSERT_TRUE(Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(IsReady());
    EXPECT_EQ(Tale(), std::string(400000, 'b'));
    EXPECT_EQ(Downloads(), 2);
    EXPECT_EQ(Game->Bundles().Requests("home/1"), 2);
    EXPECT_EQ(Game->Bundles().Requests("home/2"), 1);
    for (const char* name : {"/home/1", "/home/story"}) {
        int files = 0;
        for (const auto& file : fs::directory_iterator(Data + "/bundles" + name)) files += file.is_regular_file();
        EXPECT_EQ(files, 1) << name;
    }
}

TEST_F(Bundles, EveryTroubleEndsInARetryThatWorks) {
    struct Case {
        Mood Is;
        const char *OfVersions, *OfBundle;  // what the log says
    };
    for (const Case& trouble : {Case{Mood::Silent, "version file: 0", "no more bytes arrive"},
                                {Mood::Refusing, "version file: 503", "status 503"},
                                {Mood::Cut, "version file: 0", "Error home/"},
                                {Mood::Nonsense, "version file is damaged", "isn't the file"}}) {
        SCOPED_TRACE(trouble.OfVersions);
        ExpectErrorLine(trouble.OfVersions);
        ExpectErrorLine(trouble.OfBundle);
        int before = Downloads();
        Start();
        Game->Bundles().SetMood(trouble.Is);
        EnterAsGuest();
        auto isAsked = [this] { return Player->Find("Notice/Panel/Buttons/Yes") != nullptr; };
        ASSERT_TRUE(Wait(isAsked, 0.1));
        Game->Bundles().SetMood(Mood::Fine);
        ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
        ASSERT_TRUE(Wait([this] { return Client->Get<AssetBundleManager>().VERSION_CHECKER().IsDone; }));

        Game->Bundles().SetMood(trouble.Is);
        Player->Wait(1);  // until the popup is gone
        ASSERT_TRUE(Wait(isAsked, 0.5));
        EXPECT_FALSE(HasAll());
        Game->Bundles().SetMood(Mood::Fine);
        ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
        ASSERT_TRUE(IsReady());
        int tries = Downloads() - before;
        EXPECT_EQ(Tale(), std::string(300000, 'a'));
        EXPECT_EQ(Downloads() - before, tries);  // from the cache
    }
}
