#include "foundation/Components.h"

#include "foundation/BackButtonController.h"
#include "foundation/InventoryItemView.h"
#include "foundation/LocalizationObject.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

Engine::ComponentTable FoundationComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BackButtonController::Info, &CameraHandler::Info,      &CanvasCameraHandler::Info,
        &InventoryItemView::Info,    &LocalizationObject::Info, &UiBackgroundHandler::Info,
    };
    return all;
}

}  // namespace ZVK
