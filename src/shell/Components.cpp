#include "shell/Components.h"

#include "sample/SampleScreen.h"
#include "shell/front/AssetBundleController.h"
#include "hub/daily/BattlePopupUiHandler.h"
#include "hub/daily/DailyBonusCardHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "hub/daily/DisplayCampaignHandler.h"
#include "views/DisplayPlayerDataHandler.h"
#include "hub/daily/DisplayPlayerIncomeHandler.h"
#include "hub/daily/EventWidgets.h"
#include "hub/daily/PlayerLevelUpHandler.h"
#include "views/RewardListView.h"
#include "hub/daily/SocialMediaPopupUiHandler.h"
#include "hub/daily/TreasureChestHandler.h"
#include "shell/front/FrontScreenHandler.h"
#include "shell/front/TermsOfServiceUIHandler.h"
#include "shell/front/VersionScreenHandler.h"
#include "hub/FeatureMenus.h"
#include "hub/FooterMenuUiHandler.h"
#include "hub/HeaderMenuUiHandler.h"
#include "hub/HubButton.h"
#include "hub/HubWidgets.h"
#include "hub/MainMenuController.h"
#include "hub/MainMenuUiHandler.h"
#include "views/NoticeTooltipUIHandler.h"
#include "hub/SideUiHandler.h"
#include "shell/scenes/EmptySceneHandler.h"
#include "shell/scenes/LoadingScreenHandler.h"
#include "shell/scenes/LoadingUiHandler.h"

namespace ZVK {

Engine::ComponentTable ShellComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AssetBundleController::Info,
        &BaseMenuUiHandler::Info,
        &BattlePopupUiHandler::Info,
        &CampaignPopupView::Info,
        &CityMenuUiHandler::Info,
        &ComingSoonContentUIView::Info,
        &DailyBonusBulkHandler::Info,
        &DailyBonusCardHandler::Info,
        &DailyBonusUiHandler::Info,
        &DisplayCampaignHandler::Info,
        &DisplayPlayerCurrenciesHandler::Info,
        &DisplayPlayerDataHandler::Info,
        &DisplayPlayerIncomeHandler::Info,
        &DropDownAnimHandler::Info,
        &EmptySceneHandler::Info,
        &FooterMenuUiHandler::Info,
        &FrontScreenHandler::Info,
        &HeaderMenuUiHandler::Info,
        &HubButton::Info,
        &LoadingGenericAnimHandler::Info,
        &LoadingScreenHandler::Info,
        &LoadingUiHandler::Info,
        &MainMenuController::Info,
        &MainMenuUiHandler::Info,
        &MultipleEventItemView::Info,
        &NoticeTooltipUIHandler::Info,
        &OutgameQuestButtonView::Info,
        &ParticleAttractor::Info,
        &PassiveIncomeNotifHandler::Info,
        &PlayerLevelUpHandler::Info,
        &QuestionairePopupUiHandler::Info,
        &RewardListView::Info,
        &SampleScreen::Info,
        &SideUiHandler::Info,
        &SimpleUIDisabler::Info,
        &SocialMediaPopupUiHandler::Info,
        &StartupsPopupSequenceManager::Info,
        &TermsOfServiceUIHandler::Info,
        &TreasureChestHandler::Info,
        &VersionScreenHandler::Info,
    };
    return all;
}

}  // namespace ZVK
