#include "../data/PlayerWorld.h"
#include "battle/FrontBattleInfo.h"
#include "battle/view/BattleSceneInput.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/TeamHero.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/HeroRequests.h"
#include "data/requests/ModeRequests.h"
#include "modes/league/FightClubDataManager.h"
#include "simulation/BattleGenerator.h"

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

constexpr const char* ArenaIds[] = {"harbour-ring", "star-court", "bare-floor", "long-range"};

// A player fresh from the Long Night, in a season of one arena, with tokens for all of it.
struct DuelTest : PlayerWorld, testing::WithParamInterface<const char*> {
    DuelTest()
        : PlayerWorld([](Server::Tables& tables) {
              tables.BeginAt("4", "8");
              std::erase_if(tables.Arenas, [](const auto& arena) { return arena->ArenaId != GetParam(); });
              tables.NewPlayer.Inventory.Items["ART"] = 1000;
          }) {}

    FightClubDataManager& Club() { return Get<FightClubDataManager>(); }
    std::string Season() { return Club().Current()->SeasonId; }

    template <class Event, class F>
    bool Ask(F act) {
        std::optional<bool> isTaken;
        act(Callback<const Event&>{&Player(), [&](const Event& event) { isTaken = event.IsSuccess(); }});
        RunUntil([&] { return isTaken.has_value(); });
        return isTaken.value_or(false);
    }
    bool Join(const std::vector<std::string>& party) {
        return Ask<PlayerFightClubDataLoadedEvent>([&](auto done) { Club().Join(Season(), 1, party, done); });
    }

    void LoadSeason() {
        bool isLoaded = false;
        Club().LoadData({&Player(), [&](const ActiveSeasonDataLoadedEvent& loaded) { isLoaded = loaded.Success; }});
        ASSERT_TRUE(RunUntil([&] { return isLoaded; }));
    }

    // The strongest whom the arena admits.
    std::vector<std::string> Party() {
        const auto* arena = Club().GetArena(Club().Current()->ArenaId).get();
        auto type = GetRestriction<IFormationClassRestriction>(arena);
        std::vector<std::string> party, heroes;
        Get<PlayerHeroes>().SortZivi();
        for (const auto& hero : Get<PlayerHeroes>().HeroRosters()) {
            const auto& detail = *Get<PlayerHeroes>().HeroFrontDetails.at(hero->RosterId);
            bool isDouble =
                GetRestriction<NoDuplicatesArenaRestriction>(arena) && std::ranges::count(heroes, hero->HeroId);
            if (party.size() == 6 || isDouble || (type && type->Class != detail.HeroClassType())) continue;
            party.push_back(hero->RosterId);
            heroes.push_back(hero->HeroId);
        }
        party.resize(6);
        return party;
    }

    // As the client sets the battle up.
    Battle::FrontBattleInfo Battle(const FightClubChallengeSuccessEvent& duel, const std::vector<std::string>& party) {
        bool isIgnored = IsIgnoreEquipment(Club().GetArena(Club().Current()->ArenaId).get());
        auto& builder = Get<Hero::FrontDetailBuilder>();
        Battle::FrontBattleInfo battle(duel.Seed);
        for (int place = 0; place < 6; ++place) {
            size_t at = static_cast<size_t>(place);
            auto rival = Hero::BuildTeamHero(builder, *duel.OpponentParty[at], duel.OpponentMudras, isIgnored);
            battle.AddRightSide(rival.Detail.get(), place, rival.Condition, rival.Multiplier);
            if (party[at].empty()) continue;
            const auto& own = Get<PlayerHeroes>().HeroFrontDetails.at(party[at]);
            battle.AddLeftSide((isIgnored ? builder.Build(own->HeroId(), own->Level()) : own).get(), place);
        }
        return battle;
    }

    int64_t Report(bool isWon, int seed, const std::string& opponent, const Battle::SkillInputs& casts) {
        return Wait<FightClubBattleResultResponse>([&](auto done) {
            FightClubBattleResultMessage result{.Won = isWon, .BattleSeed = seed, .PlayerId = Player().PlayerId()};
            result.OpponentId = opponent;
            result.SeasonId = Season();
            result.SkillInputs = casts;
            Get<FightClubRequestManager>().SendBattleResult(result, done);
        })->ErrorCode;
    }

    // One duel on auto. Returns whether it was won.
    bool Fight(const std::vector<std::string>& party, int number) {
        EXPECT_TRUE(Ask<PlayerFightClubDataLoadedEvent>([&](auto done) { Club().MatchMaking(Season(), done); }));
        auto list = GetItem<PlayerMatchingOpponents>(Club().PlayerFightClub);
        EXPECT_EQ(list->Opponents.size(), 5u);
        auto opponent = list->Opponents[static_cast<size_t>(number) % list->Opponents.size()];
        std::optional<FightClubChallengeSuccessEvent> duel;
        EXPECT_TRUE(Ask<FightClubChallengeEvent>([&](auto done) {
            Club().Challenge(Club().PlayerFightClub, *opponent,
                {&Player(), [&duel, done](const FightClubChallengeEvent& event) {
                     if (auto begun = dynamic_cast<const FightClubChallengeSuccessEvent*>(&event)) duel = *begun;
                     done(event);
                 }});
        }));
        int tokens = Player().GetItemCount("ART");
        EXPECT_TRUE(
            Ask<PlayerFightClubDataLoadedEvent>([&](auto done) { Club().ConfirmBattle(Season(), 1, party, done); }));
        EXPECT_EQ(Player().GetItemCount("ART"), tokens - 1);

        Battle::FrontBattleInfo battle = Battle(*duel, party);
        Battle::BattleSceneInput input;
        Battle::BattleGeneratable course(battle, &input, Battle::BattleSettings());
        course.InputRecorder = &input;
        course.GenerateBattle();
        bool isWon = course.GetResult().Winner < 0;
        auto casts = input.GetRecordedInputs(course.DoneRound());
        if (isWon && number < 3) {
            EXPECT_EQ(Report(true, duel->Seed + 1, opponent->PlayerId, casts), 10015);
            auto forged = casts;
            forged.back().push_back(99);
            EXPECT_EQ(Report(true, duel->Seed, opponent->PlayerId, forged), 10015);
        }
        EXPECT_EQ(Report(isWon, duel->Seed, opponent->PlayerId, casts), 0) << opponent->PlayerId;
        return isWon;
    }
};

}  // namespace

// What the client wins, the server confirms; and a new player wins half of his duels at least. The next season takes
// him back to where his heroes are a match, though he posts only one of them.
TEST_P(DuelTest, IsFairToNewcomers) {
    Login();
    ASSERT_NO_FATAL_FAILURE(LoadSeason());
    auto party = Party();
    EXPECT_GE(std::ranges::count_if(party, [](const auto& id) { return !id.empty(); }), 4);
    EXPECT_FALSE(Join(std::vector<std::string>(6)));
    ASSERT_TRUE(Join(party));

    const char* more = std::getenv("DUELS");  // for a longer look at the balance
    int duels = more ? std::atoi(more) : 10, wins = 0, firstWins = 0;
    for (int i = 0; i < duels; ++i) {
        wins += Fight(party, i);
        if (i == 9) firstWins = wins;
    }
    EXPECT_GE(firstWins, 5);
    if (more)
        std::printf("%s: %d of the first ten, %d of %d; %d points\n", GetParam(), firstWins, wins, duels,
            Club().PlayerFightClub->LadderPoint);

    std::vector<std::string> others;
    for (const auto& hero : Get<PlayerHeroes>().HeroRosters())
        if (hero->RosterId != party[0]) others.push_back(hero->RosterId);
    for (int tier : {3, 1}) {
        Later(TimeSpan::FromDays(15));
        ASSERT_NO_FATAL_FAILURE(LoadSeason());
        ASSERT_TRUE(Join({party[0]}));
        EXPECT_EQ(Club().PlayerFightClub->Tier, tier);
        Wait<SacrificeResponse>(
            [&](auto done) { Get<AltarRequestManager>().Sacrifice({Player().PlayerId(), others}, done); });
    }
}

INSTANTIATE_TEST_SUITE_P(Arenas, DuelTest, testing::ValuesIn(ArenaIds));
