#include "store/StoreInstaller.h"

#include "integrations/purchasing/PurchasingManager.h"
#include "store/events/EventStoreDataManager.h"
#include "store/general/GeneralStorePurchases.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"
#include "store/premium/TrialStore.h"

namespace ZVK {

void InstallStores(Engine::Container& container) {
    container.Bind<GeneralStorePurchases>();
    container.Bind<EventStoreDataManager>();
    container.Bind<TrialStore, QXT::PlatformStore>().InterfacesOnly().IfNotBound();
    container.Bind<QXT::EnginePurchasingImplementor>();
    container.Bind<QXT::FakePurchasingImplementor>();
    container.Bind<QXT::Progress<QXT::PurchasingProgress>>();
    container.Bind<QXT::PurchasingManager>();
    container.Bind<ReceiptCache>();
    container.Bind<PremiumStoreManager, IPurchasing, ISkinShop>();
    container.Bind<SubscriptionDataManager>();
}

}  // namespace ZVK
