#include "store/Components.h"

#include "store/general/GeneralStoreItemView.h"
#include "store/general/GeneralStoreMenuUiHandler.h"
#include "store/general/StorePopups.h"

namespace ZVK {

Engine::ComponentTable StoreComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &EquipmentStorePopupUiHandler::Info,
        &GeneralStoreItemView::Info,
        &GeneralStoreMenuUiHandler::Info,
        &ItemStorePopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
