#include "tools/hand/Hand.h"

#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

// The program of docs/hand.md plays, fails aloud, and finds its player again.
TEST(Hand, PlaysByCommandsAndGoesOnAfterARestart) {
    std::vector<std::string> said;
    std::string data = testing::TempDir() + "hand-" + std::to_string(getpid());
    auto hasSaid = [&](std::string_view part) {
        return std::ranges::any_of(said, [&](const std::string& line) { return line.find(part) != line.npos; });
    };
    {
        Hand hand({.Assets = SOURCE_DIR "/assets",
            .Data = data,
            .Width = 360,
            .Height = 640,
            .HasAll = true,
            .Say = [&](const std::string& line) { said.push_back(line); }});
        EXPECT_TRUE(hand.Do("look"));
        EXPECT_TRUE(hasSaid("Tabs/Heroes  \"Heroes\"")) << testing::PrintToString(said);
        EXPECT_TRUE(hand.Do("tap Heroes"));
        EXPECT_TRUE(hand.Do("wait 1"));
        EXPECT_TRUE(hand.Do("tap Cards/Card#2"));
        EXPECT_TRUE(hand.Do("later 8h server"));
        EXPECT_FALSE(hand.Do("jump"));
        EXPECT_FALSE(hand.Do("picture /proc/none.png"));
        said.clear();
        EXPECT_TRUE(hand.Do("restart"));
        EXPECT_TRUE(hand.Do("wait Title/Tap"));
        EXPECT_TRUE(hand.Do("read"));
        EXPECT_FALSE(hasSaid("Guest")) << testing::PrintToString(said);
    }
    std::filesystem::remove_all(data);
}
