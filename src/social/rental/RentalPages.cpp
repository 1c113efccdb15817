#include "social/rental/RentalPages.h"

#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "social/friends/FriendDataManager.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/RentalPopups.h"

namespace ZVK {

using namespace Engine;

namespace {

void OpenLending(Pilot& pilot) {
    Application& client = pilot.Client();
    client.Get<FriendDataManager>().AcceptAllFriendRequest();
    pilot.Wait(0.5);
    EnterMain(pilot, MainTabScreen::Base);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::LendZivi, true);
    pilot.Wait(0.8);
}

void Choose(Pilot& pilot, size_t card) {
    pilot.TapAt(pilot.Find("Lend/Scroll/Cards")->Children()[card]->ScreenArea().Center());
}

void ShowLending(Pilot& pilot, SceneObject&) {
    OpenLending(pilot);
    for (size_t card : {1, 2}) Choose(pilot, card);
    pilot.Wait(0.8);
}

void ShowQuestion(Pilot& pilot, SceneObject& stage) {
    ShowLending(pilot, stage);
    Choose(pilot, 3);
    pilot.Wait(0.5);
    pilot.Tap("Tray/Lend/Set");
    pilot.Wait(0.5);
}

void ShowBorrowing(Pilot& pilot, SceneObject&) {
    auto& rental = pilot.Client().Get<HeroRentalDataManager>();
    OpenLending(pilot);
    if (rental.Borrow() && !rental.Borrow()->LenderFriends.empty()) {
        const auto& lender = *rental.Borrow()->LenderFriends.front();
        rental.BorrowHeroes(lender.Detail->FriendCode, lender.LendHeroList.front()->RosterId);
        pilot.Wait(0.5);
    }
    pilot.Tap("Tabs/Borrow");
    pilot.Wait(1);
}

void ShowAsking(Pilot& pilot, SceneObject& stage) {
    ShowBorrowing(pilot, stage);
    InScene<BorrowLoadingPopupUiHandler>(pilot).Show();
}

void ShowLender(Pilot& pilot, SceneObject& stage) {
    ShowBorrowing(pilot, stage);
    pilot.Tap("Borrow/Players/Scroll/Content/Row");
    pilot.Wait(0.8);
}

constexpr GalleryPage rentalPages[] = {
    {"lending", &ShowLending},
    {"lending question", &ShowQuestion},
    {"lending borrow", &ShowBorrowing},
    {"lending asking", &ShowAsking},
    {"lending profile", &ShowLender},
};

}  // namespace

GalleryPages RentalPages() { return rentalPages; }

}  // namespace ZVK
