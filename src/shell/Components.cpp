#include "shell/Components.h"

#include "shell/SampleScreen.h"
#include "shell/bundles/AssetBundleController.h"
#include "shell/daily/DailyBonusCardHandler.h"
#include "shell/daily/DailyBonusUiHandler.h"
#include "shell/daily/DisplayPlayerDataHandler.h"
#include "shell/front/FrontScreenHandler.h"
#include "social/PlayerAvatarView.h"

namespace ZVK {

Engine::ComponentTable ShellComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AssetBundleController::Info,
        &DailyBonusBulkHandler::Info,
        &DailyBonusCardHandler::Info,
        &DailyBonusUiHandler::Info,
        &DisplayPlayerCurrenciesHandler::Info,
        &DisplayPlayerDataHandler::Info,
        &FrontScreenHandler::Info,
        &PlayerAvatarView::Info,
        &SampleScreen::Info,
    };
    return all;
}

}  // namespace ZVK
