#include "social/friends/FriendPages.h"

#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendDataManager.h"

namespace ZVK {

using namespace Engine;

namespace {

void OpenFriends(Pilot& pilot, std::string_view tab) {
    EnterMain(pilot, MainTabScreen::Friend);
    pilot.Tap(tab);
    pilot.Wait(0.8);
}

void ShowRequests(Pilot& pilot, SceneObject&) {
    auto& friends = pilot.Client().Get<FriendDataManager>();
    if (!friends.Suggestions().empty())
        pilot.Client().Get<FriendController>().Do(FriendButtonType::AddFriend, *friends.Suggestions().front());
    OpenFriends(pilot, "Tabs/Requests");
    pilot.Wait(2.5);  // until its notice has gone
}

void ShowFriendList(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<FriendController>().AcceptAllFriendRequest();
    OpenFriends(pilot, "Tabs/Friends");
    pilot.Wait(2.5);
}

void ShowProfile(Pilot& pilot, SceneObject&) {
    OpenFriends(pilot, "Tabs/Friends");
    pilot.Tap("Players/Scroll/Content/Row");
    pilot.Wait(0.5);
}

void ShowWaysToFindFriends(Pilot& pilot, SceneObject&) { OpenFriends(pilot, "Tabs/Add"); }

void ShowSearch(Pilot& pilot, SceneObject&) {
    OpenFriends(pilot, "Tabs/Add");
    pilot.Tap("Add/Search");
    pilot.Wait(0.5);
    pilot.Type("s");
    pilot.Tap("Panel/Search");
    pilot.Wait(0.5);
}

void ShowBlocked(Pilot& pilot, SceneObject&) {
    auto& friends = pilot.Client().Get<FriendDataManager>();
    if (friends.Blacklist().empty()) friends.AddToBlacklist(friends.Suggestions().back()->FriendCode);
    WaitForServer(pilot);
    OpenFriends(pilot, "Tabs/Friends");
    pilot.Tap("Friends/Blocked");
    pilot.Wait(0.5);
}

constexpr GalleryPage friendPages[] = {
    {"friends requests", &ShowRequests},
    {"friends", &ShowFriendList},
    {"friends profile", &ShowProfile},
    {"friends find", &ShowWaysToFindFriends},
    {"friends search", &ShowSearch},
    {"friends blocked", &ShowBlocked},
};

}  // namespace

GalleryPages FriendPages() { return friendPages; }

}  // namespace ZVK
