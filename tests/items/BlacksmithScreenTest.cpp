#include "ItemWorld.h"
#include "data/tutorial/TutorialManager.h"

namespace ZVK {

using Shared::CurrencyType;

// Seven plain caps, gold for one better one, and more of it still in the bag.
struct BlacksmithScreenTest : ItemWorld {
    BlacksmithScreenTest()
        : ItemWorld({{"CAP01", 7}, {"CHG01", 1}}, {{CurrencyType::Gold, 500}}, [](Server::Tables& tables) {
              tables.NewPlayer.Campaign.CurrentChapter = "3";
              tables.NewPlayer.Campaign.ChapterId = 3;
          }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Base);
    }
};

TEST_F(BlacksmithScreenTest, MakesABetterPiece) {
    ASSERT_TRUE(Hand.Tap("Entries/Blacksmith"));
    Hand.Wait(0.5);
    EXPECT_EQ(Seen("Smith/Scroll/Cells"),
        "blacksmith_forge_CAP02! blacksmith_forge_CAP03 blacksmith_forge_CAP04 blacksmith_forge_CAP05 "
        "blacksmith_forge_CAP06 blacksmith_forge_CAP07 blacksmith_forge_CAP08 blacksmith_forge_CAP06H ");
    EXPECT_TRUE(Hand.Find("Tabs/Head/Dot"));
    EXPECT_FALSE(Hand.Find("Tabs/Weapon/Dot"));

    TapCell("Smith/Scroll/Cells", "blacksmith_forge_CAP02");
    Hand.PressBack();
    Hand.Wait(0.4);
    EXPECT_FALSE(Hand.Find("SmithOrder/Panel"));

    // Gold for one only: 400 each.
    TapCell("Smith/Scroll/Cells", "blacksmith_forge_CAP02");
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    EXPECT_EQ(Shown("Picker/Count/Text"), "2/2");
    EXPECT_EQ(Shown("Material/Count"), "6/3");
    EXPECT_EQ(Shown("Gold/Count"), "<color=#FFB140>500</color>/400");
    ASSERT_TRUE(Hand.Tap("SmithOrder/Panel/Craft"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.insufficient_resource_unclaimed"}));
    EXPECT_EQ(Game.Requests("BlacksmithCraft"), 0);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No"));
    Hand.Wait(0.4);

    TapCell("Smith/Scroll/Cells", "blacksmith_forge_CAP02");
    ASSERT_TRUE(Hand.Tap("Picker/Plus"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("SmithOrder/Panel/Craft"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("SmithOrder/Panel/Craft"));
    ASSERT_TRUE(Hand.Tap("SmithResult/Panel/Ok"));
    Hand.Wait(0.4);
    EXPECT_EQ(Data().GetItemCount("CAP02"), 1);
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 100);
    EXPECT_EQ(Shown("Smith/Purses/Gold/Value"), "100");

    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Entries/Blacksmith"));
    EXPECT_EQ(Shown("PlayerHud/Currencies/Gold/Value"), "100");
    ASSERT_TRUE(Hand.Tap("Entries/Blacksmith"));
    ASSERT_TRUE(Hand.Tap("Smith/Back"));
    EXPECT_TRUE(Hand.WaitFor("Entries/Blacksmith"));
}

// The smith's lesson, for somebody who does as he is told.
struct BlacksmithLessonTest : ItemWorld {
    BlacksmithLessonTest()
        : ItemWorld({{"WPN02", 3}}, {{CurrencyType::Gold, 1450}}, [](Server::Tables& tables) {
              tables.NewPlayer.Campaign.CurrentChapter = "2";
              tables.NewPlayer.Campaign.CurrentSegment = "8";
              tables.NewPlayer.Campaign.ChapterId = 2;
              tables.NewPlayer.Campaign.SegmentId = 8;
          }) {}
};

TEST_F(BlacksmithLessonTest, EndsWithABetterBlade) {
    Get<LocalSettingsUtility>().SaveTutorial(13);
    Visit(MainTabScreen::Campaign);
    auto& lessons = Get<TutorialManager>();
    auto isOver = [&] { return Data().HasItem("WPN03") && !lessons.IsTutorialInProgress(); };
    for (int i = 0; i < 40 && !isOver(); ++i) {
        Hand.Wait(0.7);
        if (const char* folder = std::getenv("PICTURES"))
            Hand.SavePicture(std::string(folder) + "/smith-" + std::to_string(i) + ".png");
        if (SceneObject* pointer = Hand.Find("Dialogue/Tap"))
            Hand.TapAt({pointer->WorldPosition().X, pointer->WorldPosition().Y});
        else if (!Hand.Tap("SmithResult/Panel/Ok", 0))
            Hand.TapAt({360, 800});
    }
    EXPECT_TRUE(isOver());
    EXPECT_EQ(Data().GetItemCount("WPN02"), 0);
}

}  // namespace ZVK
