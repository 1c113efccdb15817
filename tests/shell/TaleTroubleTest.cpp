#include "Trouble.h"
#include "data/campaign/ChronicleDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Scenes.h"
#include "heroes/CompendiumUiHandler.h"

// The way through a hero's chronicle, from its price to the reward at its end, and through old episodes.
struct TaleTroubleTest : TroubleTest {
    template <class T>
    T& Get() {
        return Player.Pilot().Client().Get<T>();
    }
    std::string Hero;

    void SetUp() override {
        Do({"wait 1"});
        // One whose chronicle isn't free this week. Both cost the same and give the same.
        Hero = Get<ZVK::ChronicleDataManager>().IsHighlighted("C050") ? "038" : "050";
    }
    void OpenStory() {
        Get<Engine::Scenes>().Active()->GetAll<ZVK::CompendiumUiHandler>().at(0)->Open(Hero);
        Do({"wait Chronicle/Scroll", "wait 1"});
    }
    void StartAnew() {
        Do({"restart", "wait Title/Tap", "tap Title/Tap", "wait Content/Back", "tap Content/Back", "wait 1"});
        OpenStory();
    }
    int Diamonds() { return Get<ZVK::PlayerDataManager>().GetCurrency(ZVK::Shared::CurrencyType::Premium); }
};

TEST_P(TaleTroubleTest, NothingHangsAndNothingCountsTwice) {
    int before = Diamonds();
    OpenStory();
    Insist({"tap Buttons/Buy", "tap Panel/Buttons/Yes"});
    Do({"tap OK", "wait 1"});
    EXPECT_EQ(Diamonds(), before - 200);

    const std::vector<std::string> skip = {"tap Skip/Button", "tap SkipWindow/Panel/Yes"};
    const std::vector<std::string> begin = {"tap Segments/Segment#1", "wait 0.5", "tap ChronicleOpening/Night"};
    Do(begin);
    Do({"wait Skip/Button"});
    StartAnew();  // in the midst of the story
    Do(begin);
    IsRefused(skip, "Send again");
    Do({"tap Collect", "wait 1"});
    EXPECT_EQ(Diamonds(), before - 185);

    Do({"tap Segments/Segment#2", "wait SelectionFooter/ToBattle", "wait 3"});
    for (int i = 1; i <= 6; ++i) Do({"tap Content/Box#" + std::to_string(i)});
    Do({"tap SelectionFooter/ToBattle", "wait Header/Auto", "wait 3"});
    StartAnew();  // in the midst of the battle
    for (const char* battle : {"tap Segments/Segment#2", "tap Segments/Segment#3"}) {
        Do({battle, "wait SelectionFooter/ToBattle", "wait 3", "tap SelectionFooter/ToBattle", "wait Header/Auto"});
        IsRefused({"tap Header/Auto"}, "Send again");
        Do({"wait Slot/Root#1", "wait 3", "tap Victory/Continue", "wait Chronicle/Scroll", "wait 1"});
    }
    Do({"tap Segments/Segment#4"});
    Do(skip);
    Do({"tap Collect", "wait 1"});
    Insist({"tap Buttons/Claim"});
    Do({"tap ChronicleMudra/Panel/Close", "wait 1"});
    EXPECT_EQ(Diamonds(), before - 100);
    StartAnew();
    EXPECT_EQ(Diamonds(), before - 100);
    EXPECT_TRUE(Player.Pilot().Find("Banner/Complete"));
}

TEST_P(TaleTroubleTest, OldEpisodesDoNotNeedTheServer) {
    Do({"tap Episodes/Button", "tap Episodes/List/Tabs/Campaign", "tap Content/Chapter#1", "wait 1",
        std::string("server ") + GetParam(), "tap Content/Segment#1", "tap Skip/Button", "tap SkipWindow/Panel/Yes",
        "wait Content/Segment#2", "server fine"});
    int before = Diamonds();
    Insist({"tap Prize/Claim"});
    Do({"tap Collect", "wait 1"});
    EXPECT_EQ(Diamonds(), before + 200);
    EXPECT_TRUE(Player.Pilot().Find("Prize/Claimed"));
}

INSTANTIATE_TEST_SUITE_P(Server, TaleTroubleTest, testing::Values("refusing", "silent", "cut"));
