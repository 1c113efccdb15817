#include "shell/Components.h"

#include "shell/SampleScreen.h"
#include "shell/bundles/AssetBundleController.h"
#include "shell/daily/DailyBonusCardHandler.h"
#include "shell/daily/DailyBonusUiHandler.h"
#include "shell/daily/DisplayPlayerDataHandler.h"
#include "shell/front/FrontScreenHandler.h"
#include "shell/hub/FeatureMenus.h"
#include "shell/hub/FooterMenuUiHandler.h"
#include "shell/hub/HeaderMenuUiHandler.h"
#include "shell/hub/HubButton.h"
#include "shell/hub/HubWidgets.h"
#include "shell/hub/MainMenuController.h"
#include "shell/hub/MainMenuUiHandler.h"
#include "shell/hub/NoticeTooltipUIHandler.h"
#include "shell/hub/SideUiHandler.h"
#include "social/PlayerAvatarView.h"

namespace ZVK {

Engine::ComponentTable ShellComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AssetBundleController::Info,
        &BaseMenuUiHandler::Info,
        &CityMenuUiHandler::Info,
        &ComingSoonContentUIView::Info,
        &DailyBonusBulkHandler::Info,
        &DailyBonusCardHandler::Info,
        &DailyBonusUiHandler::Info,
        &DisplayPlayerCurrenciesHandler::Info,
        &DisplayPlayerDataHandler::Info,
        &DropDownAnimHandler::Info,
        &FooterMenuUiHandler::Info,
        &FrontScreenHandler::Info,
        &HeaderMenuUiHandler::Info,
        &HubButton::Info,
        &MainMenuController::Info,
        &MainMenuUiHandler::Info,
        &NoticeTooltipUIHandler::Info,
        &PlayerAvatarView::Info,
        &SampleScreen::Info,
        &SideUiHandler::Info,
        &SimpleUIDisabler::Info,
        &StartupsPopupSequenceManager::Info,
    };
    return all;
}

}  // namespace ZVK
