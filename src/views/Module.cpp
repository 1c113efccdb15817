/*
 * Puts together the module of shared views: a function that binds its services in a container, a
 * table of component descriptions, and two sets of gallery pages. ViewsModule hands these over as
 * one value and binds nothing itself.
 */
#include "foundation/Module.h"

#include "records/IconPresets.h"
#include "views/AmountPicker.h"
#include "views/Countdown.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/EpisodeSprites.h"
#include "views/FoundationPages.h"
#include "views/Garland.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"
#include "views/NoticeTooltipUIHandler.h"
#include "views/PlayerAvatarView.h"
#include "views/PopupPages.h"
#include "views/RewardListView.h"
#include "views/StatIcon.h"
#include "views/ZiviListView.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"
#include "views/popups/GenericPopup.h"
#include "views/popups/GlobalPopupController.h"
#include "views/popups/InfoPopups.h"
#include "views/popups/PlainPopups.h"
#include "views/popups/PopupManager.h"
#include "views/popups/RewardPopups.h"
#include "views/popups/SpecialPopups.h"

namespace ZVK {

namespace {

using namespace Engine;

// The entries are addresses of the Info functions, not their results, so the table is a constant
// and calls nothing while the program starts. A component that is left out here is not among those
// the module hands over.
constexpr const Engine::ComponentInfo& (*components[])() = {
    &AmountPicker::Info,
    &Countdown::Info,
    &ConfirmationPopupUiHandler::Info,
    &DisplayPlayerCurrenciesHandler::Info,
    &DisplayPlayerDataHandler::Info,
    &FeatureInformationPopupUIHandler::Info,
    &Garland::Info,
    &GenericInfoPopupUIHandler::Info,
    &GenericPopup::Info,
    &GenericRewardPopupUiHandler::Info,
    &GlobalPopupController::Info,
    &InventoryItemView::Info,
    &MaintenancePopup::Info,
    &NoticePopupUiHandler::Info,
    &NoticeTooltipUIHandler::Info,
    &PlayerAvatarView::Info,
    &PopupPanel::Info,
    &RewardListView::Info,
    &ScrollPage_ZiviListView::Info,
    &SituationalDealsPopupRewardSlotView::Info,
    &SpendingNoticePopupUiHandler::Info,
    &StatIcon::Info,
    &WatchAdsPopup::Info,
    &ZiviListView::Info,
};

// The services depend on one another: AvatarLibrary has the IconManager injected, and
// PlayerAvatarView needs both.
void InstallServices(Container& container) {
    BindPreset<IconPresets>(container, "icons");
    container.Bind<IconManager>();
    container.Bind<ShardHelper>();
    container.Bind<AvatarLibrary>();
    container.Bind<EpisodeSprites>();
    container.Bind<PopupManager>();
}

}  // namespace

// InstallServices is passed on, not called. Designated initialisers must follow the order in which
// Module declares its members.
Module ViewsModule() {
    return {.Game = InstallServices, .Components = components, .Pages = {FoundationPages(), PopupPages()}};
}

}  // namespace ZVK
