#include "../ErrorLines.h"
#include "data/heroes/HeroFrontDetail.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Application.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/SpriteLoader.h"
#include "records/Records.h"
#include "records/UrlPresets.h"
#include "shell/GameInstaller.h"
#include "shell/Modules.h"
#include "views/ZiviListView.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

// Answers when the test says so.
struct SlowFaces : Service, ISpriteLoader {
    std::vector<std::pair<std::string, Callback<Sprite>>> Asked;
    void LoadSprite(const std::string&, const std::string& asset, Callback<Sprite> done) override {
        Asked.emplace_back(asset, std::move(done));
    }
    std::string Names() const {
        std::string names;
        for (const auto& [asset, done] : Asked) names += asset + " ";
        return names;
    }
};

struct HeroCatalogue : Service, IHeroFrontLibrary {
    Hero::HeroFrontData Pyra, Wisp;
    HeroCatalogue() {
        Pyra.HeroData = {.HeroId = "069", .Name = "Pyra", .Star = 4};
        Pyra.DefaultSkinAssetId = "Pyra";
        Wisp.HeroData = {.HeroId = "502", .Name = "Wisp", .Star = 7};
        Wisp.DefaultSkinAssetId = "Wisp";
    }
    const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view id) const override {
        return id == "069" ? &Pyra : id == "502" ? &Wisp : nullptr;
    }
};

struct ZiviListViewTest : testing::Test {
    Application App{{
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/views/assets", SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                AddRecords();
                auto nowhere = std::make_shared<ServerUrlPreset>();
                nowhere->RootUrl = "http://127.0.0.1:1/";
                container.BindInstance<const ServerUrlPreset>(nowhere);
                container.Bind<SlowFaces, ISpriteLoader>();
                container.Bind<HeroCatalogue, IHeroFrontLibrary>();
                InstallGame(container);
            },
        .AddTables = [](Layouts& layouts) { AddModules(layouts); },
    }};
    Pilot Hand{App};
    SlowFaces& Loader = App.Get<SlowFaces>();
    const HeroCatalogue& Heroes = App.Get<HeroCatalogue>();
    Sprite Face = App.Get<Pictures>().Get("tick");

    void SetUp() override {
        App.Get<Scenes>().Load("Roster");
        App.Frame(0.01);
    }
    static std::string Seen(ZiviListView& card) {
        std::string seen = card.Object().Find("Level")->Get<Text>()->Value();
        for (const auto& star : card.Object().Find("Stars")->Children())
            if (star->IsActive()) seen += "*";
        if (card.Object().Find("Face")->IsActive()) seen += " face";
        return seen;
    }
};

TEST_F(ZiviListViewTest, ACardShowsOneHeroAtATime) {
    ZiviListView& card = *App.Get<Layouts>().Build("parts/hero-card", *Hand.Find("Screen"))->Get<ZiviListView>();
    int taps = 0;
    card.Init(Heroes.Pyra, 12, {&card, [&taps] { ++taps; }});
    card.Notification->SetActive(true);
    EXPECT_EQ(Seen(card), "<size=20>Lv</size>12****");
    EXPECT_TRUE(Hand.Tap("HeroCard"));

    card.Init(Heroes.Wisp, 3);
    EXPECT_EQ(Loader.Names(), "CP_Pyra CP_Wisp ");
    Loader.Asked[0].second(Face);  // too late
    EXPECT_EQ(Seen(card), "<size=20>Lv</size>3**");
    EXPECT_FALSE(card.Notification->IsActive());
    Loader.Asked[1].second(Face);
    EXPECT_EQ(Seen(card), "<size=20>Lv</size>3** face");

    auto guest = std::make_shared<ListViewInfo>();
    guest->Id = "069";
    guest->Rarity = 5;
    guest->ZiviListButtonPressed = {&card, [&taps] { taps += 100; }};
    card.Init(guest);
    guest->ZiviListButtonPressed = {&card, [&taps] { taps += 10; }};
    EXPECT_EQ(Seen(card), "<size=20>Lv</size>1*****");
    EXPECT_TRUE(Hand.Tap("HeroCard"));
    card.SetInteractible(false);
    Hand.Tap("HeroCard", 0.1);
    EXPECT_EQ(taps, 11);
}

TEST_F(ZiviListViewTest, AListLoadsAFaceOnlyWhenItChanges) {
    auto& player = App.Get<PlayerDataManager>();
    auto& heroes = App.Get<PlayerHeroes>();
    std::vector<std::shared_ptr<Shared::HeroRosterData>> roster;
    for (const auto* hero : {&Heroes.Pyra, &Heroes.Wisp}) {
        roster.push_back(std::make_shared<Shared::HeroRosterData>());
        roster.back()->HeroId = roster.back()->RosterId = hero->HeroData.HeroId;
        heroes.HeroFrontDetails[roster.back()->RosterId] =
            std::make_shared<Hero::HeroFrontDetail>(*hero, std::make_shared<Battle::HeroDetailStat>());
    }
    heroes.LockedHeroes = {"502"};
    auto& list = *App.Get<Scenes>().Active()->GetAll<ScrollPage_ZiviListView>().at(0);
    int tapped = -1;
    list.OnClickItem.Add({&player, [&tapped](int place) { tapped = place; }});
    list.InitModels(roster);
    list.ShowList();
    list.RefreshView();
    EXPECT_EQ(Loader.Names(), "CP_Pyra CP_Wisp ");
    for (auto& [asset, done] : std::vector(Loader.Asked)) done(Face);

    ZiviListView& second = *list.Find("502");
    EXPECT_TRUE(second.Lock->IsActive());
    EXPECT_EQ(second.Object().Get<InteractiveTutorialTarget>()->Id(), "ZIVILIST502");
    EXPECT_EQ(second.Object().Find("Frame")->Get<InteractiveTutorialTarget>()->Id(), "ZIVILISTINDEX1");

    // A new skin whose picture can't be had gives way to the usual one.
    heroes.HeroFrontDetails["502"]->SetAssetId("WispGold", "");
    list.InitModels(roster);
    list.RefreshView();
    ASSERT_EQ(Loader.Names(), "CP_Pyra CP_Wisp CP_WispGold ");
    Loader.Asked.back().second(nullptr);
    ASSERT_EQ(Loader.Names(), "CP_Pyra CP_Wisp CP_WispGold CP_Wisp ");
    Loader.Asked.back().second(Face);
    EXPECT_TRUE(Seen(second).ends_with("face"));

    App.Frame(0.01);
    EXPECT_TRUE(Hand.Tap("Content/Card"));
    EXPECT_EQ(tapped, 0);
    list.InitModels({roster[1]});
    EXPECT_EQ(list.Find("069"), nullptr);
}

}  // namespace
