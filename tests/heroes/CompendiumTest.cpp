#include "HeroWorld.h"
#include "data/player/Landing.h"
#include "heroes/AltarDataManager.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/summoning/SummoningDataManager.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "views/ZiviListView.h"

namespace ZVK {

struct CompendiumTest : HeroWorld {
    CompendiumTest()
        : HeroWorld({{"050", 12}, {"038", 1}},
              [](Server::Tables& tables) { tables.NewPlayer.Inventory.Items = {{"TCK001", 10}}; }) {}

    CompendiumUiHandler& Page() { return *Get<Scenes>().Active()->GetAll<CompendiumUiHandler>().at(0); }
    void StandAt(const std::string& chapter) {
        Data().Player().Campaign.CurrentChapter = chapter;
        Data().Player().Campaign.ChapterId = std::stoi(chapter);
        Data().Player().Campaign.CurrentSegment = "9";
        Data().Player().Campaign.SegmentId = 9;
        Visit();
    }
    std::string SummonSomebody() {
        std::string newcomer;
        Get<SummoningDataManager>().Summon(Data().PlayerId(), "GCHLANTERN", Shared::SummonDrawType::Tenfold,
            {&Data(), [&newcomer](auto reply) {
                 for (const auto& hero : reply->HeroRoster)
                     if (hero->HeroId != "050" && hero->HeroId != "038") newcomer = hero->HeroId;
             }});
        EXPECT_TRUE(Hand.WaitUntil([&] { return !newcomer.empty(); }));
        return newcomer;
    }
};

TEST_F(CompendiumTest, ShowsEverybodyWhoCanBeCollected) {
    StandAt("0");
    ASSERT_TRUE(Hand.Tap("Compendium/Lock"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.feature_locked"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_FALSE(Hand.Find("Everybody/Count"));

    StandAt("1");
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Compendium"));
    EXPECT_FALSE(Hand.Find("Heroes/Scroll") || Hand.Find("Heroes/Filters"));
    const auto& ids = Page().HeroIds();
    EXPECT_EQ(Shown("Everybody/Count/Value"), "2 / " + std::to_string(ids.size()));

    auto cards = Get<Scenes>().Active()->GetAll<ZiviListView>();
    std::erase_if(cards, [](const auto& card) { return !card->IsActiveAndEnabled(); });
    ASSERT_EQ(cards.size(), ids.size());
    Hand.TapAt(cards[0]->Object().ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Unknown"));
    Hand.Wait(0.4);
    EXPECT_FALSE(Hand.Find("Heroes/Tabs") || Hand.Find("Footer/Tabs"));
    std::string first = Shown("CompendiumPage/Head/Name");
    ASSERT_TRUE(Hand.Tap("CompendiumPage/Arrows/Left"));
    EXPECT_NE(Shown("CompendiumPage/Head/Name"), first);
    Hand.Wait(0.3);
    ASSERT_TRUE(Hand.Tap("CompendiumPage/Arrows/Right"));
    EXPECT_EQ(Shown("CompendiumPage/Head/Name"), first);
    Hand.Wait(0.3);

    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Everybody/Count"));
    Hand.Wait(0.3);
    EXPECT_TRUE(Hand.Find("Footer/Tabs") && Hand.Find("PlayerHud/Player"));
    EXPECT_FALSE(Hand.Find("CompendiumPage/Paper"));
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Heroes"));
    EXPECT_TRUE(Hand.Find("Heroes/Scroll"));
}

// Only the summoning screen tells the client that somebody is new.
TEST_F(CompendiumTest, KnowsHeroesHoweverTheyCame) {
    StandAt("1");
    SummonSomebody();
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Compendium"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Shown("Everybody/Count/Value").starts_with("2 /"); }));
}

TEST_F(CompendiumTest, APageKnowsWhoHasJustCome) {
    StandAt("1");
    Page().Display(SummonSomebody(), SubMenu::Ascension);
    EXPECT_TRUE(Hand.WaitFor("CompendiumPage/Paper"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("CompendiumPage/Unknown"); }));
}

TEST_F(CompendiumTest, LeadsBackToTheRecipe) {
    Get<Scenes>().Active()->GetAll<MainMenuController>().at(0)->ShowSubMenu(SubMenu::Ascension, true);
    Hand.Wait(0.5);
    Hand.TapAt(Hand.Find("Ascension/List/Scroll/Cards")->Children().at(1)->ScreenArea().Center());
    Hand.Wait(0.3);
    std::string hero = Get<AltarDataManager>().CurrentFusionGoal()->HeroId;
    ASSERT_TRUE(Hand.Tap("Ascension/Head/View"));
    ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Paper"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Ascension/List"));
    EXPECT_FALSE(Hand.Find("Paper/Lore"));
    EXPECT_EQ(Shown("Materials/Places/1/Count"), "0/1");
    ASSERT_TRUE(Hand.Tap("CompendiumPage/Back"));
    ASSERT_TRUE(Hand.WaitFor("Ascension/List"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Get<AltarDataManager>().CurrentFusionGoal());
    EXPECT_EQ(Get<AltarDataManager>().CurrentFusionGoal()->HeroId, hero);
    EXPECT_TRUE(Hand.Tap("Slots/1"));  // the list has made room for its places
}

// The battle has a scene of its own.
TEST_F(CompendiumTest, ABattleKeepsTheWayBack) {
    for (bool isFromChronicles : {true, false}) {
        Get<Landing>().QuickMenu = QuickMenu::CHRONICLE;
        Get<Landing>().LastChronicleZiviId = "038";
        Get<Landing>().LeadsBackToChronicles = isFromChronicles;
        Visit();
        ASSERT_TRUE(Hand.Tap("CompendiumPage/Back"));
        EXPECT_TRUE(Hand.WaitFor(isFromChronicles ? "Episodes/Back" : "Everybody/Count"));
    }
}

TEST_F(CompendiumTest, AChronicleEndsAtItsHero) {
    Get<Landing>().QuickMenu = QuickMenu::CHRONICLE;
    Get<Landing>().LastChronicleZiviId = "038";
    Visit();
    EXPECT_TRUE(Hand.Find("CompendiumPage/Chronicle/Banner"));
    EXPECT_FALSE(Hand.Find("CompendiumPage/Unknown"));
    EXPECT_FALSE(Hand.Find("Footer/Tabs"));
    EXPECT_FALSE(Hand.Find("PlayerHud/Player"));
    Page().Display("050", SubMenu::Compendium);
    EXPECT_TRUE(Hand.WaitFor("CompendiumPage/Paper"));  // not with the story of the one before
}

}  // namespace ZVK
