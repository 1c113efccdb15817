#include "heroes/Components.h"

#include "heroes/AltarInfoPopupUiHandler.h"
#include "heroes/AscensionMaterialSelectUiHandler.h"
#include "heroes/AscensionMenuUiHandler.h"
#include "heroes/AscensionPopups.h"
#include "heroes/AscensionViews.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/CompendiumViews.h"
#include "heroes/EquippableSlotView.h"
#include "heroes/FittingRoomView.h"
#include "heroes/HeroDetailPopup.h"
#include "heroes/HeroStage.h"
#include "heroes/HeroSummaryView.h"
#include "heroes/LevelCapView.h"
#include "heroes/SkillViews.h"
#include "heroes/SkinRedirectPopUpUiHandler.h"
#include "heroes/StatPopups.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/ZiviLevelUpHandler.h"
#include "heroes/ZiviListUiHandler.h"
#include "views/ZiviListView.h"
#include "heroes/summoning/BannerLists.h"
#include "heroes/summoning/BigBannerView.h"
#include "heroes/summoning/GachaMenuUiHandler.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "heroes/summoning/GachaRatePopupUiHandler.h"
#include "heroes/summoning/GachaResultUiHandler.h"

namespace ZVK {

Engine::ComponentTable HeroComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AltarInfoPopupUiHandler::Info,
        &AscensionConfirmationUiHandler::Info,
        &AscensionMaterialSelectUiHandler::Info,
        &AscensionMenuUiHandler::Info,
        &AscensionResultUiHandler::Info,
        &AscensionSlotHandler::Info,
        &AscensionStatsView::Info,
        &AscensionWorldSpaceHandler::Info,
        &EquipmentSlotView::Info,
        &BigBannerHandler::Info,
        &BigBannerView::Info,
        &CompendiumListView::Info,
        &CompendiumUiHandler::Info,
        &CompendiumZiviContainerView::Info,
        &FittingRoomView::Info,
        &GachaMenuUiHandler::Info,
        &GachaPopupUiHandler::Info,
        &GachaRatePopupUiHandler::Info,
        &GachaResultRow::Info,
        &GachaResultUiHandler::Info,
        &GachaResultZiviViewUiHandler::Info,
        &HeroDetailPopupHandler::Info,
        &HeroMudraDetailPopupHandler::Info,
        &HeroSummaryView::Info,
        &HoldButton::Info,
        &LevelCapView::Info,
        &MudraSlotView::Info,
        &ScrollPage_ZiviListView::Info,
        &SecondaryStatPopupView::Info,
        &SkillInfoPopupView::Info,
        &SkillSlotView::Info,
        &SkinEquipItemView::Info,
        &SkinRedirectPopUpUiHandler::Info,
        &SkinSlotView::Info,
        &SmallBannerHandler::Info,
        &SmallBannerView::Info,
        &ZiviDetailCharacterView::Info,
        &ZiviDetailCharHandler::Info,
        &ZiviDetailUiHandler::Info,
        &ZiviEquipHandler::Info,
        &ZiviLevelUpHandler::Info,
        &ZiviListUiHandler::Info,
        &ZiviListView::Info,
        &ZiviRankUpConfirmationUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
