#include "items/ItemPages.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Scenes.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "items/BlacksmithDataManager.h"
#include "items/bag/ItemInfoPopupUiHandler.h"
#include "items/blacksmith/BlacksmithCraftPopupUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

// Opens the main menu with a bag full of everything.
void EnterWithFullBag(Pilot& pilot) {
    auto& player = pilot.Client().Get<PlayerDataManager>();
    auto have = [&](const std::string& id, int count) { player.AddItems(id, count - player.GetItemCount(id)); };
    int count = 1;
    for (const auto& [id, item] : pilot.Client().Get<Item::ItemDataLibrary>().ItemDataDict())
        have(id, count = (count * 7 + 3) % 23 + 1);
    for (auto [shard, held] :
        {std::pair{"SHA0046", 149}, {"SHA0069", 31}, {"SHA0041", 12}, {"SHA150", 64}, {"SHA152", 8}})
        have(shard, held);
    player.AddCurrencies(Shared::CurrencyType::Gold, 128450 - player.GetCurrency(Shared::CurrencyType::Gold));
    EnterMain(pilot, MainTabScreen::Campaign);
}

// Taps the cell of an item.
void TapItem(Pilot& pilot, std::string_view id) {
    for (auto target : pilot.Client().Get<Scenes>().Active()->GetAll<InteractiveTutorialTarget>())
        if (target->Id() == id && target->Object().IsActiveInHierarchy()) {
            for (int i = 0; i < 4 && target->Object().ScreenArea().Bottom() > 1240; ++i) {
                pilot.Drag({360, 1100}, {360, 800});
                pilot.Wait(1);
            }
            return pilot.TapAt(target->Object().ScreenArea().Center());
        }
}

void ShowBag(Pilot& pilot, SceneObject&) {
    EnterWithFullBag(pilot);
    pilot.Tap("Buttons/Bag/Button");
    pilot.Wait(0.5);
}

template <const char* Id>
void ShowItem(Pilot& pilot, SceneObject& stage) {
    ShowBag(pilot, stage);
    std::string_view id = Id;
    if (id.starts_with("SHA")) pilot.Tap("Tabs/Shards");
    if (id.starts_with("SKN")) pilot.Tap("Tabs/Skins");
    pilot.Wait(0.2);
    TapItem(pilot, Id);
    pilot.Wait(0.4);
    if (pilot.Find("Picker/Plus")) pilot.Tap("Picker/Plus");
}
constexpr char gold[] = "Gold", purse[] = "CHG01", shards[] = "SHA0046", runes[] = "SHA152", armour[] = "ARM05",
               skin[] = "SKN0441";

void ShowCrate(Pilot& pilot, SceneObject& stage) {
    ShowBag(pilot, stage);
    InScene<LootboxLoadingUIHandler>(pilot).ShowThen({});
}

void ShowSmith(Pilot& pilot, SceneObject&) {
    EnterWithFullBag(pilot);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::Blacksmith, true);
    pilot.Wait(0.5);
}

void ShowOrder(Pilot& pilot, SceneObject& stage) {
    ShowSmith(pilot, stage);
    TapItem(pilot, "blacksmith_forge_CAP03");
    pilot.Wait(0.4);
    pilot.Tap("Picker/Plus");
}

void ShowWork(Pilot& pilot, SceneObject& stage) {
    ShowSmith(pilot, stage);
    InScene<BlacksmithCraftingPopupUiHandler>(pilot).Show();
}

void ShowResult(Pilot& pilot, SceneObject& stage) {
    ShowSmith(pilot, stage);
    auto& smith = pilot.Client().Get<BlacksmithDataManager>();
    smith.CurrentTargetCraftItemEquipment = smith.GetCraftableItemEquipment("CAP03");
    smith.LastCraftAmount = 2;
    InScene<BlacksmithCraftResultPopupUiHandler>(pilot).InitCraftResultPopup();
}

constexpr GalleryPage itemPages[] = {
    {"bag", &ShowBag},
    {"bag currency", &ShowItem<gold>},
    {"bag purse", &ShowItem<purse>},
    {"bag shards", &ShowItem<shards>},
    {"bag generic shards", &ShowItem<runes>},
    {"bag equipment", &ShowItem<armour>},
    {"bag skin", &ShowItem<skin>},
    {"bag crate", &ShowCrate},
    {"smith", &ShowSmith},
    {"smith order", &ShowOrder},
    {"smith at work", &ShowWork},
    {"smith result", &ShowResult},
};

}  // namespace

GalleryPages ItemPages() { return itemPages; }

}  // namespace ZVK
