/*
 * Lists the components of this folder and hands them to the game as one `Module`.
 */
#include "foundation/Module.h"

#include "foundation/BackButtonController.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/CameraRenderSaver.h"
#include "foundation/ChronicleOpeningUIHandler.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RewardDummy.h"
#include "foundation/SceneComponents.h"
#include "foundation/SharingButtonUI.h"
#include "foundation/StarView.h"
#include "foundation/StartupActionQueueService.h"
#include "foundation/StoryNarrationUIHandler.h"
#include "foundation/TapAnimHandler.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

namespace {

// Pointers to functions that return a component's info by reference; building the table calls none
// of them. A new component of this folder needs its line here to be part of the module. The order
// is alphabetical.
constexpr const Engine::ComponentInfo& (*components[])() = {
    &BackButtonController::Info,
    &BaseUiHandler::Info,
    &CameraHandler::Info,
    &CameraRenderSaver::Info,
    &CameraShake::Info,
    &CanvasCameraHandler::Info,
    &ChronicleOpeningUIHandler::Info,
    &GlobalFadeController::Info,
    &InteractiveTutorialTarget::Info,
    &LeavingPicture::Info,
    &LinkHandler::Info,
    &LocalizationObject::Info,
    &ParticleAttractorManager::Info,
    &ResetServerHandler::Info,
    &RewardDummy::Info,
    &SelfDeactivate::Info,
    &SelfDestruct::Info,
    &SharingButtonUI::Info,
    &SplashTimer::Info,
    &StarView::Info,
    &StartupActionQueueService::Info,
    &StoryNarrationUIHandler::Info,
    &TapAnimHandler::Info,
    &UiBackgroundHandler::Info,
};

}  // namespace

// Names just the components: the install functions stay null and the pages empty, so no services
// come into the game through here.
Module FoundationModule() { return {.Components = components}; }

}  // namespace ZVK
