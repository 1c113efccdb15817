#include "HeroWorld.h"
#include "data/player/PlayerHeroes.h"
#include "heroes/HeroSignals.h"

namespace ZVK {

// Faelyn in a skin that fits others as well, and two more that fit her: one in the bag, one in the shop.
struct SkinDetailTest : HeroWorld {
    SkinDetailTest()
        : HeroWorld({{"069", 1}}, [](Server::Tables& tables) {
              tables.NewPlayer.Heroes.Heroes[0]->Skin = "SKN0691";
              tables.NewPlayer.Inventory.Items = {{"SKN0461", 1}};
              tables.SkinStores.resize(3);  // whatever the month
              for (const auto& item : tables.Items) {
                  auto skin = dynamic_cast<Shared::ItemSkin*>(item.get());
                  if (skin && skin->ItemId == "SKN0691") skin->EquipableFor = {"041", "050", "nobody", "038", "069"};
                  if (skin && (skin->ItemId == "SKN0441" || skin->ItemId == "SKN0461")) skin->EquipableFor = {"069"};
              }
          }) {}
};

TEST_F(SkinDetailTest, TellsWhomItFitsAndTakesItOff) {
    TapCard(0);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Info"));
    EXPECT_EQ(Shown("Fits/Heroes"),
        "Brann 3<sprite=star>\nLisbet 3<sprite=star>\nFaelyn 4<sprite=star>\nKharzag 6<sprite=star-rose>");
    EXPECT_FALSE(Hand.Find("SkinDetail/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("SkinDetail/Panel/Remove"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin.empty(); }));
    EXPECT_EQ(Data().GetItemCount("SKN0691"), 1);
    EXPECT_EQ(Game.Requests("UnequipHeroSkin"), 1);
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Wardrobe/Info"));  // the usual look again
    EXPECT_FALSE(Hand.Find("SkinDetail/Panel") || Hand.Find("EquipmentList/Panel"));
}

TEST_F(SkinDetailTest, AnotherIsChosenFromTheList) {
    auto skin = [this] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin; };
    auto choose = [this](size_t place) {
        Hand.Wait(0.6);
        ASSERT_TRUE(Hand.Tap("Wardrobe/Info"));
        ASSERT_TRUE(Hand.Tap("SkinDetail/Panel/Change"));
        ASSERT_TRUE(Hand.WaitFor("EquipmentList/Panel/Worn"));
        Hand.Wait(0.4);
        auto& rows = Hand.Find("EquipmentList/Panel/Scroll/Content")->Children();
        ASSERT_EQ(rows.size(), 3u);  // with the template
        Hand.TapAt(rows.at(place + 1)->Find("Equip")->ScreenArea().Center());
    };
    int used = 0;
    Get<SignalManager>().Subscribe<SkinUsedSignal>(&Get<SignalManager>(), [&used] { ++used; });
    TapCard(0);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));

    // One that the player doesn't have is tried on, until it is taken off or another is looked at.
    choose(0);
    EXPECT_EQ(skin(), "SKN0441");
    Hand.Wait(0.6);
    EXPECT_EQ(Shown("Wardrobe/Equip/Label"), "Buy");
    ASSERT_TRUE(Hand.Tap("Wardrobe/Previous"));
    EXPECT_EQ(skin(), "SKN0691");
    EXPECT_EQ(Game.Requests("EquipHeroSkin") + used, 0);

    choose(1);
    ASSERT_TRUE(Hand.WaitUntil([&] { return skin() == "SKN0461"; }));
    EXPECT_EQ(Game.Requests("EquipHeroSkin"), 1);
    EXPECT_EQ(used, 1);
    EXPECT_EQ(Data().GetItemCount("SKN0691"), 1);
    Hand.Wait(0.6);
    EXPECT_FALSE(Hand.Find("EquipmentList/Panel") || Hand.Find("Wardrobe/Next"));  // it is the last look
    ASSERT_TRUE(Hand.Tap("Wardrobe/Previous"));
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("SkinRedirect/Panel/Buttons/No"));  // nobody has to buy what he looks at
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    EXPECT_TRUE(Hand.WaitFor("Heroes/Scroll"));
}

TEST_F(SkinDetailTest, WhatWasBoughtWhileItIsTriedOnCanBeKeptOn) {
    auto row = [this](size_t place) {
        return Hand.Find("EquipmentList/Panel/Scroll/Content")->Children().at(place + 1)->Find("Equip");
    };
    auto open = [this] {
        Hand.Wait(0.6);
        ASSERT_TRUE(Hand.Tap("Wardrobe/Info"));
        ASSERT_TRUE(Hand.Tap("SkinDetail/Panel/Change"));
        ASSERT_TRUE(Hand.WaitFor("EquipmentList/Panel/Worn"));
        Hand.Wait(0.4);
    };
    TapCard(0);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    open();
    Hand.TapAt(row(0)->ScreenArea().Center());
    open();
    auto bought = std::make_shared<Shared::GameItemRewardItem>("SKN0441", 1);
    Data().AddRewards({bought});
    Hand.Wait(0.1);
    EXPECT_EQ(row(1)->Find("Label")->Get<Text>()->Value(), "Equip");
    Hand.TapAt(row(1)->ScreenArea().Center());
    EXPECT_TRUE(Hand.WaitUntil([this] { return Game.Requests("EquipHeroSkin") == 1; }));
}

// Nyra's is won in her story.
struct UnsoldSkinTest : HeroWorld {
    UnsoldSkinTest() : HeroWorld({{"016", 1}}) {}
};

TEST_F(UnsoldSkinTest, WhatTheShopLacksIsSaid) {
    TapCard(0);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    Hand.Wait(0.6);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Next"));
    ASSERT_TRUE(Hand.Tap("Wardrobe/Equip"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.skin_not_sold"}));
}

}  // namespace ZVK
