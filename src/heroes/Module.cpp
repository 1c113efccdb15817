#include "foundation/Module.h"

#include "heroes/AltarDataManager.h"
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
#include "heroes/HeroPages.h"
#include "heroes/HeroScreenPages.h"
#include "heroes/HeroSummaryView.h"
#include "heroes/LevelCapView.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/SecondaryStatPopupView.h"
#include "heroes/SkillViews.h"
#include "heroes/SkinRedirectPopUpUiHandler.h"
#include "heroes/ZiviDetailCharHandler.h"
#include "heroes/ZiviDetailCharacterView.h"
#include "heroes/ZiviDetailNotifManager.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/ZiviLevelUpHandler.h"
#include "heroes/ZiviListUiHandler.h"
#include "heroes/ZiviRankUpConfirmationUiHandler.h"
#include "heroes/chronicles/ChronicleAssetSettingsMainMenuUIHandler.h"
#include "heroes/chronicles/ChronicleBannerUIHandler.h"
#include "heroes/chronicles/ChronicleMarks.h"
#include "heroes/chronicles/ChronicleSegmentListUIHandler.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "heroes/equipment/EquipmentView.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "heroes/equipment/SkinDetailPopupUiHandler.h"
#include "heroes/mudra/MudraDetailPopupUiHandler.h"
#include "heroes/mudra/MudraPopups.h"
#include "heroes/mudra/MudraViews.h"
#include "heroes/summoning/BannerLists.h"
#include "heroes/summoning/BigBannerView.h"
#include "heroes/summoning/GachaMenuUiHandler.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "heroes/summoning/GachaRatePopupUiHandler.h"
#include "heroes/summoning/GachaResultUiHandler.h"
#include "heroes/summoning/SummoningDataManager.h"
#include "heroes/summoning/SummoningPages.h"
#include "records/VisualPresets.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &AltarInfoPopupUiHandler::Info,
    &AscensionConfirmationUiHandler::Info,
    &AscensionMaterialSelectUiHandler::Info,
    &AscensionMenuUiHandler::Info,
    &AscensionResultUiHandler::Info,
    &AscensionSlotHandler::Info,
    &AscensionStatsView::Info,
    &AscensionWorldSpaceHandler::Info,
    &BigBannerHandler::Info,
    &BigBannerView::Info,
    &ChronicleAssetSettingsMainMenuUIHandler::Info,
    &ChronicleBannerUIHandler::Info,
    &ChronicleMudraClaimUIHandler::Info,
    &ChronicleSegmentListUIHandler::Info,
    &ChronicleSegmentView::Info,
    &CompendiumListView::Info,
    &CompendiumMaterialsView::Info,
    &CompendiumUiHandler::Info,
    &CompendiumZiviContainerView::Info,
    &CompendiumZiviView::Info,
    &EquipmentDetailPopupUiHandler::Info,
    &EquipmentItemView::Info,
    &EquipmentSlotView::Info,
    &EquipmentView::Info,
    &EquippableMenuUiHandler::Info,
    &FittingRoomView::Info,
    &GachaMenuUiHandler::Info,
    &GachaPopupUiHandler::Info,
    &GachaRatePopupUiHandler::Info,
    &GachaResultRow::Info,
    &GachaResultUiHandler::Info,
    &GachaResultZiviViewUiHandler::Info,
    &HeroDetailPopupHandler::Info,
    &HeroEquipmentDetailPopupUiHandler::Info,
    &HeroMudraDetailPopupHandler::Info,
    &HeroSummaryView::Info,
    &HoldButton::Info,
    &LevelCapView::Info,
    &MudraCostView::Info,
    &MudraDetailPopupUiHandler::Info,
    &MudraEvolvePopupUiHandler::Info,
    &MudraRankupPopupUiHandler::Info,
    &MudraRerollPopupUiHandler::Info,
    &MudraSlotView::Info,
    &MudraStatsView::Info,
    &MudraUnlockPopupUiHandler::Info,
    &SecondaryStatPopupView::Info,
    &SkillInfoPopupView::Info,
    &SkillSlotView::Info,
    &SkinDetailPopupUiHandler::Info,
    &SkinEquipItemView::Info,
    &SkinRedirectPopUpUiHandler::Info,
    &SkinSlotView::Info,
    &SmallBannerHandler::Info,
    &SmallBannerView::Info,
    &ZiviDetailCharHandler::Info,
    &ZiviDetailCharacterView::Info,
    &ZiviDetailNotifHandler::Info,
    &ZiviDetailNotifManager::Info,
    &ZiviDetailUiHandler::Info,
    &ZiviEquipHandler::Info,
    &ZiviLevelUpHandler::Info,
    &ZiviListUiHandler::Info,
    &ZiviRankUpConfirmationUiHandler::Info,
};

void InstallServices(Container& container) {
    container.Bind<LevelUpDataManager>();
    container.Bind<AltarDataManager>();
    container.Bind<SummoningDataManager>();
    container.Bind<ChronicleMarks>();
    BindPreset<ChronicleAssetTransformPreset>(container, "presets/chronicle-art");
    BindPreset<ChronicleChapterVisualPreset>(container, "presets/chronicles");
}

void InstallBattle(Container& container) { container.Bind<BattleHeroPopup, Battle::IHeroDetailPopup>(); }

}  // namespace

Module HeroesModule() {
    return {
        .Game = InstallServices,
        .Battle = InstallBattle,
        .Components = components,
        .Pages = {HeroPages(), HeroScreenPages(), SummoningPages()},
    };
}

}  // namespace ZVK
