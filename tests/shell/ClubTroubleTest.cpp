#include "Trouble.h"

// The way through the fight club.
struct ClubTroubleTest : TroubleTest {};

TEST_P(ClubTroubleTest, NothingHangsAndNothingCountsTwice) {
    Do({"tap Tabs/City"});
    Insist({"tap Entries/Arena"});  // the seasons
    Do({"tap OK", "wait SelectionHeader/Back", "wait 3", "back", "wait Entries/Arena", "wait 3"});
    Insist({"tap Entries/Arena"});  // the player's record
    Do({"tap OK", "wait SelectionHeader/Back", "wait 3"});
    for (int i = 1; i <= 6; ++i) Do({"tap Content/Box#" + std::to_string(i)});
    Insist({"tap SelectionFooter/ToBattle"});
    Do({"tap OK", "wait Holder/Challenge", "wait 3"});

    Insist({"tap Holder/Refill", "tap Panel/Buttons/Yes"});
    Do({"tap OK", "wait 0.5"});  // a word of thanks
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>10</color>/5");
    Insist({"tap Holder/Challenge"});
    Do({"wait Content/Player#1"});
    Insist({"tap Content/Player#1"});
    Do({"wait Panel/Challenge"});
    if (IsRefused({"tap Panel/Challenge"})) Do({"tap Content/Player#1", "tap Panel/Challenge"});
    Do({"wait SelectionFooter/ToBattle", "wait 3"});
    Insist({"tap SelectionFooter/ToBattle"});
    Do({"wait Versus/Ground", "wait 1"});
    IsRefused({"tap Versus/Ground"}, "Send again");  // the victory
    Do({"wait 3", "tap Victory/Continue", "wait Panel/Ok", "wait 1", "tap Panel/Ok", "wait 3"});
    std::string points = Shown("Tier/Points/Value");
    EXPECT_NE(points, "0");
    if (IsRefused({"tap Tabs/Fights"})) Do({"tap Tabs/Stats", "tap Tabs/Fights"});
    Do({"wait Content/Player"});

    // Whoever closes the client during a duel has lost it, and no more than that.
    Do({"tap Holder/Challenge", "tap Challenges/Panel/Scroll/Content/Player", "tap Panel/Challenge",
        "wait SelectionFooter/ToBattle", "wait 3", "tap SelectionFooter/ToBattle", "wait Versus/Ground", "wait 1",
        "tap Versus/Ground", "wait 2", "restart", "wait Title/Tap", "tap Title/Tap", "wait Content/Back",
        "tap Content/Back", "tap Tabs/City", "tap Entries/Arena", "wait Panel/Buttons/Yes"});
    EXPECT_NE(Shown("Notice/Panel/Content").find("counts as lost. Points: −8"), std::string::npos);
    Do({"tap Panel/Buttons/Yes", "wait Holder/Challenge", "wait 1"});
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>8</color>/5");
    EXPECT_EQ(Shown("Tier/Points/Value"), std::to_string(std::stoi(points) - 8));
    EXPECT_EQ(Shown("Tier/Wins/Value"), "1");
    Said.clear();
    Do({"tap Tabs/Fights", "wait Content/Player", "look Content/Player"});
    EXPECT_NE(Said.find("Content/Player#2"), std::string::npos) << Said;
    EXPECT_EQ(Said.find("Content/Player#3"), std::string::npos) << Said;
}

INSTANTIATE_TEST_SUITE_P(Server, ClubTroubleTest, testing::Values("refusing", "silent", "cut"));
