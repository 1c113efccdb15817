#include "foundation/Module.h"

#include "hub/EventWidgets.h"
#include "hub/FeatureMenus.h"
#include "hub/FooterMenuUiHandler.h"
#include "hub/HeaderMenuUiHandler.h"
#include "hub/HubButton.h"
#include "hub/HubFeatures.h"
#include "hub/HubPages.h"
#include "hub/HubWidgets.h"
#include "hub/MainMenuController.h"
#include "hub/MainMenuUiHandler.h"
#include "hub/SideUiHandler.h"
#include "hub/SocialMediaPopupUiHandler.h"
#include "hub/TutorialMenuController.h"
#include "hub/campaign/BattlePopupUiHandler.h"
#include "hub/campaign/CampaignBackDropUtil.h"
#include "hub/campaign/DisplayCampaignHandler.h"
#include "hub/daily/DailyBonusCardHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "hub/daily/DailyPages.h"
#include "hub/daily/DisplayPlayerIncomeHandler.h"
#include "hub/daily/PlayerLevelUpHandler.h"
#include "hub/daily/TreasureChestHandler.h"
#include "records/VisualPresets.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &BaseMenuUiHandler::Info,
    &BattlePopupUiHandler::Info,
    &CampaignPopupView::Info,
    &CityMenuUiHandler::Info,
    &ComingSoonContentUIView::Info,
    &DailyBonusBulkHandler::Info,
    &DailyBonusCardHandler::Info,
    &DailyBonusUiHandler::Info,
    &DisplayCampaignHandler::Info,
    &DisplayPlayerIncomeHandler::Info,
    &DropDownAnimHandler::Info,
    &FooterMenuUiHandler::Info,
    &HeaderMenuUiHandler::Info,
    &HubButton::Info,
    &MainMenuController::Info,
    &MainMenuUiHandler::Info,
    &MultipleEventItemView::Info,
    &PageLeavesStill::Info,
    &PageStill::Info,
    &ParticleAttractor::Info,
    &PassiveIncomeNotifHandler::Info,
    &PlayerLevelUpHandler::Info,
    &QuestionairePopupUiHandler::Info,
    &SideUiHandler::Info,
    &SimpleUIDisabler::Info,
    &SocialMediaPopupUiHandler::Info,
    &StartupsPopupSequenceManager::Info,
    &TreasureChestHandler::Info,
};

void InstallServices(Container& container) {
    BindPreset<StoryChapterVisualPreset>(container, "presets/chapters");
    container.Bind<CampaignBackDropUtil>();
}

void InstallMain(Container& container) {
    container.Bind<HubFeatures>();
    container.Bind<TutorialMenuController>();
}

}  // namespace

Module HubModule() {
    return {
        .Game = InstallServices,
        .Main = InstallMain,
        .Components = components,
        .Pages = {DailyPages(), HubPages()},
    };
}

}  // namespace ZVK
