#include "foundation/Components.h"

#include "foundation/BackButtonController.h"
#include "foundation/InventoryItemView.h"
#include "foundation/LocalizationObject.h"
#include "foundation/SceneComponents.h"
#include "foundation/StartupActionQueueService.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

Engine::ComponentTable FoundationComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BackButtonController::Info,
        &CameraHandler::Info,
        &CameraShake::Info,
        &CanvasCameraHandler::Info,
        &InventoryItemView::Info,
        &LinkHandler::Info,
        &LocalizationObject::Info,
        &ParticleAttractorManager::Info,
        &ResetServerHandler::Info,
        &SelfDeactivate::Info,
        &SelfDestruct::Info,
        &SplashTimer::Info,
        &StartupActionQueueService::Info,
        &UiBackgroundHandler::Info,
    };
    return all;
}

}  // namespace ZVK
