#include "Stage.h"
#include "simulation/BuffIds.h"

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

std::shared_ptr<FrontBattleInfo> Duel() {
    auto info = std::make_shared<FrontBattleInfo>(1);
    for (int slot : {0, 7, 8}) {
        const char* id = slot == 0 ? "901" : slot == 7 ? "903" : "904";  // of earth, wind and water
        Hero::HeroFrontData hero{.HeroData = {.HeroId = id, .PrimaryStatus = {1000, 100, 0, 100, 0}}};
        static_cast<BattleInfo&>(*info).Add(HeroDetailStat::Build(hero, 40, 1, {}, {}).get(), slot);
    }
    return info;
}

// Shows turns that the test writes itself, on a hero in slot 0 and two opponents in 7 and 8, all with 1000 health.
struct PlaybackTest : testing::Test {
    struct Link {
        Id Source;
        BattleIncidentType Type;
        std::vector<int> Values;
    };
    using enum BattleIncidentType;
    static constexpr Id Strike = "999"_id;

    BattleScene Scene{Duel(), BattleType::Campaign};  // which waits for its party
    TestNumbers& Numbers = Scene.Get<TestNumbers>();
    TestStage& Stage = Scene.Get<TestStage>();
    BattleViewHeroState& Heroes = Scene.Get<BattleViewHeroState>();
    BattleChronicle Chronicle;
    BattleTurn Turn;
    int ActionsDone = 0;

    PlaybackTest() {
        Scene.Get<BattlePlayer>().Setup(*Scene.Get<TestBattleManager>().Info);
        Numbers.Looks = {BuffEffectType::Burn};
        Turn.Action = {.ActorIdx = 0, .ActionType = BattleActionType::Attack};
    }
    BattleIncident& Tell(Incidents& list, int owner, Slots receivers, const std::vector<Link>& links) {
        BattleIncident& incident = Chronicle.Memory.New<BattleIncident>(owner, receivers);
        BattleIncidentChain* last = &incident;
        for (const Link& link : links) {
            if (incident.Source) last = last->Chain = &Chronicle.Memory.New<BattleIncidentChain>();
            int* values = Chronicle.Memory.NewArray<int>(link.Values.size());
            std::copy(link.Values.begin(), link.Values.end(), values);
            last->Source = link.Source;
            last->Type = link.Type;
            last->Values = {values, link.Values.size()};
        }
        list.Add(incident);
        return incident;
    }
    std::string Play() {
        Numbers.Take();
        Scene.Get<RoutineRunner>().Start(
            &Stage, Scene.Get<BattlePlayer>().PlayTurn(&Turn, {&Stage, [this] { ++ActionsDone; }}));
        for (int i = 0; i < 30; ++i) Scene.Frame();
        return Numbers.Take();
    }
    int Health(int slot) { return Heroes.GetHeroState(slot)->CurrentTempHealthPoint; }
    int Energy(int slot) { return Heroes.GetHeroState(slot)->CurrentTempEnergyPoint; }
    TestAvatar& Avatar(int slot) { return *Stage.Avatars[static_cast<size_t>(slot)]; }
};

}  // namespace

TEST_F(PlaybackTest, FirstHitOfAnAttackCountsAndEndsOnce) {
    Tell(Turn.Action.Incidents, 0, {7, 8}, {{Strike, Crit, {0, 1}}, {Strike, Damage, {100, 40}}});
    Avatar(0).HoldsBack = true;
    EXPECT_EQ(Play(), "");
    auto command = Avatar(0).Command;
    command->ExecuteOnHit(1, false);
    command->ExecuteOnHit(1, false);
    EXPECT_EQ(Numbers.Take(), "7 Damage 100\n8 Damage 40 crit strong\n7 Damage 100\n8 Damage 40 crit strong\n");
    EXPECT_EQ(ActionsDone, 0);
    for (int i = 0; i < 2; ++i) command->ExecuteOnDone();
    command->ExecuteOnHit(1, false);
    EXPECT_EQ(ActionsDone, 1);
    EXPECT_EQ(Numbers.Take(), "");
    EXPECT_EQ(Health(7), 900);
    EXPECT_EQ(Health(8), 960);
    EXPECT_EQ(Energy(0), 100);
    EXPECT_EQ(Energy(7), 60);
}

TEST_F(PlaybackTest, EndWithoutAHitAppliesWhatIsMissing) {
    Tell(Turn.Action.Incidents, 0, {7}, {{Strike, Damage, {100}}});
    Avatar(0).HoldsBack = true;
    Play();
    Avatar(0).Command->ExecuteOnDone();
    EXPECT_EQ(Numbers.Take(), "7 Damage 100\n");
    EXPECT_EQ(Health(7), 900);
}

TEST_F(PlaybackTest, HitsOfASkillAddUpToItsDamage) {
    Turn.Action.ActionType = BattleActionType::Skill;
    for (auto [shares, shown] : {std::pair(std::vector{0.3f, 0.3f, 1.f}, "7 Damage 30\n7 Damage 30\n7 Damage 40\n"),
             {{0.33f, 0.33f, 1}, "7 Damage 33\n7 Damage 33\n7 Damage 34\n"}, {{1}, "7 Damage 100\n"}}) {
        int before = Health(7);
        Stage.SkillHits = shares;
        Turn.Action.Incidents = {};
        Tell(Turn.Action.Incidents, 0, {7}, {{Id("Any"), Damage, {100}}});
        EXPECT_EQ(Play(), shown);
        EXPECT_EQ(Health(7), before - 100);
    }
    Stage.SkillHits = {0.3f, 1};  // who falls by the first hit is told all
    Turn.Action.Incidents = {};
    Tell(Turn.Action.Incidents, 0, {7}, {{Id("Any"), Damage, {900}}});
    EXPECT_EQ(Play(), "7 Damage 900\n");
}

TEST_F(PlaybackTest, NumberTellsOfTheBuffThatLandsWithIt) {
    Tell(Turn.Action.Incidents, 0, {7},
        {{Strike, Damage, {100}}, {Buff::Burn, PutBuff, {1}}, {Buff::Stun, PutBuff, {1}}});
    EXPECT_EQ(Play(), "7 Damage 100 Burn Inflict\n");
    EXPECT_EQ(Avatar(7).Buffs, (std::vector{BuffEffectType::Burn, BuffEffectType::Stun}));
    Tell(Turn.PreTurns, 7, {7}, {{Buff::Burn, Damage, {20}}});
    Turn.Action.Incidents = {};
    EXPECT_EQ(Play(), "7 Damage 20 Burn Active\n");
    Turn.PreTurns = {};
    Tell(Turn.PreTurns, 7, {7}, {{Id("038"), PutBuff, {1}}});  // of no kind that figures show
    Stage.Signs.clear();
    Play();
    EXPECT_EQ(Stage.Signs, std::vector<std::string>{"038"});
}

TEST_F(PlaybackTest, ASynergyIsShownOnWhomItHelps) {
    const Id feat("HeroicFeat"), swift("GenericSwift");
    // The owner's critical hit sets off one that also weakens whom it struck. Its effect names what comes with it, but
    // for buffs of no kind.
    BattleIncident& hit = Tell(Turn.Action.Incidents, 0, {7}, {{Strike, Crit, {1}}, {Strike, Damage, {10}}});
    Tell(hit.Reactions, 0, {7, 0},
        {{feat, TriggerPassive, {}}, {Id("039"), PutBuff, {0, 1}}, {Id("001"), PutBuff, {1, 1}},
            {Id("002"), PutBuff, {1, 0}}});
    Play();
    EXPECT_EQ(Avatar(0).Synergies, "Empty gives AttackUp");
    EXPECT_EQ(Avatar(7).Synergies, "");
    EXPECT_EQ(Stage.Signs, (std::vector<std::string>{"001", "002", "039"}));

    // Speed comes to 8 and not to 7, behind something else.
    BattleIncident& gift = Tell(Turn.PreTurns, 7, {8, 7}, {{feat, TriggerPassive, {}}, {Id("003"), PutBuff, {1, 0}}});
    Turn.Action.Incidents = {};
    Tell(gift.Reactions, 8, {7, 8, 0}, {{swift, TriggerPassive, {}}, {Id("006"), PutBuff, {1, 1, 1}}});
    Tell(gift.Reactions, 8, {8}, {{swift, TriggerPassive, {}}, {Id("006"), PutBuff, {0}}});  // it fails
    Avatar(0).Synergies.clear();
    Play();
    EXPECT_EQ(Avatar(8).Synergies, "SpeedUp gives AstralUp");
    EXPECT_EQ(Avatar(7).Synergies + Avatar(0).Synergies, "");
}

TEST_F(PlaybackTest, SkillThatKillsTakesAllHealth) {
    Turn.Action.ActionType = BattleActionType::Skill;
    Tell(Turn.Action.Incidents, 0, {7, 8}, {{Id("Any"), Kill, {1, 0}}});
    Play();
    EXPECT_TRUE(Avatar(7).IsDeath);
    EXPECT_EQ(Health(8), 1000);
}

TEST_F(PlaybackTest, CounterThatKillsTheAttackerEndsTheAttack) {
    BattleIncident& hit = Tell(Turn.Action.Incidents, 0, {7}, {{Strike, Damage, {100}}});
    BattleIncident& counter = Tell(hit.Reactions, 7, {0}, {{Strike, Damage, {1000}}});
    Tell(counter.Reactions, 0, {7}, {{Buff::Burn, RemoveBuff, {1}}});
    Avatar(0).HoldsBack = true;
    Play();
    Avatar(0).Command->ExecuteOnHit(1, false);
    EXPECT_EQ(Avatar(0).Falls, 1);
    EXPECT_EQ(ActionsDone, 1);
    Avatar(0).Command->ExecuteOnDone();
    EXPECT_EQ(ActionsDone, 1);
}

TEST_F(PlaybackTest, ListsCountAtOnceAndWaitForTheirNumbers) {
    Tell(Turn.PreTurns, 7, {7}, {{Buff::Burn, Damage, {10}}});
    Tell(Turn.PreTurns, 7, {7}, {{Buff::Burn, Damage, {1000}}});
    Tell(Turn.PreTurns, 8, {8}, {{Buff::Venom, Damage, {50}}});
    Tell(Turn.PreTurns, 8, {8}, {{Buff::Venom, ReduceEnergy, {30}}});
    Tell(Turn.PreTurns, 8, {8}, {{Buff::Venom, AddEnergy, {0}}});  // nothing to see
    Tell(Turn.PreTurns, 8, {8}, {{Buff::Stun, PutBuff, {1}}});
    Turn.Action.ActionType = BattleActionType::None;
    Numbers.FramesLeft = 1000;
    EXPECT_EQ(Play(), "7 Damage 10 Burn Active\n7 Damage 1000 Burn Active\n8 Damage 50\n");  // who falls first
    EXPECT_TRUE(Avatar(7).IsDeath);
    EXPECT_EQ(Health(8), 950);
    EXPECT_EQ(Energy(8), 20);
    EXPECT_EQ(Avatar(8).Buffs, std::vector{BuffEffectType::Stun});
    EXPECT_EQ(ActionsDone, 0);
    Numbers.FramesLeft = 0;
    for (int i = 0; i < 5; ++i) Scene.Frame();
    EXPECT_EQ(Numbers.Take(), "8 ReduceEnergy 30\n");
    EXPECT_EQ(ActionsDone, 1);
}

TEST_F(PlaybackTest, HealthStaysWithinItsBoundsAndBuffsStackByTheirRule) {
    float ratio = -1;
    Heroes.OnAvatarPointsValueChanged.Add({&Stage, [&](int, int, int, float health, float) { ratio = health; }});
    Avatar(7).AvatarTakesDamage(300);
    Avatar(7).AvatarHealed(900);
    EXPECT_EQ(Health(7), 1000);
    EXPECT_EQ(Avatar(7).Flinches, 1);
    Avatar(7).AvatarTakesDamage(1200);
    EXPECT_EQ(Health(7), -200);
    EXPECT_EQ(ratio, 0);

    for (BuffEffectType buff : {BuffEffectType::Burn, BuffEffectType::Stun})
        for (int i = 0; i < 3; ++i) Heroes.PutBuff(8, buff, nullptr);
    EXPECT_EQ(Avatar(8).Buffs.size(), 4u);  // burns stack, a stun doesn't
    Heroes.RemoveBuff(8, BuffEffectType::Burn, 5);
    EXPECT_EQ(Heroes.GetHeroState(8)->ActiveBuffs.at(BuffEffectType::Burn), 0);
}
