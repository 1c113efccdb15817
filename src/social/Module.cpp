#include "foundation/Module.h"

#include "social/friends/FriendController.h"
#include "social/friends/FriendDataManager.h"
#include "social/friends/FriendListItemUiHandler.h"
#include "social/friends/FriendListUiHandler.h"
#include "social/friends/FriendMainUiHandler.h"
#include "social/friends/FriendPages.h"
#include "social/friends/FriendPopups.h"
#include "social/friends/FriendProfilePopupUiHandler.h"
#include "social/friends/UnreadItemSocialDataManager.h"
#include "social/profile/AvatarGrid.h"
#include "social/profile/AvatarUiHandler.h"
#include "social/profile/CodePopups.h"
#include "social/profile/PrimeZiviUiHandler.h"
#include "social/profile/ShowcaseView.h"
#include "social/profile/TextPopups.h"
#include "social/rating/PopUpRatingUiHandler.h"
#include "social/rating/RatingManager.h"
#include "social/rental/HeroRentalController.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/LentHeroViews.h"
#include "social/rental/RentHeroMainUiHandler.h"
#include "social/rental/RentalPages.h"
#include "social/rental/RentalPopups.h"
#include "social/settings/CreditUiHandler.h"
#include "social/settings/SettingButtonHandler.h"
#include "social/settings/SettingMenuUiHandler.h"
#include "social/settings/SettingPages.h"
#include "social/settings/SettingPanels.h"
#include "social/settings/SettingPopups.h"
#include "social/sharing/ScreenshotSharing.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &AsteriskCodeUiHandler::Info,
    &AudioPopupUiHandler::Info,
    &AvatarCell::Info,
    &AvatarGrid::Info,
    &AvatarUiHandler::Info,
    &BlockedListPopupUiHandler::Info,
    &BorrowLoadingPopupUiHandler::Info,
    &CreditUiHandler::Info,
    &FAQItem::Info,
    &FAQUIHandler::Info,
    &FasterBattleSettingPopupUiHandler::Info,
    &FriendHeroPortraitView::Info,
    &FriendListItemUiHandler::Info,
    &FriendListUiHandler::Info,
    &FriendMainUiHandler::Info,
    &FriendProfilePopupUiHandler::Info,
    &FriendSearchPopupUiHandler::Info,
    &IllustrationSettingPopupUiHandler::Info,
    &LanguagePopupUiHandler::Info,
    &LendConfirmPopupHandler::Info,
    &NotificationPopupUiHandler::Info,
    &PlayerDescriptionUiHandler::Info,
    &PlayerIdUiHandler::Info,
    &PlayerNameUiHandler::Info,
    &PopUpRatingUiHandler::Info,
    &PowerSavingPopupUiHandler::Info,
    &PrimeZiviUiHandler::Info,
    &RatingStarUiHandler::Info,
    &RedeemCodePopupUiHandler::Info,
    &RentHeroMainUiHandler::Info,
    &RentHeroSpriteWorldSpaceView::Info,
    &ServerPopupUiHandler::Info,
    &SettingButtonHandler::Info,
    &SettingMenuUiHandler::Info,
    &ShowcaseView::Info,
    &SupportPopupUiHandler::Info,
};

void InstallServices(Container& container) {
    container.Bind<FriendDataManager>();
    container.Bind<UnreadItemSocialDataManager>();
    container.Bind<FriendController>();
    container.Bind<HeroRentalDataManager, ILentHeroes>();
    container.Bind<HeroRentalController>();
    container.Bind<RatingManager>();
    container.Bind<Sharing::ShareManager>();
}

}  // namespace

Module SocialModule() {
    return {
        .Game = InstallServices,
        .Components = components,
        .Pages = {FriendPages(), RentalPages(), SettingPages()},
    };
}

}  // namespace ZVK
