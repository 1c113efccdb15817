#include "battle/BattleCode.h"
#include "tools/battle/Muster.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;

// `battle --code` fights what the client has logged: the same heroes, with what they wore and how strong they were
// made.
TEST(Muster, BringsBackWhomACodeTellsOf) {
    const std::string hero = "FisAAA", other = "LHkAAA", nobody = "AAAAAA", bare = "ECcIE4MHUQJw", plain = "lHUlHU";
    std::string code = "38AQAAAA" + hero + "EicIE4MHUQ5w";
    for (int i = 0; i < 5; ++i) code += nobody + bare;
    code += other + "xnUlHU";
    for (int i = 0; i < 5; ++i) code += nobody + plain;

    BattleCatalogue catalogue(SOURCE_DIR "/assets/presets");
    Muster muster(catalogue, SOURCE_DIR "/assets/server");
    muster.AddCode(code);
    EXPECT_EQ(BattleCodeGenerator::EncodeFull(muster.MakeInfo()), code);
    int health = muster.MakeInfo().GetMaxHealthList()[0];
    muster.Wear("0:MDR01:10:HP,CRT%");
    EXPECT_EQ(muster.MakeInfo().GetMaxHealthList()[0], health + 900);
    for (const char* wrong : {"1:MDR01:10", "0:MDR01:10:SPD", "0:none:1", "0"})
        EXPECT_THROW(muster.Wear(wrong), std::invalid_argument) << wrong;
    EXPECT_THROW(muster.AddCode("38AQ"), std::invalid_argument);
}
