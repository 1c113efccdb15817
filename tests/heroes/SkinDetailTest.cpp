#include "HeroWorld.h"
#include "data/player/PlayerHeroes.h"

namespace ZVK {

// Faelyn in a skin that fits others as well.
struct SkinDetailTest : HeroWorld {
    SkinDetailTest()
        : HeroWorld({{"069", 1}}, [](Server::Tables& tables) {
              tables.NewPlayer.Heroes.Heroes[0]->Skin = "SKN0691";
              for (const auto& item : tables.Items)
                  if (auto skin = dynamic_cast<Shared::ItemSkin*>(item.get()); skin && skin->ItemId == "SKN0691")
                      skin->EquipableFor = {"041", "050", "nobody", "038", "069"};
          }) {}
};

TEST_F(SkinDetailTest, TellsWhomItFitsAndTakesItOff) {
    TapCard(0);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Info"));
    EXPECT_EQ(Shown("Fits/Heroes"),
        "Brann 3<sprite=star>\nLisbet 3<sprite=star>\nFaelyn 4<sprite=star>\nKharzag 6<sprite=star>");
    EXPECT_FALSE(Hand.Find("SkinDetail/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("SkinDetail/Panel/Remove"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin.empty(); }));
    EXPECT_EQ(Data().GetItemCount("SKN0691"), 1);
    EXPECT_EQ(Game.Requests("UnequipHeroSkin"), 1);
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Wardrobe/Info"));  // the usual look again
}

}  // namespace ZVK
