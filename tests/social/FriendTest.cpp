#include "../shell/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/Device.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "server/Tables.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendDataManager.h"

namespace ZVK {

// The main menu of a player whom Ana and Ben have asked to be friends. Cleo and Dan don't know him yet.
struct FriendTest : DailyWorld {
    std::vector<std::string> Told;

    FriendTest()
        : DailyWorld([](Server::Tables& tables) {
              tables.Inhabitants.clear();
              for (const char* name : {"Ana", "Ben", "Cleo", "Dan"}) {
                  auto one = tables.Inhabitants.emplace_back(std::make_shared<Server::Inhabitant>());
                  one->Name = name;
                  one->FriendCode = std::string(name) + std::string(16 - one->Name.size(), 'X');
                  one->FriendCode = ToUpper(one->FriendCode);
                  one->HoursAway = static_cast<int>(tables.Inhabitants.size());
                  if (one->Name < "C") one->AsksAfter = 0;
              }
          }) {}

    void SetUp() override {
        DailyWorld::SetUp();
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        Player().Campaign.ChapterId = 5;
        Player().Campaign.CurrentChapter = "5";
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(
            &signals, [this](const ShowPopupSignal& signal) { Told.push_back(signal.StringGroupPath); });
        Get<Scenes>().Load("Main");
        Hand.Wait(0.8);
        ASSERT_TRUE(Hand.Tap("Tabs/Friends"));
        ASSERT_TRUE(Hand.WaitFor("Friends/Pages"));
        Hand.Wait(0.3);
    }
    // Those who are listed, with what their rows offer.
    std::string Listed(const std::string& list) {
        Hand.Wait(0.5);
        std::string rows;
        for (const auto& row : Hand.Find(list + "/Players/Scroll/Content")->Children()) {
            if (!row->IsActive()) continue;
            rows += row->Find("Name")->Get<Text>()->Value();
            for (const auto& button : row->Find("Buttons")->Children())
                if (button->IsActive()) rows += " " + button->Name;
            rows += "\n";
        }
        return rows;
    }
    bool TapRow(const std::string& list, const std::string& name, const std::string& button = "Name") {
        for (const auto& row : Hand.Find(list + "/Players/Scroll/Content")->Children())
            if (row->IsActive() && row->Find("Name")->Get<Text>()->Value() == name) {
                Hand.TapAt(row->Find(button == "Name" ? button : "Buttons/" + button)->ScreenArea().Center());
                return true;
            }
        return false;
    }
    std::string Count() { return Hand.Find("Friends/Count/Value")->Get<Text>()->Value(); }
};

TEST_F(FriendTest, RequestsAreAnsweredAndFriendsSentAway) {
    EXPECT_EQ(Listed("Pages/Friends"), "");
    EXPECT_EQ(Count(), "0/30");
    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Requests"));
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\nBen Decline Accept\n");
    ASSERT_TRUE(TapRow("Pages/Requests", "Ben", "Accept"));
    EXPECT_EQ(Listed("Pages/Requests"), "Ana Decline Accept\n");
    ASSERT_TRUE(Hand.Tap("Requests/Buttons/Accept"));
    EXPECT_EQ(Listed("Pages/Requests"), "");
    ASSERT_TRUE(Hand.Tap("Requests/Buttons/Accept"));
    Hand.Wait(0.3);
    EXPECT_EQ(Told, std::vector<std::string>{"popup.friend_no_received_request"});
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));

    ASSERT_TRUE(Hand.Tap("Friends/Tabs/Friends"));
    EXPECT_EQ(Listed("Pages/Friends"), "Ben\nAna\n");
    EXPECT_EQ(Count(), "2/30");
    ASSERT_TRUE(TapRow("Pages/Friends", "Ben"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Unfriend"));
    EXPECT_EQ(Listed("Pages/Friends"), "Ana\n");

    ASSERT_TRUE(TapRow("Pages/Friends", "Ana"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Buttons/Block"));
    EXPECT_EQ(Listed("Pages/Friends"), "");
    ASSERT_TRUE(Hand.Tap("Friends/Blocked"));
    EXPECT_EQ(Listed("BlockedPlayers/Panel"), "Ana Unblock\n");
    ASSERT_TRUE(TapRow("BlockedPlayers/Panel", "Ana", "Unblock"));
    EXPECT_EQ(Listed("BlockedPlayers/Panel"), "");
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
    ASSERT_TRUE(TapRow("PlayerSearch/Panel", "Dan", "Add"));
    EXPECT_EQ(Listed("PlayerSearch/Panel"), "Ana Decline Accept\nDan Requested\n");
    EXPECT_EQ(search("cleo-xxxx-xxxx-xxxx"), "Cleo Add\n");
    EXPECT_EQ(search("cleoxxxxxxxxxxxx"), "Cleo Add\n");
    EXPECT_EQ(search("nobody"), "");
}

TEST_F(FriendTest, ARefusalChangesNothing) {
    auto& friends = Get<FriendDataManager>();
    Game.SetMood(Server::Mood::Nonsense, -1);
    friends.AcceptAllFriendRequest();
    friends.AddToBlacklist("ANAXXXXXXXXXXXXX");
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Fine);
    EXPECT_EQ(friends.ActiveRequests().size(), 2u);
    EXPECT_TRUE(friends.FriendList().empty() && friends.Blacklist().empty());
}

// ---- Rules

TEST(SocialExtensions, TellsWhenAPlayerWasThere) {
    DateTime now = *DateTime::Parse("2026-12-23T12:00:00Z");
    for (auto [hours, text] : std::initializer_list<std::pair<double, const char*>>{{400 * 24, "1 year(s) ago"},
                                                                                    {730 * 24, "2 year(s) ago"},
                                                                                    {364.9 * 24, "364 day(s) ago"},
                                                                                    {23.9, "23 hours(s) ago"},
                                                                                    {0.99, "59 min(s) ago"},
                                                                                    {0.01, "1 min(s) ago"},
                                                                                    {-5, "1 min(s) ago"}}) {
        Shared::PlayerLastLoginInfo login;
        login.LastLogin = now - TimeSpan::FromHours(hours);
        EXPECT_EQ(AsLastActivityInfo(&login, now), text);
    }
    EXPECT_EQ(AsLastActivityInfo(nullptr, now), "-");
}

}  // namespace ZVK
