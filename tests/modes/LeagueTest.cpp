#include "../hub/MenuWorld.h"
#include "battle/BattleFormationData.h"
#include "battle/BattleRestrictionData.h"
#include "battle/view/BattleAvatar.h"
#include "battle/view/SelectBoxHandler.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/ModeRequests.h"
#include "data/requests/UnsentResult.h"
#include "foundation/NotificationSignals.h"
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
              // Another level costs little.
              for (const auto& hero : tables.NewPlayer.Heroes.Heroes) hero->Level = 29;
              for (auto& bot : tables.ClubBots) bot.Level = 5;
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
        for (int i = 0; i < heroes; ++i) TapBox(i);
        Hand.Wait(0.5);
    }
    void TapBox(int i) { Hand.TapAt({84.f + 138 * static_cast<float>(i % 5), i < 5 ? 940.f : 1090.f}); }
    // The first visit: a guard is asked for, and the club opens.
    void Join(int heroes = 6) {
        ASSERT_TRUE(Hand.Tap("Entries/Arena"));
        ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
        ASSERT_NO_FATAL_FAILURE(Choose(heroes));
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
        EXPECT_TRUE(Hand.WaitFor("Header/Speed") && !Hand.Find("Header/Pause"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return Hand.Find("Victory/Continue") || Hand.Find("Defeat/Back"); }, 400));
    }
};

TEST_F(LeagueTest, WhoFindsNoPlaceInAPartyStillTellsOfHimself) {
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    ASSERT_NO_FATAL_FAILURE(Choose(6));
    TakeTold();
    TapBox(6);
    EXPECT_EQ(TakeTold(), (Lines{"popup.party_full"}));
    Hand.Drag({222, 1090}, {222, 1090}, 1);
    ASSERT_TRUE(Hand.Tap("HeroPopup/Panel/Close"));
    EXPECT_EQ(TakeTold(), Lines());

    Hand.Wait(0.5);
    TapBox(6);
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Find("TimedNotice/Panel"));
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("TimedNotice/Panel")) << "it would hang over whatever comes then";
}

TEST_F(LeagueTest, ADuelIsCountedInTheClub) {
    ASSERT_NO_FATAL_FAILURE(Join());
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>5</color>/5");
    EXPECT_EQ(Shown("Stats/Scroll/Content/Tier/Name"), "Spark");
    ASSERT_NO_FATAL_FAILURE(Challenge());

    // A refused party stays in hand, and can be sent again, or not.
    auto countFigures = [this] { return Get<Scenes>().Active()->GetAll<Battle::BattleAvatar>().size(); };
    size_t figures = countFigures();
    for (int tries : {1, 2}) {
        TakeTold();
        WaitForServer();
        Game.SetMood(Server::Mood::Refusing, 1);
        ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }, 30)) << tries;
        ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
        Hand.Wait(1);
        EXPECT_EQ(Data().GetItemCount("ART"), 5);
        EXPECT_EQ(countFigures(), figures);
    }
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    ASSERT_NO_FATAL_FAILURE(Challenge());

    // Nor is a duel lost when the server says yes without the player's record.
    auto isCut = std::make_shared<bool>(true);
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ResponseReceivedSignal>(&signals, [isCut](const ResponseReceivedSignal& received) {
        if (auto reply = received.Is<GetPlayerFightClubResponse>(); reply && *isCut) reply->PlayerFightClub = nullptr;
    });
    ASSERT_NO_FATAL_FAILURE(Fight());
    *isCut = false;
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

    // The guard is as strong as its heroes are by now.
    int power = GetCombatPoint(Club().PlayerFightClub);
    bool hasGrown = false;
    Get<PlayerHeroes>().LevelUpHero(GetFormationRosterIds(Club().PlayerFightClub).front(),
        {&Data(), [&](std::shared_ptr<HeroLevelUpResponse> reply) { hasGrown = reply->IsSuccess; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return hasGrown; }));
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    EXPECT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge"));
    EXPECT_GT(std::stoi(Shown("Holder/Card/Power/Value")), power);

    Pass(TimeSpan::FromDays(1));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Holder/Tokens/Value") == "<color=#ffb140>5</color>/5"; }));

    // Its points aren't counted up again, nor after the next start.
    EXPECT_FALSE(Hand.Find("LadderPoints/Panel"));
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    Club().PlayerFightClub = nullptr;
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge"));
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("LadderPoints/Panel"));
}

// What he is asked for more tokens is what he pays, though they get dearer.
TEST_F(LeagueTest, OtherOpponentsAndMoreTokensComeWhenAskedFor) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_TRUE(Hand.Tap("Card/Help"));
    ASSERT_TRUE(Hand.Tap("FeatureInformation/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("Holder/Challenge"));
    ASSERT_TRUE(Hand.Tap("Challenges/Panel/Scroll/Content/Player"));
    ASSERT_TRUE(Hand.Tap("Opponent/Panel/Close"));
    const std::string first = Shown("Challenges/Panel/Scroll/Content/Player/Name");
    Pass(TimeSpan::FromMinutes(2));
    ASSERT_TRUE(Hand.Tap("Challenges/Panel/Refresh"));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Shown("Challenges/Panel/Scroll/Content/Player/Name") != first; }));
    ASSERT_TRUE(Hand.Tap("Challenges/Panel/Close"));

    auto gems = [this] { return Data().GetCurrency(CurrencyType::Premium); };
    for (int i = 0; i < 2; ++i) {
        const int before = gems();
        ASSERT_TRUE(Hand.Tap("Holder/Refill"));
        ASSERT_TRUE(Hand.WaitFor("SpendingNotice/Panel/Content"));
        const std::string question = Shown("SpendingNotice/Panel/Content");
        ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
        EXPECT_EQ(question, "Get 5 tokens for " + std::to_string(before - gems()) + " diamonds?");
    }
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>15</color>/5");
    Data().Player().Currency.Currencies[CurrencyType::Premium] = 0;
    ASSERT_TRUE(Hand.Tap("Holder/Refill"));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitFor("Shop/Back"));
}

TEST_F(LeagueTest, WhoJoinedOnAnotherDeviceHasHisTokens) {
    JoinFightClubMessage body;
    static_cast<UpdateFormationMessage&>(body) = {
        Data().PlayerId(), "season-1", 0, {Get<PlayerHeroes>().HeroRosters().front()->RosterId}};
    Get<FightClubRequestManager>().Join(body, {});
    WaitForServer();
    EXPECT_EQ(Data().GetItemCount("ART"), 0);
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Holder/Tokens/Value") == "<color=#ffb140>5</color>/5"; }));
}

// In an arena where equipment stays at the door.
struct BareLeagueTest : LeagueTest {
    BareLeagueTest()
        : LeagueTest([](Server::Tables& tables) {
              std::erase_if(tables.Arenas, [](const auto& arena) { return arena->ArenaId != "bare-floor"; });
              auto arm = [](const std::shared_ptr<HeroPossession>& hero) {
                  if (auto owned = std::dynamic_pointer_cast<HeroRosterData>(hero))
                      owned->Equipments[Hero::EquipSlotType::Weapon] = "WPN06";
              };
              for (const auto& hero : tables.NewPlayer.Heroes.Heroes) arm(hero);
              for (const auto& one : tables.Inhabitants) std::ranges::for_each(one->Guard.Heroes, arm);
              tables.ClubBots.clear();
          }) {}
};

// In the club, over the guard's formation, in the list of opponents and before a duel.
TEST_F(BareLeagueTest, BothSidesShowThePowerTheyFightWith) {
    ASSERT_NO_FATAL_FAILURE(Join());
    EXPECT_EQ(Shown("Stats/Scroll/Content/Rule/Text"), "Rule: equipment and mudras don't count");
    auto& formation = Get<Battle::BattleFormationData>();
    ASSERT_TRUE(Hand.Tap("Holder/Guard"));
    ASSERT_NO_FATAL_FAILURE(Choose(0));
    int bare = 0;
    for (const std::string& id : formation.TempPlayerParty)
        if (auto hero = Get<PlayerHeroes>().HeroRosterDictionary.ValueOr(id, nullptr))
            bare += Get<Hero::FrontDetailBuilder>().Build(hero->HeroId, hero->Level)->GetRating();
    EXPECT_GT(bare, 0);
    EXPECT_EQ(formation.GetTotalPlayerPartyRating(), bare);
    EXPECT_EQ(GetCombatPoint(Club().PlayerFightClub), bare);
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));

    ASSERT_NO_FATAL_FAILURE(Challenge());
    EXPECT_EQ(formation.GetTotalPlayerPartyRating(), bare);
    const int theirs = Get<FightClubController>().CurrentOpponent->CombatPoint;
    EXPECT_EQ(formation.GetTotalEnemyPartyRating(), theirs);
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitFor("Versus/Ground", 20));
    Hand.Wait(1);
    EXPECT_EQ(Shown("Ours/Player/Facts/Power"), std::to_string(bare));
    EXPECT_EQ(Shown("Theirs/Player/Facts/Power"), std::to_string(theirs));
    EXPECT_TRUE(Hand.Find("Ours/Heroes/6") && Hand.Find("Theirs/Heroes/1"));
    ASSERT_TRUE(Hand.Tap("Versus/Ground"));
    ASSERT_TRUE(Hand.WaitFor("Header/Speed"));
    int fighting = 0;
    for (int slot = 0; slot < 6; ++slot)
        fighting += Battle::GetRating(Get<FightClubController>().CurrentBattle->GetParticipant(slot)->BattleStat);
    EXPECT_EQ(fighting, bare);
}

// Where all opponents wear mudras. The server wouldn't confirm a victory over weaker ones.
struct MudraLeagueTest : LeagueTest {
    MudraLeagueTest()
        : LeagueTest([](Server::Tables& tables) {
              std::erase_if(tables.Inhabitants, [](const auto& one) { return one->Guard.Mudras.empty(); });
              tables.ClubBots.clear();
          }) {}
};

TEST_F(MudraLeagueTest, OpponentsFightWithTheirs) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_NO_FATAL_FAILURE(Challenge());
    EXPECT_EQ(Get<Battle::BattleFormationData>().GetTotalEnemyPartyRating(),
        Get<FightClubController>().CurrentOpponent->CombatPoint);
}

TEST_F(BareLeagueTest, ANewTeamBeginsWithTheOldOne) {
    std::vector<std::string> old(6);
    old[2] = Get<PlayerHeroes>().HeroRosters().front()->RosterId;
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Arena, old);
    for (bool isAnswered : {false, true}) {
        ASSERT_TRUE(Hand.Tap("Entries/Arena"));
        ASSERT_TRUE(Hand.WaitFor("Panel/Buttons/No"));
        Hand.Wait(0.5);
        if (isAnswered)
            ASSERT_TRUE(Hand.Tap("Panel/Buttons/No"));
        else
            Hand.PressBack();
        Hand.Wait(1);
    }
    ASSERT_NO_FATAL_FAILURE(Choose(0));
    EXPECT_EQ(std::ranges::count(Get<Battle::BattleFormationData>().TempPlayerParty, old[2]), 1);

    // Or the old one goes into the season.
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    EXPECT_EQ(GetFormationRosterIds(Club().PlayerFightClub), old);
}

// The second tier is near, and the last of his heroes, who are as many as the list shows, wins no duel.
struct ClimbingLeagueTest : LeagueTest {
    ClimbingLeagueTest()
        : LeagueTest([](Server::Tables& tables) {
              std::erase_if(tables.Arenas, [](const auto& arena) { return arena->ArenaId != "bare-floor"; });
              tables.Tiers[1]->Point = 10;
              tables.NewPlayer.Heroes.Heroes.resize(10);
              tables.NewPlayer.Heroes.Heroes.back()->Level = 1;
          }) {}
};

TEST_F(ClimbingLeagueTest, TellsWhatIsReachedAndWhatIsLost) {
    ASSERT_NO_FATAL_FAILURE(Join());
    std::string power = Shown("Holder/Card/Power/Value");
    ASSERT_NO_FATAL_FAILURE(Challenge());
    ASSERT_NO_FATAL_FAILURE(Fight());
    Hand.Wait(3);
    ASSERT_TRUE(Hand.Tap("Victory/Continue"));
    ASSERT_TRUE(Hand.WaitFor("LadderPoints/Panel/Ok", 20));
    EXPECT_EQ(Shown("Panel/Tier/Text"), "You are now: Candle");
    int points = Club().PlayerFightClub->LadderPoint;
    ASSERT_TRUE(Hand.Tap("LadderPoints/Panel/Ok"));
    Hand.Wait(1);

    ASSERT_NO_FATAL_FAILURE(Challenge());
    auto& party = Get<Battle::BattleFormationData>().TempPlayerParty;
    const std::string weakest = Data().Player().Heroes.Heroes.back()->RosterId;
    ASSERT_NO_FATAL_FAILURE(Choose(6));  // who go, and he comes
    const auto& heroes = Get<PlayerHeroes>().HeroRosters();
    TapBox(static_cast<int>(std::ranges::find(heroes, weakest, &HeroRosterData::RosterId) - heroes.begin()));
    Hand.Wait(0.5);
    ASSERT_EQ(std::ranges::count(party, weakest), 1);
    ASSERT_EQ(std::ranges::count(party, ""), 5);
    ASSERT_NO_FATAL_FAILURE(Fight());
    Hand.Wait(3);
    ASSERT_TRUE(Hand.Tap("Defeat/Back"));
    ASSERT_TRUE(Hand.WaitFor("LadderPoints/Panel/Ok", 20));
    int lost = points - Club().PlayerFightClub->LadderPoint;
    EXPECT_GT(lost, 0);
    EXPECT_EQ(Shown("LadderPoints/Panel/Down"), "−" + std::to_string(lost));
    EXPECT_FALSE(Hand.Find("Panel/Tier/Text"));
    ASSERT_TRUE(Hand.Tap("LadderPoints/Panel/Ok"));
    Hand.Wait(1);
    EXPECT_EQ(Shown("Holder/Card/Power/Value"), power);  // the guard's, still
    // Nor will he be asked next season whether that party shall be his guard.
    EXPECT_EQ(
        Get<PlayerMemory>().GetPartyMember(Battle::BattleType::Arena), GetFormationRosterIds(Club().PlayerFightClub));
    ASSERT_TRUE(Hand.Tap("Tabs/Fights"));
    ASSERT_TRUE(Hand.WaitFor("Fights/Scroll/Content/Player/Lost"));
    EXPECT_EQ(Shown("Fights/Scroll/Content/Player/Gain/Value"), "−" + std::to_string(lost));

    auto last = party;
    ASSERT_NO_FATAL_FAILURE(Challenge());
    EXPECT_EQ(party, last);
}

TEST_F(LeagueTest, AnotherSeasonBeginsAnew) {
    ASSERT_NO_FATAL_FAILURE(Join());
    std::string season = Club().Current()->SeasonId;
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    ASSERT_TRUE(Hand.WaitFor("Entries/Arena"));
    Pass(TimeSpan::FromDays(14));
    ASSERT_TRUE(Hand.WaitFor("Arena/Badge"));
    Get<Landing>().QuickMenu = QuickMenu::FIGHTCLUB;  // from a duel that was longer than the season
    Visit(MainTabScreen::City);
    ASSERT_TRUE(Hand.WaitUntil([this] { return std::ranges::count(Told, "popup.fightclub_season_upcoming") > 0; }));
    EXPECT_TRUE(Hand.Find("City/Entries"));
    EXPECT_FALSE(Hand.Find("Arena/Badge"));

    Pass(TimeSpan::FromDays(1));
    TakeTold();
    // The notice of the new day may lie over the entry already.
    Get<FightClubController>().Open({});
    EXPECT_TRUE(Hand.WaitUntil([this] {
        return std::ranges::count(Told, "popup.fightclub_set_defense") > 0;  // the new arena has a rule
    }));
    EXPECT_FALSE(Club().HighlightHeroes);  // others bring more points now
    EXPECT_NE(Club().Current()->SeasonId, season);
    EXPECT_TRUE(Club().PlayerTier);  // analytics hears with which tier he returns
    while (Hand.Tap("Panel/Buttons/Yes", 1)) {}
    ASSERT_NO_FATAL_FAILURE(Choose(0));
    EXPECT_EQ(Get<Battle::BattleFormationData>().PartyCount(), 5);  // no hero twice, says the rule
    EXPECT_NE(Shown("SelectionHeader/Rule/Text").find("twice"), std::string::npos);
    Get<Scenes>().Active()->GetAll<Battle::SelectBoxList>().front()->ForEachBox([this](auto& box) {
        EXPECT_EQ(box.Object().template Get<Battle::SelectBoxButtonHandler>()->IsInteractable(),
            !Get<Battle::BattleRestrictionData>().IsBanned(box.RosterId()));
    });

    RaritiesArenaRestriction stars;
    stars.AllowedRarities = {2, 3, 5, 6};
    EXPECT_EQ(FightClubSpecialRuleUiHandler::GetRuleText(&stars),
        "only *2, <sprite=star>3, <sprite=star>5, <sprite=star>6 heroes");
}

TEST_F(LeagueTest, RemindersComeInThePlayersMorningAndEvening) {
    auto& clock = static_cast<ManualClock&>(Get<Clock>());
    clock.Offset = TimeSpan::FromHours(7);
    Dictionary<std::string, DateTime> told;  // when, where the player is
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ScheduleNotificationsSignal>(&signals, [&](const ScheduleNotificationsSignal& signal) {
        told[signal.Name] = clock.LocalNow() + TimeSpan::FromSeconds(signal.DelayTime + 30);
    });
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    ASSERT_TRUE(Hand.Tap("Entries/Labyrinth"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return told.Contains("labyrinth_end_reminder"); }, 20));
    for (auto [name, hour] :
        {std::pair("fight_club_new_season_reminder", 19), std::pair("fight_club_end_season_reminder", 19),
            std::pair("fight_club_season_end_reward", 9), std::pair("labyrinth_reset", 9),
            std::pair("labyrinth_new_reminder", 17), std::pair("labyrinth_end_reminder", 18)})
        EXPECT_EQ(told[name].TimeOfDay().Hours(), hour) << name;
}

TEST_F(LeagueTest, WhoHasPartedWithHisWholeGuardIsAskedForAnother) {
    ASSERT_NO_FATAL_FAILURE(Join(1));
    ASSERT_TRUE(Hand.Tap("Holder/Back"));
    for (const std::string& id : GetFormationRosterIds(Club().PlayerFightClub))
        Get<PlayerHeroes>().RemoveHeroDetail(id);
    TakeTold();
    ASSERT_NO_FATAL_FAILURE(Join(1));
    EXPECT_EQ(TakeTold(), (Lines{"popup.fightclub_set_defense", "popup.fightclub_team_saved"}));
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
    EXPECT_FALSE(Get<UnsentResult>().IsKept());
    EXPECT_FALSE(Hand.Find("Cells/Slot"));
    ASSERT_TRUE(Hand.Tap("Victory/Continue"));
    ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
    EXPECT_EQ(Shown("Tier/Points/Value"), "0");
    EXPECT_EQ(Shown("Holder/Tokens/Value"), "<color=#ffb140>4</color>/5");
}

TEST_F(LeagueTest, WhoClosesTheGameInADuelReadsOnceThatItIsLost) {
    ASSERT_NO_FATAL_FAILURE(Join());
    ASSERT_NO_FATAL_FAILURE(Challenge());
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitFor("Versus/Ground", 20));
    for (const Lines& told : {Lines{"popup.fightclub_duel_left"}, Lines()}) {
        Club().PlayerFightClub = nullptr;  // as after a new start
        TakeTold();
        Get<Landing>().QuickMenu = QuickMenu::FIGHTCLUB;
        Visit(MainTabScreen::City);
        ASSERT_TRUE(Hand.WaitFor("FightClub/Holder/Challenge", 20));
        EXPECT_EQ(TakeTold(), told);
    }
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
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    ASSERT_NO_FATAL_FAILURE(Choose(1));
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitFor("Tabs/City", 20));
    bool isOpen = false;
    controller.OpenArena({&arena, [&] { isOpen = true; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return isOpen; }));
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
