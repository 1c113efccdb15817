#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Button.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "records/HeroDefinitions.h"
#include "records/IconPresets.h"
#include "records/Items.h"
#include "shell/Modules.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

// Answers when the test says so.
struct SlowLoader : Service, ISpriteLoader {
    std::vector<std::pair<std::string, Callback<Sprite>>> Asked;
    void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) override {
        Asked.emplace_back(bundle + " " + asset, std::move(done));
    }
};

struct Catalogue : Service, IItemCatalogue, IHeroFrontLibrary {
    Shared::ItemEquipment Sword;
    Hero::HeroFrontData Pyra;
    Catalogue() {
        Sword.ItemId = "sword";
        Sword.Rarity = 9;
        Pyra.HeroData = {.HeroId = "069", .Name = "Pyra", .Star = 4};
        Pyra.DefaultSkinAssetId = "Pyra";
    }
    const Shared::ItemDataModel* GetItemData(std::string_view id) const override {
        return id == Sword.ItemId ? &Sword : nullptr;
    }
    const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view id) const override {
        return id == "069" ? &Pyra : nullptr;
    }
};

struct InventoryItemViewTest : testing::Test {
    Application App{{
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/foundation/assets", SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                container.Bind<SignalManager>();
                container.Bind<LocalizationManager>().Eager();
                container.BindInstance(container.Find<Content>()->Load<IconPresets>("icons"));
                container.Bind<SlowLoader, ISpriteLoader>();
                container.Bind<Catalogue, IItemCatalogue, IHeroFrontLibrary>();
                container.Bind<IconManager>();
                container.Bind<ShardHelper>();
            },
        .AddTables = AddModules,
    }};
    SlowLoader& Loader = App.Get<SlowLoader>();
    InventoryItemView* Slot = nullptr;

    void SetUp() override {
        App.Get<Scenes>().Load("Slots");
        App.Frame(0.01);
        Slot = App.Get<Scenes>().Active()->GetAll<InventoryItemView>().at(0);
    }
    Sprite Find(std::string_view id) { return App.Get<Pictures>().Get(id); }
    // What can be seen: the amount, the level, and the number of stars.
    std::string Seen() {
        std::string seen;
        for (const Ref<Text>& text : {Slot->Amount, Slot->EquipmentLevelText})
            if (text->Object().IsActiveInHierarchy()) seen += text->Value() + " ";
        for (const Ref<Image>& star : Slot->StarIcons)
            if (star->Object().IsActiveInHierarchy()) seen += "*";
        return seen;
    }
};

TEST_F(InventoryItemViewTest, ShowsRewardsByTheirKindAndNothingOfTheLastOne) {
    int taps = 0;
    Slot->Init("sword", 1, {Slot, [&taps] { ++taps; }});
    EXPECT_EQ(Seen(), "IX ***");
    EXPECT_TRUE(Pilot(App).Tap("Root"));
    EXPECT_EQ(taps, 1);

    Shared::CurrencyRewardItem gold(Shared::CurrencyType::Gold, 1500);
    Slot->Init(&gold);
    EXPECT_EQ(Seen(), "1.50K ");
    EXPECT_EQ(Slot->Icon->Shown, Find("currency-gold"));
    Pilot(App).Tap("Root", 0.1);
    EXPECT_EQ(taps, 1);

    // The sword's picture comes now that the cell shows gold.
    ASSERT_EQ(Loader.Asked.at(0).first, "equip_icons/weapon sword");
    Loader.Asked[0].second(Find("star"));
    EXPECT_EQ(Slot->Icon->Shown, Find("currency-gold"));

    Slot->Init("sword", 2);
    EXPECT_EQ(Seen(), "2 IX ***");
    Slot->Init(static_cast<const Shared::RewardItem*>(nullptr));
    EXPECT_EQ(Seen(), "");
}

TEST_F(InventoryItemViewTest, AHeroHidesUntilItsPictureIsThere) {
    bool isLoaded = false;
    Slot->SetShard("SHA0069", {Slot, [&isLoaded] { isLoaded = true; }});
    EXPECT_FALSE(Slot->Root->IsActive());
    ASSERT_EQ(Loader.Asked.at(0).first, "zivi/zivi_pyra_icon CI_Pyra");
    Loader.Asked[0].second(Find("star"));
    EXPECT_TRUE(isLoaded);
    EXPECT_EQ(Seen(), "****");
    App.Get<Catalogue>().Pyra.HeroData.Star = 6;  // on cards one star of another colour, but not here
    Slot->SetShard("SHA0069");
    Loader.Asked.back().second(Find("star"));
    EXPECT_EQ(Seen(), "******");
    Shared::HeroRewardItem hero;
    hero.Hero = std::make_shared<Shared::HeroRosterData>();
    hero.Hero->HeroId = "069";
    size_t asked = Loader.Asked.size();
    Slot->Init(&hero);
    EXPECT_EQ(Loader.Asked.size(), asked + 1);
    Slot->SetShard("SHA0999");
    EXPECT_FALSE(Slot->Root->IsActive());
    EXPECT_EQ(App.Get<ShardHelper>().GetShardName("SHA0069"), "Shard of Pyra");
    EXPECT_EQ(App.Get<ShardHelper>().GetShardName("SHA132"), "3-star shard");
}

TEST_F(InventoryItemViewTest, EquipmentAndSkinsLieOnTheirMetal) {
    auto& pictures = App.Get<Pictures>();
    Shared::ItemEquipment piece;
    for (auto [rarity, metal] : {std::pair{1, "cell-1"}, {6, "cell-6"}, {7, "cell-7"}, {8, "cell-7"}}) {
        piece.Rarity = rarity;
        Slot->SetEquipment(piece);
        EXPECT_EQ(Slot->BGIcon->Shown, pictures.Get(metal)) << rarity;
    }
    Shared::ItemSkin skin;
    skin.Rarity = 5;
    skin.SkinInfo.push_back(std::make_shared<Shared::SkinVisualData>());
    Slot->SetSkin(skin);
    Loader.Asked.back().second(Find("star"));
    EXPECT_EQ(Slot->BGIcon->Shown, pictures.Get("cell-5"));
}

TEST_F(InventoryItemViewTest, AnImageShowsThePictureThatItAskedForLast) {
    IconManager& icons = App.Get<IconManager>();
    Image& image = *Slot->Icon;
    Sprite first = image.Shown, star = Find("star"), cell = Find("cell-1");
    icons.LoadItemIcon("a", icons.Into(image));
    icons.LoadItemIcon("b", icons.Into(image));
    Loader.Asked[0].second(star);
    EXPECT_EQ(image.Shown, first);
    Loader.Asked[1].second(nullptr);
    EXPECT_EQ(image.Shown, first);
    icons.LoadItemIcon("c", icons.Into(image));
    image.Shown = cell;
    Loader.Asked[2].second(star);
    EXPECT_EQ(image.Shown, cell);
    icons.LoadItemIcon("d", icons.Into(image));
    icons.Show(image, cell);
    Loader.Asked[3].second(star);
    EXPECT_EQ(image.Shown, cell);
    icons.LoadItemIcon("e", icons.Into(image));
    Loader.Asked[4].second(star);
    EXPECT_EQ(image.Shown, star);
    // Gold, then an item that takes its time, then gold again.
    Shared::CurrencyRewardItem gold(Shared::CurrencyType::Gold, 1);
    icons.SetRewardIcon(image, &gold);
    icons.LoadItemIcon("f", icons.Into(image));
    icons.SetRewardIcon(image, &gold);
    Loader.Asked[5].second(star);
    EXPECT_EQ(image.Shown, Find("currency-gold"));
}

}  // namespace
