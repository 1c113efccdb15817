#include "../../tools/bake/Bake.h"
#include "../../tools/bake/Pixels.h"
#include "../../tools/bake/Score.h"
#include "../ErrorLines.h"
#include "engine/Json.h"

#include <csignal>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/resource.h>

namespace {

// A project with one list, and a folder of art to make it from.
struct BakeTest : testing::Test {
    fs::path Folder = fs::path(testing::TempDir()) / testing::UnitTest::GetInstance()->current_test_info()->name();
    fs::path Out = Folder / "out";
    Packages Art{.Core = Folder / "art"};

    BakeTest() {
        fs::remove_all(Folder);
        fs::create_directories(Folder / "assets/look");
        fs::create_directories(Art.Core / "images");
        fs::copy_file(SOURCE_DIR "/assets/theme.json", Folder / "assets/theme.json");
        Pixels painting(40, 50);
        for (int y = 20; y < 50; ++y)
            for (int x = 10; x < 30; ++x) painting.At(x, y) = {0.2f, 0.4f, 0.2f, 1};
        painting.SavePng(Art.Core / "images/pyra.png");
    }
    ~BakeTest() override { fs::remove_all(Folder); }

    void List(const std::string& text) { std::ofstream(Folder / "assets/look/pictures.json") << text; }
    size_t Run() { return Bake(Folder, Out, Art); }
    auto Index() {
        std::ifstream file(Out / "baked/pictures.json");
        return *Engine::ReadJson<Dictionary<std::string, PictureEntry>>(
            std::string{std::istreambuf_iterator(file), {}});
    }
};

TEST_F(BakeTest, MakesWhatTheListsAskForOnceAndClearsAwayTheRest) {
    List(R"({ "Heroes": [ { "Picture": "pyra.png", "Name": "Pyra", "Faction": "Fire" } ] })");
    EXPECT_EQ(Run(), 1u);
    EXPECT_EQ(Run(), 0u);

    auto index = Index();
    const PictureEntry* figure = index.Find("hero/pyra");
    ASSERT_TRUE(figure);
    EXPECT_EQ(figure->Size, (std::vector<float>{480, 600}));
    Pixels drawn = Pixels::Load(Out / figure->File);
    auto opacityAt = [&](float x, float y) {  // in design pixels of the figure
        float scale = static_cast<float>(drawn.Width) / (480 + 2 * figure->Overhang[0]);
        return drawn
            .At(static_cast<int>((x + figure->Overhang[0]) * scale),
                static_cast<int>((y + figure->Overhang[1]) * scale))
            .A;
    };
    EXPECT_EQ(opacityAt(240, 400), 1);
    EXPECT_GT(opacityAt(110, 400), 0.5f);  // its rim of light
    EXPECT_EQ(opacityAt(10, 50), 0);

    fs::last_write_time(Art.Core / "images/pyra.png", fs::file_time_type::clock::now() + std::chrono::seconds(5));
    EXPECT_EQ(Run(), 1u);
    fs::rename(Art.Core / "images/pyra.png", Art.Core / "images/pyra.webp");  // as a newer release has it
    EXPECT_EQ(Run(), 1u);
    List("{}");
    Run();
    EXPECT_FALSE(fs::exists(Out / figure->File));
    EXPECT_TRUE(Index().empty());
}

TEST_F(BakeTest, MakesAgainWhatAFullDiskCutShort) {
    fs::copy_file(Art.Core / "images/pyra.png", Art.Core / "images/brann.png");
    List(R"({ "Heroes": [ { "Picture": "pyra.png", "Name": "Pyra", "Faction": "Fire" },
                          { "Picture": "brann.png", "Name": "Brann", "Faction": "Fire" } ] })");
    Run();
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    for (rlim_t room : {100, 5'000}) {  // for nothing, and for the lists
        fs::remove(Out / "baked/heroes/pyra.png");
        rlimit full{room, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        if (room > 100) {
            Engine::ExpectErrorLine("can't be written");
            Run();
        } else {
            EXPECT_THROW(Run(), std::runtime_error);
        }
        setrlimit(RLIMIT_FSIZE, &usual);
        Run();
        EXPECT_NO_THROW(Pixels::Load(Out / "baked/heroes/pyra.png")) << room;
        EXPECT_TRUE(Index().Contains("hero/pyra")) << room;
    }
}

TEST_F(BakeTest, LeavesOutWhatIsNotInstalled) {
    List(R"({ "Heroes": [ { "Picture": "pyra.png", "Name": "Pyra", "Faction": "Fire" },
                          { "Picture": "brann.png", "Name": "Brann", "Faction": "Fire" } ],
              "Icons": [ "flame" ] })");
    EXPECT_EQ(Run(), 1u);
    EXPECT_TRUE(Index().Contains("hero/pyra/card"));
}

TEST(ArtListTest, EveryRecipeOfTheGameCanBeFollowed) {
    Engine::Theme theme;
    std::ifstream file(SOURCE_DIR "/assets/theme.json");
    std::string text{std::istreambuf_iterator(file), {}};
    ASSERT_TRUE(Engine::ReadJson(text, Engine::Detail::FieldTypeOf<Engine::Theme>, &theme, {.IsContent = true}));
    ArtList list = ArtList::Read(SOURCE_DIR "/assets");
    for (const HeroArt& hero : list.Heroes) EXPECT_TRUE(theme.Colors.Contains(hero.Faction + " light")) << hero.Name;
    for (const auto& [id, icon] : list.Painted)
        for (const char* tone : {" light", "", " deep"}) EXPECT_TRUE(theme.Colors.Contains(icon.Tones + tone)) << id;
    EXPECT_FALSE(list.Sounds.empty());
    for (const auto& [id, sound] : list.Sounds) {
        EXPECT_EQ(!sound.File.empty() + !sound.Score.empty() + !sound.Synth.empty(), 1) << id;
        EXPECT_NO_THROW(MidiOf(sound.Score)) << id;
    }
}

TEST(ScoreTest, WritesNotesInTheirTime) {
    std::string midi = MidiOf({"celesta c4+e4/4 =64 a#5/2", "drums 36/4"});
    auto has = [&](std::string_view bytes) { return midi.find(bytes) != midi.npos; };
    EXPECT_TRUE(midi.starts_with("MThd"));
    EXPECT_TRUE(has("\xc0\x08"));
    EXPECT_TRUE(has("\x90\x3c\x64"));
    EXPECT_TRUE(has("\x99\x24\x64"));
    EXPECT_TRUE(has("\x83\x60\x80\x3c"));  // 480 ticks later
    EXPECT_TRUE(has("\x90\x52\x40"));
    EXPECT_THROW(MidiOf({"celesta h4/4"}), std::runtime_error);
    EXPECT_THROW(MidiOf({"kazoo c4/4"}), std::runtime_error);
}

}  // namespace
