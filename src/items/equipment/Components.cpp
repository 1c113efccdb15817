#include "items/equipment/Components.h"

#include "items/equipment/EquipmentPopups.h"
#include "items/equipment/EquipmentView.h"
#include "items/equipment/EquippableMenuUiHandler.h"
#include "items/mudra/MudraDetailPopupUiHandler.h"
#include "items/mudra/MudraViews.h"

namespace ZVK {

Engine::ComponentTable EquipmentComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &EquipmentDetailPopupUiHandler::Info,
        &EquipmentItemView::Info,
        &EquipmentView::Info,
        &EquippableMenuUiHandler::Info,
        &HeroEquipmentDetailPopupUiHandler::Info,
        &MudraCostView::Info,
        &MudraDetailPopupUiHandler::Info,
        &MudraEvolvePopupUiHandler::Info,
        &MudraRankupPopupUiHandler::Info,
        &MudraRerollPopupUiHandler::Info,
        &MudraStatsView::Info,
        &MudraUnlockPopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
