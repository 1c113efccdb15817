#include "shell/Components.h"

#include "shell/SampleScreen.h"
#include "shell/bundles/AssetBundleController.h"
#include "shell/daily/BattlePopupUiHandler.h"
#include "shell/daily/DailyBonusCardHandler.h"
#include "shell/daily/DailyBonusUiHandler.h"
#include "shell/daily/DisplayCampaignHandler.h"
#include "shell/daily/DisplayPlayerDataHandler.h"
#include "shell/daily/DisplayPlayerIncomeHandler.h"
#include "shell/daily/EventWidgets.h"
#include "shell/daily/PlayerLevelUpHandler.h"
#include "shell/daily/RewardListView.h"
#include "shell/daily/SocialMediaPopupUiHandler.h"
#include "shell/daily/TreasureChestHandler.h"
#include "shell/front/FrontScreenHandler.h"
#include "shell/front/TermsOfServiceUIHandler.h"
#include "shell/front/VersionScreenHandler.h"
#include "shell/hub/FeatureMenus.h"
#include "shell/hub/FooterMenuUiHandler.h"
#include "shell/hub/HeaderMenuUiHandler.h"
#include "shell/hub/HubButton.h"
#include "shell/hub/HubWidgets.h"
#include "shell/hub/MainMenuController.h"
#include "shell/hub/MainMenuUiHandler.h"
#include "shell/hub/NoticeTooltipUIHandler.h"
#include "shell/hub/SideUiHandler.h"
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
