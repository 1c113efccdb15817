#include "Title.h"
#include "bundles/AssetBundleLoader.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"

#include <fstream>

using namespace ZVK;
using Server::Mood;

namespace {

namespace fs = std::filesystem;

// With a server that has bundles.
struct Bundles : Title {
    Bundles() { Offer(std::string(300000, 'a')); }

    // Bundles of all kinds, one of which holds this text.
    void Offer(const std::string& text) {
        std::map<std::string, Server::BundleRecipe> recipes{{"home/story", {{{"Tale.txt", text}}, {"home/1"}}}};
        for (char c = '1'; c <= '6'; ++c)
            recipes[std::string("home/") + c] = {{{"Note.txt", std::string(1000, c)}}, {"home/story"}};
        std::string picture = SdlGraphics(8, 4).Capture();
        recipes["art"] = {{{"Leaf.png", picture}, {"Icons/Sun.png", picture}, {"Broken.png", "no picture"},
                              {"Sign.json", R"({ "name": "Sign", "size": [10, 10] })"}},
            {}};
        recipes["lost"] = {{{"Leaf.png", picture}}, {}};
        recipes["lonely"] = {{{"Leaf.png", picture}}, {"lost"}};
        Server::SaveBundles(Server::PackBundles(recipes), Shelf);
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

TEST_F(Bundles, WhatTheGameHasNeededSinceIsNotCountedAgain) {
    Start();
    auto& manager = Client->Get<AssetBundleManager>();
    manager.BYPASS_UPDATE = true;  // as in the first chapter
    manager.Initialize(Game->Address() + "../asset_bundle/Production/");
    ASSERT_TRUE(Wait([&] { return manager.IS_INITIALIZED(); }));
    uint64_t all = manager.PreloadAllBundle()->CalculatedSizeTotal();
    EXPECT_EQ(Tale(), std::string(300000, 'a'));
    EXPECT_LT(manager.PreloadAllBundle()->CalculatedSizeTotal(), all);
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
    ASSERT_TRUE(Wait([this] { return Player->Find("Question/Panel/Buttons/Yes"); }));
    Player->PressBack();  // which doesn't end the game
    Player->Wait(1);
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
             {Mood::Refusing, "version file: 503", "status 503"}, {Mood::Cut, "version file: 0", "bytes"},
             {Mood::Nonsense, "version file is damaged", "isn't the file"}}) {
        SCOPED_TRACE(trouble.OfVersions);
        ExpectErrorLine(trouble.OfVersions);
        ExpectErrorLine(trouble.OfBundle);
        int before = Downloads();
        Start();
        Game->Bundles().SetMood(trouble.Is);
        EnterAsGuest();
        float shown = 0;
        auto goesOn = [&] {
            if (SceneObject* bar = Player->Find("Title/Download")) {
                EXPECT_GE(bar->Get<ProgressBar>()->Value(), shown);
                shown = bar->Get<ProgressBar>()->Value();
            }
            return true;
        };
        auto isAsked = [&] { return goesOn() && Player->Find("Notice/Panel/Buttons/Yes") != nullptr; };
        ASSERT_TRUE(Wait(isAsked, 0.1));
        Game->Bundles().SetMood(Mood::Fine);
        ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
        ASSERT_TRUE(Wait([this] { return Client->Get<AssetBundleManager>().VERSION_CHECKER().IsDone; }));

        Game->Bundles().SetMood(trouble.Is);
        Player->Wait(1);  // until the popup is gone
        ASSERT_TRUE(Wait(isAsked, 0.5));
        EXPECT_FALSE(HasAll());
        EXPECT_EQ(shown > 0, trouble.Is == Mood::Cut);  // half of a bundle came
        Game->Bundles().SetMood(Mood::Fine);
        ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
        ASSERT_TRUE(Wait([&] { return goesOn() && HasAll(); }));
        int tries = Downloads() - before;
        EXPECT_EQ(Tale(), std::string(300000, 'a'));
        EXPECT_EQ(Downloads() - before, tries);  // from the cache
    }
}

TEST_F(Bundles, MayBeReplacedWhileTheyAreDownloaded) {
    Start();
    EnterAsGuest();
    ASSERT_TRUE(WaitForSignal<AssetDownloadStartedSignal>());
    Offer(std::string(400000, 'b'));
    ExpectErrorLine("isn't the file");
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(IsReady());
    EXPECT_EQ(Tale(), std::string(400000, 'b'));
}

TEST_F(Bundles, AFullDeviceIsToldOf) {
    fs::create_directories(Data + "/bundles");
    std::ofstream(Data + "/bundles/art") << "This stands in the way.";
    ExpectErrorLine("Can't keep AssetBundle art");
    Start(Data);
    EnterAsGuest();
    ASSERT_TRUE(Wait([this] { return Player->Find("Notice/Panel/Buttons/Yes") != nullptr; }));
    EXPECT_EQ(Player->Find("Notice/Panel/Content")->Get<Text>()->Value().substr(0, 24), "There isn't enough room ");
    EXPECT_FALSE(HasAll());
    fs::remove(Data + "/bundles/art");
    ASSERT_TRUE(Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(IsReady());
    ASSERT_TRUE(Wait([this] { return Client->Get<AssetBundleManager>().IS_INITIALIZED(); }));
    EXPECT_EQ(Game->Bundles().Requests(AssetBundleManager::PlatformFolder), 1);  // from the cache by then
}

TEST_F(Bundles, EveryLoadIsAnsweredOnce) {
    fs::remove(Shelf + "/lost");  // the game goes on without it
    Start();
    auto& assets = Client->Get<AssetBundleLoader>();
    Player->Wait(0.1);
    SceneObject& place = Player->Find("Title")->AddChild("Place");
    std::map<std::string, std::string> answers;
    auto failed = [&](const std::string& what) {
        return AssetBundleLoader::Failed{&place, [&, what](BundleError error) { answers[what] += NameOf(error); }};
    };
    auto sprite = [&](const std::string& what) {
        return Callback<Sprite>{&place, [&, what](const Sprite& shown) {
                                    answers[what] += shown ? Format("{}x{}", shown->Size.X, shown->Size.Y) : "none";
                                }};
    };
    auto ask = [&](const std::string& bundle, const std::string& asset) {
        assets.LoadSprite(bundle, asset, sprite(bundle + "." + asset), failed(bundle + "." + asset));
    };
    ask("art", "Leaf");  // waits until the bundles are known
    EnterAsGuest();
    ASSERT_TRUE(Wait([&] { return !answers.empty(); }));
    for (const char* asset : {"Leaf", "Root", "Sign", "Broken", ""}) ask("art", asset);
    ask("lonely", "Leaf");
    ask("nowhere", "Leaf");
    assets.LoadSpriteFromAtlas("art", "Icons", "Sun", sprite("sun"));
    Client->Get<ISpriteLoader>().LoadSpriteFromAtlas("art", "Icons", "Sun", sprite("icon"));
    assets.LoadSpriteFromAtlas("art", "Icons", "Rain", sprite("rain"));
    assets.LoadSpriteFromAtlas("art", "Signs", "Sun", sprite("signs"));
    assets.AddChild(&place, "art", "Sign",
        {&place, [&](SceneObject* made) { answers["child"] += made->Name + " in " + made->Parent()->Name; }},
        failed("child"));
    Player->Wait(1);
    EXPECT_EQ(answers, (std::map<std::string, std::string>{{"art.Leaf", "8x48x4"}, {"art.Root", "ASSET_NOT_FOUND"},
                           {"art.Sign", "CAST_FAILED"}, {"art.Broken", "CAST_FAILED"}, {"art.", "EMPTY_NAME"},
                           {"lonely.Leaf", "BUNDLE_NOT_FOUND"}, {"nowhere.Leaf", "BUNDLE_NOT_FOUND"}, {"sun", "8x4"},
                           {"icon", "8x4"}, {"rain", "none"}, {"signs", "none"}, {"child", "Sign in " + place.Name}}));
    answers.clear();
    ask("home/2", "Note");
    assets.ClearWorkerJob();
    Player->Wait(1);
    EXPECT_EQ(answers["home/2.Note"], "BUNDLE_NOT_FOUND");
}

TEST(AssetBundleLoader, CutsSheetsIntoCells) {
    struct Case {
        int Width, Height, Cell;
        std::vector<Vector2> Corners;  // upper left ones, in the sheet
    };
    for (const Case& sheet : {Case{512, 256, 1024, {{0, 0}, {256, 0}}}, {100, 100, 200, {}}, {100, 100, 0, {}},
             {64, 64, 32, {{0, 32}, {32, 32}, {0, 0}, {32, 0}}}}) {
        auto texture = std::make_shared<Texture>();
        texture->Width = sheet.Width;
        texture->Height = sheet.Height;
        std::vector<Vector2> corners;
        for (const Sprite& cell : AssetBundleLoader::Slice(texture, sheet.Cell, sheet.Cell))
            corners.push_back({cell->Source.X, cell->Source.Y});
        EXPECT_EQ(corners, sheet.Corners) << sheet.Cell;
    }
}

// What a server or a bad line makes of the list must never lead the client to other files.
TEST_F(Bundles, OnlyASoundVersionFileCounts) {
    std::string hash(32, 'a');
    struct Case {
        std::string Text;
        int Bundles;  // none at all when it is refused
    };
    for (const Case& list : {Case{"", 0}, {"a 1 " + hash + " 5\r\nb/c 1 " + hash + "\rd\n", 3},
             {"a 1 " + hash + " 5 more\n", 1}, {"a  " + hash + " 5\n", -1}, {"a 1 " + hash + "\na 1 " + hash, -1},
             {"a 1 abc 5\n", -1}, {"a 1 " + hash + " -5\n", -1}, {"../a 1 " + hash + " 5\n", -1},
             {"/a 1 " + hash + " 5\n", -1}, {"a\\b 1 " + hash + " 5\n", -1}}) {
        SCOPED_TRACE(list.Text);
        Server::SaveBundles({{"version.txt", list.Text}}, Shelf);
        Start();
        auto& manager = Client->Get<AssetBundleManager>();
        manager.BYPASS_UPDATE = true;
        manager.Initialize(Game->Address() + "../asset_bundle/Production/");
        auto& checker = manager.VERSION_CHECKER();
        if (list.Bundles < 0) ExpectErrorLine("version file is damaged");
        ASSERT_TRUE(Wait([&] { return checker.IsDone || checker.IsFailed; }));
        EXPECT_EQ(checker.IsFailed, list.Bundles < 0);
        EXPECT_EQ(checker.OutOfDateBundles.size(), static_cast<size_t>(std::max(list.Bundles, 0)));
        EXPECT_EQ(checker.IsUptoDate, list.Bundles >= 0);
        EXPECT_FALSE(manager.BYPASS_UPDATE && checker.IsDone);
    }
}
