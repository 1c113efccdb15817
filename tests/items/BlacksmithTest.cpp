#include "../data/PlayerWorld.h"
#include "data/items/ItemDataLibrary.h"
#include "items/BlacksmithDataManager.h"

using namespace ZVK;
using namespace ZVK::Shared;
using Hero::EquipSlotType;

namespace {

// The smith knows two pieces more than the game's own: one that the tiers leave out, and a special one of a plain one.
struct BlacksmithTest : PlayerWorld {
    static std::shared_ptr<ItemEquipment> Piece(const char* id, int rarity) {
        auto piece = std::make_shared<ItemEquipment>();
        piece->ItemId = id;
        piece->Rarity = rarity;
        piece->EquipSlot = EquipSlotType::Head;
        return piece;
    }
    BlacksmithTest()
        : PlayerWorld([](Server::Tables& tables) {
              for (auto [id, rarity] : {std::pair("odd", 21), {"special", -1}, {"plain", 0}})
                  tables.Items.insert(tables.Items.begin(), Piece(id, rarity));
              auto tier = std::make_shared<BlacksmithModel>();
              tier->Tier = -1;
              tier->RequiredAmount = 1;
              tables.Blacksmith.push_back(tier);
              tables.NewPlayer.Inventory.Items["CAP01"] = 7;
              tables.NewPlayer.Currency.Currencies[CurrencyType::Gold] = 1000;
          }) {}
};

TEST_F(BlacksmithTest, MakesAPieceOfThreeLesserOnes) {
    Login();
    auto& smith = Get<BlacksmithDataManager>();
    ASSERT_TRUE(smith.BlacksmithDataValidated());
    std::string pieces;
    for (const ItemEquipment* piece : smith.GetCraftableItemEquipment(EquipSlotType::Head))
        pieces += piece->ItemId + " ";
    EXPECT_EQ(pieces, "CAP02 CAP03 CAP04 CAP05 CAP06 CAP07 CAP08 CAP06H special ");

    smith.CurrentTargetCraftItemEquipment = smith.GetCraftableItemEquipment("CAP02");
    EXPECT_EQ(smith.GetMaterial(*smith.CurrentTargetCraftItemEquipment)->ItemId, "CAP01");
    int price = smith.GetTotalSmithCost(2);
    auto made = Wait<BlacksmithCraftResponse>([&](auto done) { smith.Craft(2, done); });
    ASSERT_TRUE(made->IsSuccess);
    EXPECT_EQ(smith.LastCraftAmount, 2);
    auto held = [this] {
        return std::tuple(
            Player().GetItemCount("CAP01"), Player().GetItemCount("CAP02"), Player().GetCurrency(CurrencyType::Gold));
    };
    EXPECT_EQ(held(), std::tuple(1, 2, 1000 - price));

    // The server refuses, and nothing changes. Nor does it for what can't be made.
    made = Wait<BlacksmithCraftResponse>([&](auto done) { smith.Craft(1, done); });
    EXPECT_FALSE(made->IsSuccess);
    smith.CurrentTargetCraftItemEquipment = Get<Item::ItemDataLibrary>().GetItemEquipment("odd");
    smith.Craft(1, {});
    EXPECT_EQ(held(), std::tuple(1, 2, 1000 - price));
}

}  // namespace
