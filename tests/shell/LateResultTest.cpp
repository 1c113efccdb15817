#include "Trouble.h"

// A battle is won, and before the server hears of it, the game is over: for the server is worked on, or doesn't answer.
// The victory counts at the next start, and counts once.
struct LateResultTest : TroubleTest {
    bool IsMaintained = GetParam() == std::string("maintenance");

    // A duel with a single hero, up to the moment when he sets out.
    void Challenge() {
        Do({"tap Tabs/City", "tap Entries/Arena", "tap OK", "wait SelectionFooter/ToBattle", "wait 3",
            "tap Content/Box#10", "tap SelectionFooter/ToBattle", "tap OK", "wait Holder/Challenge", "wait 3",
            "tap Holder/Challenge", "tap Challenges/Panel/Scroll/Content/Player", "tap Panel/Challenge",
            "wait SelectionFooter/ToBattle", "wait 3"});
    }
    // From the beginning of the fight to the main menu of the next start.
    void FightAndLeave() {
        Do({"wait Header/Auto", "tap Header/Auto"});
        if (IsMaintained)
            Do({"maintenance 0s 10m", "wait 90", "wait Quit", "later 15m"});
        else  // the first answer is lost
            Do({std::string("server ") + GetParam(), "wait 90", "wait Try again", "server fine"});
        Do({"restart", "wait OK", "tap OK", "wait 1", "tap Title/Tap", "tap Content/Back"});
    }
};

// Won with a friend's hero, who goes home then.
TEST_P(LateResultTest, AVictoryOutlivesTheClient) {
    Do({"tap Tabs/Friends", "tap Tabs/Requests", "tap Requests/Buttons/Accept", "wait 1", "tap Friends/Tabs/Friends",
        "tap Content/Row#1", "tap 1/Borrow", "wait 3", "tap Tabs/Campaign", "wait 1"});
    Do({"tap Screen/Battle", "tap Buttons/Battle", "wait SelectionFooter/ToBattle", "wait 3"});
    for (int i = 1; i <= 6; ++i) Do({"tap Content/Box#" + std::to_string(i)});
    Do({"tap SelectionFooter/ToBattle"});
    FightAndLeave();
    Do({"wait Screen/Battle"});
    EXPECT_EQ(Shown("Position/PreviousIds"), "4-8");
}

// One hero against six loses. That isn't taken for having left the ring: no notice lies over the club.
TEST_P(LateResultTest, ADefeatInTheClubIsNoDuelLeftEarly) {
    Challenge();
    Do({"tap SelectionFooter/ToBattle", "wait Versus/Ground", "wait 1", "tap Versus/Ground"});
    FightAndLeave();
    Do({"tap Tabs/City", "tap Entries/Arena", "wait Holder/Challenge"});
}

// The server has taken the party, but the client never hears of it: asked again, it is being worked on.
TEST_P(LateResultTest, ADuelThatCountsIsntLostWithoutAWord) {
    Challenge();
    if (!IsMaintained) Do({"server cut", "tap SelectionFooter/ToBattle", "wait Try again", "server fine"});
    Do({"maintenance 0s 10m", IsMaintained ? "tap SelectionFooter/ToBattle" : "tap Try again", "wait Quit", "later 15m",
        "restart", "tap Title/Tap", "tap Content/Back", "tap Tabs/City", "tap Entries/Arena"});
    if (!IsMaintained) Do({"wait OK", "tap OK"});
    Do({"wait Holder/Challenge"});
}

INSTANTIATE_TEST_SUITE_P(End, LateResultTest, testing::Values("maintenance", "cut"));
