#include "engine/widgets/Text.h"
#include "tools/hand/Hand.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

// The way through the fight club while the server refuses, keeps silent or breaks off, once at every request. The
// player hears of it each time and gets on when he tries again; in the end all numbers are as if nothing had been.
struct ClubTroubleTest : testing::TestWithParam<const char*> {
    std::string Data = testing::TempDir() + "club-" + GetParam() + std::to_string(getpid());
    std::string Said;
    Hand Player{{.Assets = SOURCE_DIR "/assets",
        .Data = Data,
        .Width = 360,
        .Height = 640,
        .From = "4-8",
        .HasAll = true,
        .Say = [this](const std::string& line) { Said += line + "\n"; }}};

    ~ClubTroubleTest() override { std::filesystem::remove_all(Data); }

    void Do(const std::vector<std::string>& lines) {
        for (const std::string& line : lines) ASSERT_TRUE(Player.Do(line)) << line << "\n" << Said;
    }
    // Does something while the server is in trouble. Whether it has to be done again: what got no answer is sent again.
    bool IsRefused(const std::vector<std::string>& lines, const std::string& answer = "OK") {
        bool isRefusing = GetParam() == std::string("refusing");
        std::string button = isRefusing ? answer : "Try again";
        Do({std::string("server ") + GetParam()});
        Do(lines);
        if (GetParam() == std::string("silent") && answer == "OK") {
            Do({"wait 0.5"});
            Player.Pilot().Client().Frame(10);  // all that it has to answer
        }
        Do({"wait " + button, "server fine", "tap " + button, "wait 0.5"});
        return isRefusing;
    }
    void Insist(const std::vector<std::string>& lines) {
        if (IsRefused(lines)) Do(lines);
    }
    std::string Shown(std::string_view path) {
        Engine::SceneObject* text = Player.Pilot().Find(path);
        return text ? text->Get<Engine::Text>()->Value() : "(not there)";
    }
};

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
        "tap Content/Back", "tap Tabs/City", "tap Entries/Arena", "wait Holder/Challenge", "wait 1"});
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>8</color>/5");
    EXPECT_EQ(Shown("Tier/Points/Value"), std::to_string(std::stoi(points) - 8));
    EXPECT_EQ(Shown("Tier/Wins/Value"), "1");
    Said.clear();
    Do({"tap Tabs/Fights", "wait Content/Player", "look Content/Player"});
    EXPECT_NE(Said.find("Content/Player#2"), std::string::npos) << Said;
    EXPECT_EQ(Said.find("Content/Player#3"), std::string::npos) << Said;
}

INSTANTIATE_TEST_SUITE_P(Server, ClubTroubleTest, testing::Values("refusing", "silent", "cut"));
