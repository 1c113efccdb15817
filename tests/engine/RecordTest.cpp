#include "engine/Record.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Dictionary, KeepsTheOrderOfItsKeysWhenEntriesComeAndGo) {
    Dictionary<std::string, int> ages;
    for (int i = 0; i < 40; ++i) ages[std::to_string(i)] = i;
    EXPECT_TRUE(ages.Remove("3"));
    ages["3"] = 99;

    EXPECT_EQ(*ages.Find("39"), 39);
    EXPECT_EQ(ages.begin()[3].first, "4");
    EXPECT_EQ(ages.begin()[39].second, 99);
    EXPECT_FALSE(ages.Contains("40"));
}
