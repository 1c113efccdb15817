#include "../hub/MenuWorld.h"
#include "battle/BattleFormationData.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/ModeRequests.h"
#include "modes/arena/ArenaController.h"
#include "modes/league/FightClubChallengeListUiHandler.h"
#include "modes/league/FightClubController.h"
#include "modes/league/FightClubMenuUiHandler.h"
#include "modes/league/FightClubSpecialRuleUiHandler.h"

namespace ZVK {

using namespace Shared;

// A player fresh from the Long Night, in the city. The club's fights are easy.
struct LeagueTest : MenuWorld {
    explicit LeagueTest(Adapt adapt = {})
        : MenuWorld([adapt](Server::Tables& tables) {
              tables.BeginAt("4", "8");
              for (const auto& hero : tables.NewPlayer.Heroes.Heroes) hero->Level = 40;
              if (adapt) adapt(tables);
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        Visit(MainTabScreen::City);
    }
    FightClubDataManager& Club() { return Get<FightClubDataManager>(); }
    void Pass(TimeSpan span) {
        ServerTime = ServerTime + span;
        static_cast<ManualClock&>(Get<Clock>()).Advance(span);
    }

    void Choose(int heroes) {
        ASSERT_TRUE(Hand.WaitFor("SelectionFooter/ToBattle", 20));
        Hand.Wait(2.5);
        for (int i = 0; i < heroes; ++i) Hand.TapAt({84.f + 138 * static_cast<float>(i % 5), i < 5 ? 940.f : 1090.f});
        Hand.Wait(0.5);
    }
    // The first visit: a guard is asked for, and the club opens.
    void Join() {
        ASSERT_TRUE(Hand.Tap("Entries/Arena"));
        ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
        ASSERT_NO_FATAL_FAILURE(Choose(6));
        ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return Club().IsPlayerDataLoaded(); }));
        ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    }
    void Challenge() {
        ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
        ASSERT_TRUE(Hand.Tap("Challenges/Panel/Scroll/Content/Player"));
        ASSERT_TRUE(Hand.Tap("Opponent/Panel/Challenge"));
        ASSERT_NO_FATAL_FAILURE(Choose(0));  // the guard stands there already
    }
    void Fight() {
        ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
        ASSERT_TRUE(Hand.WaitFor("Versus/Ground", 20));
        Hand.Wait(1);  // both sides come in first
        ASSERT_TRUE(Hand.Tap("Versus/Ground"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return Hand.Find("Victory/Continue") || Hand.Find("Defeat/Back"); }, 400));
    }
};

TEST_F(LeagueTest, ADuelIsCountedInTheClub) {
    ASSERT_NO_FATAL_FAILURE(Join());
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>5</color>/5");
    EXPECT_EQ(Shown("Stats/Scroll/Content/Tier/Name"), "Spark");
    ASSERT_NO_FATAL_FAILURE(Challenge());

    // A refused party stays in hand, and can be sent again.
    TakeTold();
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }, 30));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    Hand.Wait(1);
    EXPECT_EQ(Data().GetItemCount("ART"), 5);

    ASSERT_NO_FATAL_FAILURE(Fight());
    Hand.Wait(3);  // the reward comes in first
    ASSERT_TRUE(Hand.Tap("Victory/Continue"));
    ASSERT_TRUE(Hand.WaitFor("LadderPoints/Panel/Ok", 20));
    Hand.Wait(2);
    int points = Club().PlayerFightClub->LadderPoint;
    EXPECT_GT(points, 0);
    EXPECT_EQ(Shown("LadderPoints/Panel/Up"), "+" + std::to_string(points));
    ASSERT_TRUE(Hand.Tap("LadderPoints/Panel/Ok"));
    Hand.Wait(1);
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>4</color>/5");
    EXPECT_EQ(Shown("Tier/Wins/Value"), "1");
    ASSERT_TRUE(Hand.Tap("Tabs/Fights"));
    EXPECT_TRUE(Hand.WaitFor("Fights/Scroll/Content/Player/Won"));

    // The first key leads back to the first page, the second to the city.
    Hand.PressBack();
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Entries/Arena"));
    EXPECT_FALSE(Hand.Find("FightClub/Holder"));
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    EXPECT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge"));
}

// In an arena where equipment stays at the door.
struct BareLeagueTest : LeagueTest {
    BareLeagueTest()
        : LeagueTest([](Server::Tables& tables) {
              std::erase_if(tables.Arenas, [](const auto& arena) { return arena->ArenaId != "bare-floor"; });
              for (const auto& hero : tables.NewPlayer.Heroes.Heroes)
                  hero->Equipments[Hero::EquipSlotType::Weapon] = "WPN06";
          }) {}
};

TEST_F(BareLeagueTest, BothSidesShowThePowerTheyFightWith) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_NO_FATAL_FAILURE(Challenge());
    int bare = 0;
    for (const std::string& id : Get<Battle::BattleFormationData>().TempPlayerParty)
        if (auto hero = Get<PlayerHeroes>().HeroRosterDictionary.ValueOr(id, nullptr))
            bare += Get<Hero::FrontDetailBuilder>().Build(hero->HeroId, hero->Level)->GetRating();
    EXPECT_GT(bare, 0);
    EXPECT_EQ(Get<Battle::BattleFormationData>().GetTotalPlayerPartyRating(), bare);
}

TEST_F(LeagueTest, AnotherSeasonBeginsAnew) {
    ASSERT_NO_FATAL_FAILURE(Join());
    std::string season = Club().Current()->SeasonId;
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    ASSERT_TRUE(Hand.WaitFor("Entries/Arena"));
    Pass(TimeSpan::FromDays(15));
    TakeTold();
    // The notice of the new day may lie over the entry already.
    Get<FightClubController>().Open({});
    EXPECT_TRUE(Hand.WaitUntil([this] {
        return std::ranges::count(Told, "popup.fightclub_set_defense") > 0;  // the new arena has a rule
    }));
    EXPECT_NE(Club().Current()->SeasonId, season);

    RaritiesArenaRestriction stars;
    stars.AllowedRarities = {2, 3, 5, 6};
    EXPECT_EQ(FightClubSpecialRuleUiHandler::GetRuleText(&stars), "only *2,<sprite=star>3,<sprite=star>5,*6 heroes");
}

// Neither a new day nor the end of the season takes a duel away that has been paid for.
TEST_F(LeagueTest, ADuelAtMidnightIsFoughtToItsEnd) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_NO_FATAL_FAILURE(Challenge());
    Pass(TimeSpan::FromDays(15));
    TakeTold();
    ASSERT_NO_FATAL_FAILURE(Fight());
    Hand.Wait(3);
    EXPECT_EQ(TakeTold(), Lines());
    EXPECT_GT(Club().PlayerFightClub->LadderPoint, 0);
    ASSERT_TRUE(Hand.Tap("Victory/Continue"));
    // First he reads that the new season wants a guard.
    EXPECT_TRUE(Hand.WaitUntil([this] { return std::ranges::count(Told, "popup.new_day") > 0; }, 90));
    // Points of another season aren't counted up.
    EXPECT_FALSE(Get<FightClubController>().PointIncrease);
}

TEST_F(LeagueTest, AVictoryGivenUpIsALostDuel) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_NO_FATAL_FAILURE(Challenge());
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitFor("Versus/Ground", 20));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Versus/Ground"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/No", 400));
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Fine);
    Hand.Wait(3);
    EXPECT_NE(Shown("Paper/Note").find("counts as lost"), std::string::npos);
    EXPECT_FALSE(Hand.Find("Cells/Slot"));
    ASSERT_TRUE(Hand.Tap("Victory/Continue"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    EXPECT_EQ(Shown("Tier/Points/Value"), "0");
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>4</color>/5");
}

TEST_F(LeagueTest, WhatComesLateOpensNothingElsewhere) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_TRUE(Hand.Tap("Holder/Store"));
    EXPECT_TRUE(Hand.Tap("Shop/Back"));  // it lies over the club
    Hand.Wait(0.5);
    Game.SetMood(Server::Mood::Slow);
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    Close<FightClubMenuUiHandler>();
    ASSERT_TRUE(Hand.WaitUntil([this] { return GetItem<PlayerMatchingOpponents>(Club().PlayerFightClub) != nullptr; }));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Popup/Challenges"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    // Who closes the list while he challenges somebody doesn't fight.
    ASSERT_TRUE(Hand.Tap("Challenges/Panel/Scroll/Content/Player"));
    ASSERT_TRUE(Hand.WaitFor("Opponent/Panel/Challenge"));
    Game.SetMood(Server::Mood::Slow);
    ASSERT_TRUE(Hand.Tap("Opponent/Panel/Challenge"));
    Get<Scenes>().Active()->GetAll<FightClubChallengeListUiHandler>().at(0)->Cancel();
    Game.SetMood(Server::Mood::Fine);
    auto& challenge = Get<FightClubRequestManager>().Challenge;
    ASSERT_TRUE(Hand.WaitUntil([&] { return !challenge.IsRequesting(); }));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    ASSERT_TRUE(Hand.WaitFor("Challenges/Panel/Scroll/Content/Player"));

    Pass(TimeSpan::FromDays(15));
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Challenges/Panel/Head/Refill"));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return std::ranges::count(Told, "popup.fightclub_season_over") > 0; }));
}

// Whatever the server does, the menu stays whole and the next tap works.
TEST_F(LeagueTest, NothingHangsOnABadServer) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    ASSERT_TRUE(Hand.WaitFor("Entries/Arena"));
    Club().PlayerFightClub = nullptr;
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }, 30));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitFor("Tabs/City"));
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge"));

    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }, 30));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    EXPECT_TRUE(Hand.WaitFor("Challenges/Panel/Scroll/Content/Player"));
}

// Nothing leads to the older arena, but it works where it is bound.
TEST_F(LeagueTest, TheOlderArenaTakesAGuardAndAFight) {
    Client->Services().Bind<ArenaDataManager>();
    Client->Services().Bind<ArenaController>();
    auto& arena = Get<ArenaDataManager>();
    auto& controller = Get<ArenaController>();
    TakeTold();
    controller.OpenArena({});
    EXPECT_EQ(TakeTold(), Lines{"arena_defense_team_empty"});

    bool isSet = false;
    controller.SetDefenseTeam(
        {"", Get<PlayerHeroes>().HeroRosters().front()->RosterId}, {&arena, [&] { isSet = true; }}, {}, {});
    ASSERT_TRUE(Hand.WaitUntil([&] { return isSet; }));
    EXPECT_EQ(arena.ArenaTokenCount(), 5);
    EXPECT_EQ(arena.PlayerRank, static_cast<int>(arena.LeaderboardList.size()));

    arena.SearchOpponents({}, {});
    ASSERT_TRUE(Hand.WaitUntil([&] { return !arena.LastOpponentsFound.empty(); }));
    auto first = arena.LastOpponentsFound.front();
    arena.OnBattleOpened(first);
    bool isOver = false;
    controller.OnBattleWon(
        {.IsWin = true}, {&arena, [&](const std::vector<std::shared_ptr<RewardItem>>&) { isOver = true; }});
    EXPECT_FALSE(isOver);
    ASSERT_TRUE(Hand.WaitUntil([&] { return isOver; }));
    EXPECT_EQ(arena.ArenaTokenCount(), 4);

    bool isListed = false;
    arena.GetArenaData(
        {&arena, [&] {
             arena.GetBattleRecords(
                 {&arena, [&](const ArenaDataManager::Records& records, const ArenaDataManager::Members& by) {
                      isListed = records.size() == 1 && records[0].IsWin && by.Contains(first->LeaderboardMemberId);
                  }});
         }});
    EXPECT_TRUE(Hand.WaitUntil([&] { return isListed; }));
}

}  // namespace ZVK
