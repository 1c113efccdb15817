// The way from the city into the labyrinth and back.

#include "../items/ItemWorld.h"
#include "engine/Scenes.h"
#include "modes/labyrinth/LabyrinthController.h"

using namespace ZVK;

namespace {

struct LabyrinthEntranceTest : ItemWorld {
    LabyrinthEntranceTest()
        : ItemWorld({}, {}, [](Server::Tables& tables) {
              Shared::PlayerCampaign& campaign = tables.NewPlayer.Campaign;
              campaign.CurrentChapter = "4";
              campaign.CurrentSegment = "9";
              campaign.ChapterId = 4;
              campaign.SegmentId = 9;
          }) {}
    bool HasBadge() { return Hand.Find("Entries/Labyrinth/Badge") != nullptr; }
    bool IsIn(std::string_view scene) {
        return Hand.WaitUntil([&] { return Get<Scenes>().Active()->Name() == scene; });
    }
};

}  // namespace

TEST_F(LabyrinthEntranceTest, HasABadgeUntilItWasEntered) {
    Visit(MainTabScreen::City);
    EXPECT_TRUE(Hand.WaitUntil([this] { return HasBadge(); }));

    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ExpectErrorLine("Get Labyrinth Data Failed");
    ASSERT_TRUE(Hand.Tap("Entries/Labyrinth"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(HasBadge());
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Entries/Labyrinth"));
    ASSERT_TRUE(IsIn("Labyrinth"));
    Hand.Wait(2);
    Get<LabyrinthController>().QuitLabyrinth();
    ASSERT_TRUE(IsIn("Main"));
    Hand.Wait(1.5);
    EXPECT_TRUE(Hand.Find("Entries/Labyrinth"));
    EXPECT_FALSE(HasBadge());
}

TEST_F(LabyrinthEntranceTest, WhoeverAsksForItsBadgeHearsTheAnswer) {
    auto& labyrinth = Get<LabyrinthController>();
    int heard = 0;
    for (int i = 0; i < 2; ++i) labyrinth.LoadForBadge({&labyrinth, [&heard] { ++heard; }});
    EXPECT_TRUE(Hand.WaitUntil([&heard] { return heard == 2; }));
}
