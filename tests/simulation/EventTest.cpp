#include "Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(BattleEvent, AttacksGiveEnergyAndDrawForEachTarget) {
    Field field;
    field.Add(0, {});
    field.Add(6, {});
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100\n");
    EXPECT_EQ(field.Health(6), 900);
    EXPECT_EQ(field.Energy(0), 100);
    EXPECT_EQ(field.Energy(6), 60);
    EXPECT_EQ(field.Draws(), 3);  // the target, a critical hit, a block

    field.Stat(0).SecondaryStat.CriticalRate = 90;
    field.Stat(6).SecondaryStat.Block = 100;
    EXPECT_EQ(field.Attack(0), "0>6 999: Crit 1 Block 1 Damage 75\n");
    field.Health(6) = 0;
    EXPECT_EQ(field.Attack(0), "");
}

TEST(BattleEvent, AttacksObeyTaunts) {
    Field field;
    field.Add(0, {});
    field.Add(6, {});
    field.Add(10, {});
    field.Put(10, "024");
    field.Put(10, "024");
    EXPECT_EQ(field.Attack(0), "0>10 999: Damage 100\n");
    field.State().RemoveFromPriority(10);  // one of two ends both
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100\n");
}

TEST(BattleEvent, TheDeadLoseTheirBuffsAndDoomKillsAgain) {
    Field field;
    field.Add(0, {.Attack = 5000});
    field.Add(6, {});
    field.Put(6, "001");
    field.Put(6, "028");
    EXPECT_EQ(field.Attack(0),
        "0>6 999: Damage 5000\n"
        "  6>6 001: RemoveBuff 1\n"
        "  6>6 028: RemoveBuff 1\n"
        "    6>6 028: Kill 1\n");
    EXPECT_EQ(field.Health(6), 0);
}

TEST(BattleEvent, RecordsWhatWasAskedFor) {
    Field field;
    field.Add(0, {});
    field.Add(1, {});
    field.Health(0) = 800;
    field.Energy(0) = 90;
    field.Energy(1) = 10;
    BattleEvent& event = field.Event();
    BattleIncident& incident = event.NewIncident(0, {0, 1});
    Numbers heal;
    heal.Add(500);
    heal.Add(5);
    event.HealDamage(incident, Id("a"), heal);
    event.AddEnergy(incident, Id("a"), 30);
    event.ReduceEnergy(incident, Id("b"), 50);
    Incidents records;
    records.Add(incident);
    EXPECT_EQ(Field::Tell(records), "0>0,1 a: Heal 500 5 AddEnergy 30 30 b: ReduceEnergy 50 50\n");
    EXPECT_EQ(field.Health(0), 1000);
    EXPECT_EQ(field.Energy(0), 50);
    EXPECT_EQ(field.Energy(1), 0);
}

TEST(BattleEvent, PutsBuffsByTheirRuleForStacking) {
    Id unknown("no such buff");
    Field field;
    field.Add(0, {});
    BattleEvent& event = field.Event();
    auto put = [&](Id uniqueId, std::string_view buff) {
        BattleIncident& incident = event.NewIncident(0, {0, 0});
        Flags values{true, true};
        event.PutBuff(incident, {.UniqueId = uniqueId, .BuffId = Id(buff)}, values);
        return std::pair(incident.ValueOf(0), incident.ValueOf(1));
    };
    EXPECT_EQ(put(Id("put 002"), "002"), std::pair(1, 1));  // stacks
    EXPECT_EQ(put(Id("put 004"), "004"), std::pair(1, 0));  // only one
    EXPECT_EQ(
        put(Id("put 001"), "001"), std::pair(1, 1));    // would be refreshed, but goes by another name than the buff
    EXPECT_EQ(put(Id("003"), "003"), std::pair(1, 0));  // is refreshed
    EXPECT_EQ(put(unknown, "003"), std::pair(0, 0));
    EXPECT_EQ(field.Buffs(0), "002 002 004 001 001 003");
}

TEST(BattleEvent, ClearsBuffsAndCountsThem) {
    Field field;
    field.Add(0, {});
    field.Add(1, {});
    for (auto [slot, buff] : std::vector<std::pair<int, std::string_view>>{
             {0, "009"}, {0, "002"}, {0, "010"}, {0, "009"}, {0, "021"}, {1, "009"}})
        field.Put(slot, buff);
    BattleIncident& incident = field.Event().NewIncident(0, {0, 1});
    field.Event().ClearBuff(incident, {BuffType::Debuff});
    Incidents records;
    records.Add(incident);
    EXPECT_EQ(Field::Tell(records), "0>0,1 009: RemoveBuff 2 1 010: RemoveBuff 1 0\n");
    EXPECT_EQ(field.Buffs(0), "002 021");  // a strong debuff is no debuff
}
