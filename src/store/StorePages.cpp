#include "store/StorePages.h"

#include "data/player/PlayerDataManager.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "store/events/EventStoreUIPopupHandler.h"
#include "store/premium/PremiumShopMenuUiHandler.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Engine;

namespace {

void ShowStore(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::City);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::Store, true);
    pilot.Wait(1);
}

// Opens an offer by its place.
template <int Place>
void ShowOffer(Pilot& pilot, SceneObject& stage) {
    ShowStore(pilot, stage);
    pilot.TapAt(pilot.Find("Scroll/Offers")->Children()[Place + 1]->ScreenArea().Center());
    pilot.Wait(0.5);
}

template <ShopShelf Shelf>
void ShowShop(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<PlayerDataManager>().Player().Campaign.CurrentChapter = "1";  // where the wardrobe opens
    EnterMain(pilot, MainTabScreen::City);
    pilot.WaitUntil([&] { return pilot.Client().Get<PremiumStoreManager>().Ready(); });
    InScene<PremiumShopMenuUiHandler>(pilot).OpenShop(Shelf);
    pilot.Wait(1);
}

void ShowEventStore(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::City);
    auto& player = pilot.Client().Get<PlayerDataManager>();
    player.AddItems("LGT01", 240 - player.GetItemCount("LGT01"));
    InScene<EventStoreUIPopupHandler>(pilot).SetEventId("harbour-lights");
    InScene<EventStoreUIPopupHandler>(pilot).ShowStore();
    pilot.Wait(0.5);
}
void ShowEventDeals(Pilot& pilot, SceneObject& stage) {
    ShowEventStore(pilot, stage);
    InScene<EventStoreUIPopupHandler>(pilot).ShowDeals();
}
void ShowEventPurchase(Pilot& pilot, SceneObject& stage) {
    ShowEventStore(pilot, stage);
    pilot.TapAt(pilot.Find("Goods/Content")->Children()[1]->ScreenArea().Center());
    pilot.Wait(0.5);
}

constexpr GalleryPage storePages[] = {
    {"store", &ShowStore},
    {"store currency", &ShowOffer<0>},
    {"store shards", &ShowOffer<3>},
    {"store equipment", &ShowOffer<4>},
    {"shop gems", &ShowShop<ShopShelf::Diamond>},
    {"shop deals", &ShowShop<ShopShelf::Daily>},
    {"shop skins", &ShowShop<ShopShelf::Skins>},
    {"event store", &ShowEventStore},
    {"event store deals", &ShowEventDeals},
    {"event store purchase", &ShowEventPurchase},
};

}  // namespace

GalleryPages StorePages() { return storePages; }

}  // namespace ZVK
