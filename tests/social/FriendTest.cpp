#include "SocialWorld.h"
#include "data/requests/FriendRequests.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "social/friends/FriendController.h"

namespace ZVK {

struct FriendTest : SocialWorld {
    void SetUp() override {
        SocialWorld::SetUp();
        ASSERT_TRUE(Hand.Tap("Tabs/Friends"));
        ASSERT_TRUE(Hand.WaitFor("Friends/Pages"));
        Hand.Wait(0.3);
    }
    std::string Count() { return Shown("Friends/Count/Value"); }
};

TEST_F(FriendTest, RequestsAreAnsweredAndFriendsSentAway) {
    EXPECT_EQ(Listed("Pages/Friends"), "");
    EXPECT_EQ(Count(), "0/30");
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Requests"));
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\nBen Decline Accept\n");
    ASSERT_TRUE(TapRow("Pages/Requests", "Ben", "Buttons/Accept"));
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\n");
    ASSERT_TRUE(Hand.Tap("Requests/Buttons/Accept"));
    EXPECT_EQ(Listed("Pages/Requests"), "");
    EXPECT_FALSE(Hand.Find("Requests/Buttons/Accept")->Get<Button>()->IsInteractable());

    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Friends"));
    EXPECT_EQ(Listed("Pages/Friends"), "Ben\nAna\n");
    EXPECT_EQ(Count(), "2/30");
    ASSERT_TRUE(TapRow("Pages/Friends", "Ben"));
    ASSERT_TRUE(Hand.WaitFor("PlayerProfile/Panel"));
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("Friends/Blocked"));
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(TapRow("Pages/Friends", "Ben"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Unfriend"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/No"));
    EXPECT_EQ(Listed("Pages/Friends"), "Ben\nAna\n");
    ASSERT_TRUE(TapRow("Pages/Friends", "Ben"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Unfriend"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    EXPECT_EQ(Listed("Pages/Friends"), "Ana\n");

    ASSERT_TRUE(TapRow("Pages/Friends", "Ana"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Block"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    EXPECT_EQ(Listed("Pages/Friends"), "");
    ASSERT_TRUE(Hand.Tap("Friends/Blocked"));
    EXPECT_EQ(Listed("BlockedPlayers/Panel"), "Ana Unblock\n");
    ASSERT_TRUE(TapRow("BlockedPlayers/Panel", "Ana", "Buttons/Unblock"));
    EXPECT_EQ(Listed("BlockedPlayers/Panel"), "");
    ASSERT_TRUE(Hand.Tap("BlockedPlayers/Panel/Close"));
    EXPECT_TRUE(Hand.Tap("Friends/Blocked"));
}

TEST_F(FriendTest, NobodyIsSafeBehindTheTagsInHisName) {
    Shared::IPlayerFriendData player{.FriendCode = "DANXXXXXXXXXXXXX", .Name = "<size=200>AB"};
    Get<FriendController>().Do(FriendButtonType::Block, player);
    ASSERT_TRUE(Hand.WaitFor("HardQuestion/Panel"));
    Hand.Wait(0.1);
    EXPECT_LT(Hand.Find("HardQuestion/Panel")->Size().Y, 1280) << "its buttons are beyond the screen";
    EXPECT_NE(Shown("HardQuestion/Panel/Content").find("AB"), std::string::npos);
}

TEST_F(FriendTest, PlayersAreFoundByNameAndByCode) {
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Add"));
    EXPECT_FALSE(Hand.Find("Friends/Count"));
    ASSERT_TRUE(Hand.Tap("Add/Code/Copy"));
    EXPECT_EQ(dynamic_cast<SimulatedDevice&>(Get<Device>()).Clipboard,
        FormatAsFriendCode(Get<FriendDataManager>().FriendCode()));

    ASSERT_TRUE(Hand.Tap("Add/Search"));
    auto search = [&](const char* text) {
        EXPECT_TRUE(Hand.WaitFor("PlayerSearch/Panel/Input"));
        auto field = Hand.Find("PlayerSearch/Panel/Input")->Get<InputField>();
        field->SetValue(text);
        EXPECT_TRUE(Hand.Tap("PlayerSearch/Panel/Search"));
        return Listed("PlayerSearch/Panel");
    };
    EXPECT_EQ(search("an"), "Ana Decline Accept\nDan Add\n");
    ASSERT_TRUE(TapRow("PlayerSearch/Panel", "Dan", "Buttons/Add"));
    EXPECT_EQ(Listed("PlayerSearch/Panel"), "Ana Decline Accept\nDan Requested\n");
    EXPECT_TRUE(Hand.Find("Requested/Asked"));
    ASSERT_TRUE(TapRow("PlayerSearch/Panel", "Ana", "Buttons/Accept"));
    EXPECT_EQ(Listed("PlayerSearch/Panel"), "Ana Requested\nDan Requested\n");
    EXPECT_TRUE(Hand.Find("Requested/Tick"));  // a friend already
    EXPECT_EQ(search("cleo-xxxx-xxxx-xxxx"), "Cleo Add\n");
    EXPECT_EQ(search("cleoxxxxxxxxxxxx"), "Cleo Add\n");
    EXPECT_EQ(search(" CLEO XXXX XXXX XXXX "), "Cleo Add\n");
    EXPECT_EQ(search("nobody"), "");
    ASSERT_TRUE(Hand.Tap("PlayerSearch/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("Add/Search"));

    // Whom he blocks there is gone everywhere.
    EXPECT_EQ(search("Cleo "), "Cleo Add\n");
    ASSERT_TRUE(TapRow("PlayerSearch/Panel", "Cleo"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Block"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    EXPECT_EQ(Listed("PlayerSearch/Panel"), "");
    Hand.PressBack();
    EXPECT_EQ(Listed("Pages/Add"), "Dan Requested\n");
    EXPECT_FALSE(Hand.Find("PlayerSearch/Panel"));
}

TEST_F(FriendTest, RequestsAndNewFriendsAreMarkedUntilTheyWereSeen) {
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Add"));
    EXPECT_TRUE(Hand.Find("Friends/Tabs/Requests/Dot"));
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Requests"));
    Settle();
    EXPECT_FALSE(Hand.Find("Friends/Tabs/Requests/Dot") || Hand.Find("Footer/Tabs/Friends/Badge"));

    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Add"));
    ASSERT_TRUE(TapRow("Pages/Add", "Dan", "Buttons/Add"));
    ASSERT_TRUE(Hand.Tap("Add/Refresh"));  // any reply brings the news
    ASSERT_TRUE(Hand.WaitFor("Friends/Tabs/Friends/Dot"));
    EXPECT_EQ(Listed("Pages/Add"), "Cleo Add\n");
    EXPECT_TRUE(Hand.Find("Footer/Tabs/Friends/Badge"));
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Friends"));
    EXPECT_EQ(Listed("Pages/Friends"), "Dan\n");
    EXPECT_FALSE(Hand.Find("Friends/Tabs/Friends/Dot") || Hand.Find("Footer/Tabs/Friends/Badge"));
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Requests"));
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\nBen Decline Accept\n");

    // Who asks while he looks on is there at once.
    Later(TimeSpan::FromMinutes(2));
    Get<FriendDataManager>().GetFriendSuggestion();
    WaitForServer();
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\nBen Decline Accept\nCleo Decline Accept\n");
    ASSERT_TRUE(Hand.Tap("Requests/Buttons/Decline"));
    EXPECT_EQ(Listed("Pages/Requests"), "");
}

TEST_F(FriendTest, FriendsAreLoadedAgainWithThePlayer) {
    auto& friends = Get<FriendDataManager>();
    ASSERT_TRUE(Hand.Tap("Footer/Tabs/Campaign"));  // the friends' own screen would ask for what is new
    friends.SendFriendRequest("DANXXXXXXXXXXXXX");
    Get<FriendRequestManager>().AddToBlacklist({Player().PlayerId, "CLEOXXXXXXXXXXXX"}, {});
    WaitForServer();
    EXPECT_FALSE(friends.GetFriend("DANXXXXXXXXXXXXX"));
    Get<PlayerDataManager>().ReloadPlayerData();
    WaitForServer();
    EXPECT_TRUE(friends.GetFriend("DANXXXXXXXXXXXXX"));
    EXPECT_EQ(friends.Blacklist().size(), 1u);
}

TEST_F(FriendTest, WhoWasFasterIsShownAfterTheRefusal) {
    auto& friends = Get<FriendDataManager>();
    for (int i = 0; i < 2; ++i) {  // Dan has said yes before the second one
        friends.SendFriendRequest("DANXXXXXXXXXXXXX");
        Settle();
    }
    EXPECT_EQ(Told, Lines{"popup.friend_already"});
    EXPECT_TRUE(friends.GetFriend("DANXXXXXXXXXXXXX"));
    EXPECT_FALSE(friends.GetRequest("DANXXXXXXXXXXXXX"));
}

TEST_F(FriendTest, ARefusalChangesNothing) {
    auto& friends = Get<FriendDataManager>();
    Game.SetMood(Server::Mood::Refusing, -1);
    friends.AcceptAllFriendRequest();
    friends.AddToBlacklist("ANAXXXXXXXXXXXXX");
    friends.GetFriendSuggestion(Loading::Awaited);
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Fine);
    EXPECT_EQ(Told, Lines(3, "popup.not_done"));
    EXPECT_EQ(friends.ActiveRequests().size(), 2u);
    EXPECT_TRUE(friends.FriendList().empty() && friends.Blacklist().empty());
}

// ---- Rules

TEST(SocialExtensions, TellsWhenAPlayerWasThere) {
    DateTime now = *DateTime::Parse("2026-12-23T12:00:00Z");
    for (auto [hours, text] : std::initializer_list<std::pair<double, const char*>>{{400 * 24, "1 year(s) ago"},
             {730 * 24, "2 year(s) ago"}, {364.9 * 24, "364 day(s) ago"}, {23.9, "23 hours(s) ago"},
             {0.99, "59 min(s) ago"}, {0.01, "1 min(s) ago"}, {-5, "1 min(s) ago"}}) {
        Shared::PlayerLastLoginInfo login;
        login.LastLogin = now - TimeSpan::FromHours(hours);
        EXPECT_EQ(AsLastActivityInfo(&login, now), text);
    }
    EXPECT_EQ(AsLastActivityInfo(nullptr, now), "-");
}

}  // namespace ZVK
