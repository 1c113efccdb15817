#include "foundation/Module.h"

#include "integrations/purchasing/PurchasingManager.h"
#include "store/DealView.h"
#include "store/StorePages.h"
#include "store/events/EventStoreDataManager.h"
#include "store/events/EventStoreUIPopupHandler.h"
#include "store/events/EventStores.h"
#include "store/general/GeneralStoreItemView.h"
#include "store/general/GeneralStoreMenuUiHandler.h"
#include "store/general/GeneralStorePurchases.h"
#include "store/general/StorePopups.h"
#include "store/gifts/GiftManager.h"
#include "store/gifts/GiftMenuUIHandler.h"
#include "store/gifts/GiftPages.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/offers/HomeOffers.h"
#include "store/offers/LimitedDealsMenuUIHandler.h"
#include "store/offers/OfferPages.h"
#include "store/offers/PremiumShopManager.h"
#include "store/offers/SpecialOfferManager.h"
#include "store/offers/SpecialOfferPopups.h"
#include "store/premium/PremiumPayments.h"
#include "store/premium/PremiumShopMenuUiHandler.h"
#include "store/premium/PremiumStoreManager.h"
#include "store/premium/TrialStore.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &DealView::Info,
    &EquipmentStorePopupUiHandler::Info,
    &EventStoreItemView::Info,
    &EventStorePurchaseConfirmUiHandler::Info,
    &EventStoreUIPopupHandler::Info,
    &GeneralStoreItemView::Info,
    &GeneralStoreMenuUiHandler::Info,
    &GiftMenuUIHandler::Info,
    &GiftView::Info,
    &ItemStorePopupUiHandler::Info,
    &LimitedDealItemView::Info,
    &LimitedDealsButtonUIHandler::Info,
    &LimitedDealsMenuUIHandler::Info,
    &MultipleSpecialOfferPopUpUIHandler::Info,
    &OfferPurchaseButton::Info,
    &PremiumShopMenuUiHandler::Info,
    &SpecialOfferButtonUIHandler::Info,
    &SpecialOfferPopupUIHandler::Info,
};

void InstallServices(Container& container) {
    container.Bind<GeneralStorePurchases>();
    container.Bind<EventStoreDataManager>();
    container.Bind<TrialStore, QXT::PlatformStore>().InterfacesOnly().IfNotBound();
    container.Bind<QXT::EnginePurchasingImplementor>();
    container.Bind<QXT::FakePurchasingImplementor>();
    container.Bind<QXT::Progress<QXT::PurchasingProgress>>();
    container.Bind<QXT::PurchasingManager>();
    container.Bind<ReceiptCache>();
    container.Bind<PremiumPayments>();
    container.Bind<PremiumStoreManager, IPurchasing, ISkinShop>();
    container.Bind<SubscriptionDataManager, IGiftState>();
    container.Bind<SpecialOfferManager>();
}

void InstallMain(Container& container) {
    container.Bind<GiftManager>();
    container.Bind<PremiumShopManager>();
    container.Bind<EventStores, IEventStores>();
}

void InstallTower(Container& container) { container.Bind<EventStores, IEventStores>(); }

}  // namespace

Module StoreModule() {
    return {
        .Game = InstallServices,
        .Main = InstallMain,
        .Tower = InstallTower,
        .Components = components,
        .Pages = {StorePages(), GiftPages(), OfferPages()},
    };
}

}  // namespace ZVK
