#include "foundation/Module.h"

#include "shell/Gallery.h"
#include "shell/adverts/TrialVideoUiHandler.h"
#include "shell/front/AccountSheetUiHandler.h"
#include "shell/front/AllLoadController.h"
#include "shell/front/AssetBundleController.h"
#include "shell/front/FrontFlowController.h"
#include "shell/front/FrontScreenHandler.h"
#include "shell/front/LoginManager.h"
#include "shell/front/SystemMonitor.h"
#include "shell/front/TermsOfServiceUIHandler.h"
#include "shell/front/VersionManager.h"
#include "shell/front/VersionScreenHandler.h"
#include "shell/notifications/NotificationManager.h"
#include "shell/scenes/EmptySceneHandler.h"
#include "shell/scenes/FpsController.h"
#include "shell/scenes/LoadingScreenHandler.h"
#include "shell/scenes/LoadingUiHandler.h"
#include "shell/scenes/SceneLoaderService.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &AccountSheetUiHandler::Info,
    &AssetBundleController::Info,
    &EmptySceneHandler::Info,
    &FrontScreenHandler::Info,
    &LoadingGenericAnimHandler::Info,
    &LoadingScreenHandler::Info,
    &LoadingUiHandler::Info,
    &TermsOfServiceUIHandler::Info,
    &TrialVideoUiHandler::Info,
    &VersionScreenHandler::Info,
};

void InstallServices(Container& container) {
    container.Bind<SceneLoaderService, ISceneLoaderService>();
    container.Bind<FpsController>();
    BindPreset<VersionSettings>(container, "presets/version");
    container.Bind<VersionManager>().Eager();
    container.Bind<SystemMonitor>();
    container.Bind<LoginManager, ILoginState>();
    container.Bind<FrontFlowController>();
    container.Bind<AllLoadController>();
    container.Bind<Notification::NotificationCollection>();
    container.Bind<Notification::NotificationManager>();
}

}  // namespace

Module ShellModule() { return {.Game = InstallServices, .Components = components, .Pages = {ShellPages()}}; }

}  // namespace ZVK
