#include "store/Components.h"

#include "store/DealView.h"
#include "store/events/EventStoreUIPopupHandler.h"
#include "store/general/GeneralStoreItemView.h"
#include "store/general/GeneralStoreMenuUiHandler.h"
#include "store/general/StorePopups.h"
#include "store/premium/PremiumShopMenuUiHandler.h"

namespace ZVK {

Engine::ComponentTable StoreComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &DealView::Info,
        &EquipmentStorePopupUiHandler::Info,
        &EventStoreItemView::Info,
        &EventStorePurchaseConfirmUiHandler::Info,
        &EventStoreUIPopupHandler::Info,
        &GeneralStoreItemView::Info,
        &GeneralStoreMenuUiHandler::Info,
        &ItemStorePopupUiHandler::Info,
        &PremiumShopMenuUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
