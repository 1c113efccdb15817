#include "foundation/Components.h"

#include "foundation/BackButtonController.h"
#include "foundation/ChronicleOpeningUIHandler.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "views/InventoryItemView.h"
#include "foundation/LocalizationObject.h"
#include "foundation/SceneComponents.h"
#include "foundation/SharingButtonUI.h"
#include "foundation/StartupActionQueueService.h"
#include "foundation/StoryNarrationUIHandler.h"
#include "foundation/TapAnimHandler.h"
#include "foundation/UiLayerSaverService.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"
#include "views/popups/GlobalPopupController.h"
#include "views/popups/RewardPopups.h"

namespace ZVK {

Engine::ComponentTable FoundationComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BackButtonController::Info,
        &BaseUiHandler::Info,
        &CameraHandler::Info,
        &CameraShake::Info,
        &CanvasCameraHandler::Info,
        &ChronicleOpeningUIHandler::Info,
        &FeatureInformationPopupUIHandler::Info,
        &GenericInfoPopupUIHandler::Info,
        &GenericPopup::Info,
        &GenericRewardPopupUiHandler::Info,
        &GlobalFadeController::Info,
        &GlobalPopupController::Info,
        &InteractiveTutorialTarget::Info,
        &InventoryItemView::Info,
        &LinkHandler::Info,
        &LocalizationObject::Info,
        &MaintenancePopup::Info,
        &ParticleAttractorManager::Info,
        &PopupPanel::Info,
        &ResetServerHandler::Info,
        &SelfDeactivate::Info,
        &SelfDestruct::Info,
        &SharingButtonUI::Info,
        &SituationalDealsPopupRewardSlotView::Info,
        &SpendingNoticePopupUiHandler::Info,
        &SplashTimer::Info,
        &StartupActionQueueService::Info,
        &StoryNarrationUIHandler::Info,
        &TapAnimHandler::Info,
        &UiBackgroundHandler::Info,
        &WatchAdsPopup::Info,
    };
    return all;
}

}  // namespace ZVK
