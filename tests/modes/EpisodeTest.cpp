#include "../hub/MenuWorld.h"
#include "engine/widgets/Button.h"
#include "hub/HubFeatures.h"
#include "modes/episodes/EpisodeDataManager.h"
#include "modes/episodes/EpisodeMenuUiHandler.h"

namespace ZVK {

// Late in the second chapter, with all of the first behind it but for one battle that an earlier version didn't count.
struct EpisodeTest : MenuWorld {
    EpisodeTest()
        : MenuWorld([](Server::Tables& tables) {
              Shared::PlayerCampaign& campaign = tables.NewPlayer.Campaign;
              while (campaign.CurrentChapter != "2" || campaign.CurrentSegment != "3") tables.CompleteSegment(campaign);
              std::erase_if(campaign.CompletedCampaign,
                  [](const auto& done) { return done.ChapterId == "1" && done.SegmentId == "5"; });
              tables.NewPlayer.Heroes.Heroes[0]->Level = 80;
          }) {}

    void Open(const std::string& page) {
        Visit(MainTabScreen::Campaign);
        Get<Scenes>().Active()->GetAll<EpisodeMenuUiHandler>().at(0)->Open(page);
        Hand.Wait(0.5);
    }
    void TapRow(std::string_view list, size_t number) {  // the first children are templates
        Hand.TapAt(Hand.Find(list)->Children().at(number)->ScreenArea().Center());
        Hand.Wait(0.5);
    }
};

TEST_F(EpisodeTest, OldEpisodesArePlayedAgainAndBringAPrizeOnce) {
    auto& episodes = Get<EpisodeDataManager>();
    EXPECT_EQ(episodes.NotificationCount(), 2);  // the prize of chapter 0, and the battle that is missing
    episodes.LastChapterId = "1";
    Open("campaign");
    ASSERT_TRUE(Hand.Find("Episodes/Chapter/Scroll"));
    EXPECT_EQ(Shown("Prize/Progress/Count"), "4/5");

    size_t rows = Hand.Find("Chapter/Scroll/Content")->Children().size();
    TapRow("Chapter/Scroll/Content", 1);  // the first story
    ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
    ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/Yes"));
    Hand.Wait(2);
    EXPECT_TRUE(Hand.Find("Episodes/Chapter/Scroll"));
    EXPECT_EQ(Hand.Find("Chapter/Scroll/Content")->Children().size(), rows);
    EXPECT_EQ(Data().Player().Campaign.CurrentChapter, "2");

    TapRow("Chapter/Scroll/Content", 2);  // the battle
    ASSERT_TRUE(Hand.WaitFor("SelectionFooter/ToBattle"));
    Get<Scenes>().Load("Main");  // as after its end
    ASSERT_TRUE(Hand.WaitFor("Episodes/Chapter/Prize/Claim"));
    Hand.Wait(0.5);
    int before = Data().GetCurrency(Shared::CurrencyType::Premium);
    ASSERT_TRUE(Hand.Tap("Episodes/Chapter/Prize/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetCurrency(Shared::CurrencyType::Premium), before + 200);
    EXPECT_TRUE(Hand.Find("Prize/Claimed"));
    EXPECT_FALSE(Hand.Find("Prize/Claim"));
    EXPECT_EQ(episodes.NotificationCount(), 1);
    for (int i = 0; i < 2; ++i) {  // out of the chapter, and out of the episodes
        ASSERT_TRUE(Hand.Tap("Episodes/Back"));
        Hand.Wait(1);
    }
    EXPECT_EQ(Shown("Currencies/Gems/Value"), std::to_string(before + 200));
}

TEST_F(EpisodeTest, AHighlightedChronicleLeadsToItsHero) {
    Open("");
    size_t rows = Hand.Find("List/Scroll/Content")->Children().size();
    TapRow("List/Scroll/Content", 2);
    EXPECT_EQ(Shown("Episodes/List/Title"), "Chronicles");
    ASSERT_TRUE(Hand.WaitFor("ChroniclePopup/Panel/Buttons/Read"));
    auto place = Hand.Find("ChroniclePopup/Panel/Buttons/Read")->ScreenArea().Center();
    Hand.TapAt(place);
    Hand.TapAt(place);  // there is a reward on the hero's page
    ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Chronicle/Banner"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Episodes/List"));
    EXPECT_FALSE(Hand.Find("Tooltip/Veil"));
    EXPECT_EQ(Shown("CompendiumPage/Chronicle/Banner/Name"), "Bed Nine");
    ASSERT_TRUE(Hand.Tap("CompendiumPage/Back"));
    Hand.Wait(1);
    EXPECT_EQ(Shown("Episodes/List/Title"), "Chronicles");
    EXPECT_EQ(Hand.Find("List/Scroll/Content")->Children().size(), rows);
    ASSERT_TRUE(Hand.Tap("Episodes/Back"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Episodes/List"); }));
}

}  // namespace ZVK
