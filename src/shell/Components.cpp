#include "shell/Components.h"

#include "shell/SampleScreen.h"
#include "shell/bundles/AssetBundleController.h"
#include "shell/front/FrontScreenHandler.h"

namespace ZVK {

Engine::ComponentTable ShellComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AssetBundleController::Info,
        &FrontScreenHandler::Info,
        &SampleScreen::Info,
    };
    return all;
}

}  // namespace ZVK
