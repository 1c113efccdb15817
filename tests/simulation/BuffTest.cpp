#include "Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;

TEST(Buffs, ChangeStatsAndGiveThemBack) {
    struct Case {
        std::string_view Buff;
        std::function<float(const BattleStat&)> Stat;
        float Change;
    };
    for (const Case& c : std::vector<Case>{
             {"001", [](auto& s) { return s.PrimaryStat.Attack; }, 15},
             {"002", [](auto& s) { return s.PrimaryStat.Defense; }, 30},
             {"036", [](auto& s) { return s.PrimaryStat.Health; }, 150},
             {"013", [](auto& s) { return s.SecondaryStat.CriticalDamage; }, -15},
             {"007", [](auto& s) { return s.SecondaryStat.Block; }, 15},
             {"025", [](auto& s) { return s.SecondaryStat.Block; }, 0.159f},
             {"039", [](auto& s) { return s.AtkBuffPercent; }, -0.159f},
             {"027", [](auto& s) { return s.DefBuffPercent; }, 0.159f},
             {"031", [](auto& s) { return s.PrimaryStat.Defense; }, -90},
             {"029", [](auto& s) { return s.SecondaryStat.CriticalRate; }, 15},
             {"016", [](auto& s) { return s.SecondaryStat.SkillDamage; }, 0},
         }) {
        Field field;
        field.Add(0, {.Faction = ZVK::Hero::FactionType::Fire});
        BattleStat& stat = field.Stat(0);
        stat.BaseStat.Defense = 200;
        stat.ResetPrimaryStat();
        float before = c.Stat(stat);
        field.Put(0, c.Buff, 15.9f);
        EXPECT_NEAR(c.Stat(stat) - before, c.Change, 1e-5) << c.Buff;
        for (int i = 0; i < 3; ++i) field.At(&BattleEvent::OnRoundEnd);
        EXPECT_EQ(field.Buffs(0), "");
        EXPECT_NEAR(c.Stat(stat), before, 1e-5) << c.Buff;
    }
}

TEST(Buffs, TickAtTheirMoments) {
    Field field;
    field.Add(0, {});
    field.Put(0, "017", 1);
    field.Put(0, "018", 2);
    field.Put(0, "019", 3);
    field.Put(0, "023", 4);
    Incidents records;
    field.Event().OnSelfAction(records, 0);
    EXPECT_EQ(Field::Tell(records), "0>0 019: Damage 3\n");
    EXPECT_EQ(field.Draws(), 1);  // for a block that can't be
    EXPECT_EQ(field.At(&BattleEvent::OnTurnStart), "0>0 017: Damage 1\n");
    EXPECT_EQ(field.At(&BattleEvent::OnRoundEnd), "0>0 018: Damage 2\n");
    EXPECT_EQ(field.At(&BattleEvent::OnRoundStart), "0>0 023: Heal 4\n");
}

TEST(Buffs, StopAndSpeedTheirCarrier) {
    Field field;
    field.Add(0, {});
    BattleState& state = field.State();
    state.ResetSpeed();
    field.Put(0, "020");
    field.Put(0, "022");
    state.SpeedList[0].DeleteCurrentSpeed();
    field.Put(0, "026");
    field.At(&BattleEvent::OnTurnEnd);
    EXPECT_EQ(state.SpeedList[0].CurrentSpeed, 1);
    state.SpeedList[0].DeleteCurrentSpeed();
    field.At(&BattleEvent::OnTurnEnd);
    EXPECT_EQ(state.SpeedList[0].CurrentSpeed, 0);  // once a round

    EXPECT_FALSE(state.CanAct(0));
    for (int i = 0; i < 3; ++i) field.At(&BattleEvent::OnRoundEnd);
    EXPECT_TRUE(state.CanAct(0));
}
