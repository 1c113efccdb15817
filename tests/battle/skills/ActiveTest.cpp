#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(ActiveDamage, SpiritAwayRewardsAKill) {
    for (bool kills : {true, false}) {
        Field field;
        field.Add(
            0,
            {.Skills = {{"SpiritAway",
                         {{.Potency = 100},
                          {.Targetting = Self, .BuffInfos = {{.UniqueId = "001", .BuffId = "001", .Chance = 0}}}}}}});
        field.Add(6, {.Health = 500});
        field.Add(7, {.Health = kills ? 100 : 400});
        EXPECT_EQ(field.Cast(0), kills ? "0>7 SpiritAway: Damage 100\n0>0 SpiritAway: AddEnergy 100 001: PutBuff 1\n"
                                       : "0>7 SpiritAway: Damage 100\n0>0\n");
        EXPECT_EQ(field.Draws(), 1);
    }
}

TEST(ActiveOnBuffs, LaterWavesStrikeOnlyWhoCarriesTheDebuff) {
    Field field;
    Field::Wave wave{.Potency = 10, .Targetting = AllEnemy, .BuffInfos = {{.UniqueId = "009", .BuffId = "009"}}};
    field.Add(0, {.Skills = {{"GenericEnemyHasVenom", {wave, wave}}}});
    for (int slot : {6, 7, 8}) field.Add(slot, {});
    field.Put(7, "018");
    EXPECT_EQ(field.Cast(0),
              "0>6,7,8 GenericEnemyHasVenom: Damage 10 10 10 009: PutBuff 1 1 1\n"
              "0>6,7,8 GenericEnemyHasVenom: Damage 0 10 0 Extra 0 1 0 009: PutBuff 0 1 0\n");
    EXPECT_EQ(field.Draws(), 3 * 2 + 2);
}
