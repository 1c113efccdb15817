#include "views/FoundationPages.h"

#include "engine/Layouts.h"
#include "records/Items.h"
#include "records/Mudras.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using namespace Engine;

namespace {

// One cell of every kind.
void ShowItemSlots(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    SceneObject& grid = *layouts.Build("gallery/item-slots", stage)->Find("Grid");
    auto next = [&]() -> InventoryItemView& {
        return *layouts.Build("parts/item-slot", grid)->Get<InventoryItemView>();
    };

    using Shared::CurrencyType;
    for (CurrencyType type : {CurrencyType::Gold, CurrencyType::Soul, CurrencyType::Premium, CurrencyType::XP,
             CurrencyType::PlayerXP, CurrencyType::Seal}) {
        Shared::CurrencyRewardItem reward(type, 12345);
        next().Init(&reward);
    }
    for (const char* item : {"ART", "TCK001", "CHG01", "CHX01", "CHE01", "CHE02", "SPC01", "LBX01"})
        next().SetItemId(item);
    next().SetShard("SHA130");
    next().SetShard("SHA152");
    for (int rarity : {0, 3, 9, 14, 18, 24}) {
        Shared::ItemEquipment equipment;
        equipment.EquipSlot = static_cast<Hero::EquipSlotType>(rarity % 4);
        equipment.IconId = std::string(rarity % 4 == 0 ? "weapon" : "body") + "-" + std::to_string(rarity / 5 + 1);
        equipment.Rarity = rarity;
        next().Init(equipment, static_cast<float>(rarity / 8));
    }
    next().SetMudra(nullptr);
    next().SetMudraPower(Shared::PlayerMudraPower::High);
    next().SetAvatar("Pyra");
    InventoryItemView& sold = next();
    sold.SetCurrency(CurrencyType::Gold);
    sold.Overlay->SetActive(true);
    sold.Notif->SetActive(true);
}

constexpr GalleryPage foundationPages[] = {{"item slots", &ShowItemSlots}};

}  // namespace

GalleryPages FoundationPages() { return foundationPages; }

}  // namespace ZVK
