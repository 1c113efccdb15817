#include "../data/PlayerWorld.h"
#include "../data/Victory.h"
#include "battle/IBattleManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/PlayerRequests.h"
#include "engine/Clock.h"
#include "records/CampaignMessages.h"
#include "records/Records.h"
#include "server/Judge.h"
#include "server/PlayerStore.h"
#include "simulation/trials/BattleTrial.h"
#include "simulation/trials/RandomBattle.h"
#include "social/friends/FriendDataManager.h"
#include "social/rental/HeroRentalDataManager.h"
#include "tools/upload/Uploader.h"

using namespace ZVK;
using namespace ZVK::Battle;
using namespace ZVK::Shared;

namespace {

// A player far in the game, before an ordinary battle.
void Begin(Server::Tables& tables) {
    PlayerDataModel& player = tables.NewPlayer;
    player.Campaign.CurrentChapter = "1";
    player.Campaign.CurrentSegment = "2";
    player.Campaign.ChapterId = 11;
    player.Currency.Currencies = {{CurrencyType::Gold, 10'000'000}, {CurrencyType::Seal, 1000}};
    player.Heroes.Heroes.clear();
    for (const char* id : {"011", "050", "069"}) {
        auto hero = player.Heroes.Heroes.emplace_back(std::make_shared<HeroRosterData>());
        hero->HeroId = id;
        hero->Level = 100;
    }
    for (const auto& item : tables.Items) player.Inventory.Items[item->ItemId] = 1000;
    auto battle = std::dynamic_pointer_cast<BattleSegmentContent>(tables.Segment("1", "2")->Content);
    for (const auto& enemy : battle->Enemies) {
        if (enemy->HeroId == "0") continue;
        enemy->HeroId = "012";
        enemy->Level = 50;
        enemy->HealthModifier = 1;
        enemy->AttackModifier = 0.5f;
    }
    // The first try has a fixed seed. Who tries again has another.
    auto seed = std::make_shared<UseStaticBattleSeed>();
    seed->Seed = -1;
    auto team = std::make_shared<TeamPresetDataModel>();
    team->Settings = {seed};
    std::erase_if(tables.Teams, [](const auto& row) { return row.ChapterId == "1" && row.SegmentId == "2"; });
    tables.Teams.push_back({"1", "2", team});
}

struct JudgeTest : PlayerWorld {
    JudgeTest() : PlayerWorld(Begin) { Login(); }

    int64_t Refused(const BattleConfirmResult& result, const std::vector<std::string>& formation) {
        return Wait<CampaignBattleResultResponse>([&](auto done) {
            Get<PlayerProgress>().BattleResult(result, formation, done);
        })->ErrorCode;
    }
};

// The same, with a friend who lends a hero.
struct BorrowingTest : PlayerWorld {
    static inline std::shared_ptr<HeroRosterData> Lent;
    BorrowingTest()
        : PlayerWorld([](Server::Tables& tables) {
              Begin(tables);
              auto ana = std::make_shared<Server::Inhabitant>();
              ana->FriendCode = ana->Name = "Ana";
              ana->AsksAfter = 0;
              auto hero = std::make_shared<HeroRosterData>();
              hero->HeroId = "031";
              hero->Level = 1;
              hero->Rank = 2;
              hero->RosterId = "ana-1";
              hero->Equipments[Hero::EquipSlotType::Weapon] = "WPN02";  // which counts for both sides
              ana->Guard.Heroes = {hero};
              ana->Lends = {hero->RosterId};
              Lent = hero;
              tables.Inhabitants = {ana};
          }) {
        Login();
    }
};

// Thinks anew each time whether to cast, also at the second turn of a round.
struct Hesitating : BattleSceneInput {
    uint32_t Thought = 1;
    bool IsSkillAvailable(int hero, int) override {
        Thought = Thought * 1664525 + 1013904223;
        return Thought >> 31 || !IsPlayerSide(hero);
    }
};

// Keeps the opponents from casting.
struct Forger : BattleSceneInput {
    bool HasForged = false;
    bool IsSkillAvailable(int hero, int) override {
        HasForged |= !IsPlayerSide(hero);
        return IsPlayerSide(hero);
    }
};

}  // namespace

TEST_F(JudgeTest, OnlyARealVictoryCounts) {
    EXPECT_EQ(Upload({Game.Address(), "secret"}, SOURCE_DIR "/assets"), "");  // the same rules in another way
    // What heroes wear and their mudras count, also after many changes.
    std::string first = Get<PlayerHeroes>().HeroRosters()[0]->RosterId;
    auto wear = [&](Hero::EquipSlotType slot, const std::string& item) {
        auto worn =
            Wait<SetHeroEquipmentResponse>([&](auto done) { Get<PlayerHeroes>().EquipHero(first, slot, item, done); });
        EXPECT_TRUE(worn->IsSuccess) << item;
    };
    for (int tier : {1, 3, 2})
        for (Hero::EquipSlotType slot :
            {Hero::EquipSlotType::Weapon, Hero::EquipSlotType::Head, Hero::EquipSlotType::Body})
            wear(slot, Get<Item::ItemDataLibrary>().GetItemEquipment(slot, tier)->ItemId);
    wear(Hero::EquipSlotType::Weapon, "WPN06W");  // with a bonus for wizards
    EXPECT_TRUE(Wait<UnlockMudraResponse>([&](auto done) { Get<PlayerBag>().UnlockMudra(first, done); })->IsSuccess);
    for (int i = 0; i < 4; ++i)
        EXPECT_TRUE(Wait<LevelupMudraResponse>([&](auto done) {
            Get<PlayerBag>().LevelupMudra(first, false, done);
        })->IsSuccess);

    const Victory won = WinSegment(*this);
    ASSERT_TRUE(won.Result.IsWin);
    EXPECT_GT(won.Result.SkillInputs->size(), 2u);
    auto expectRefused = [&](const char* what, auto change) {
        Victory forged = won;
        change(forged);
        EXPECT_EQ(Refused(forged.Result, forged.Formation), 10015) << what;
    };
    expectRefused("without a fight", [](Victory& forged) { forged.Result.SkillInputs.reset(); });
    expectRefused("without casts", [](Victory& forged) {
        for (auto& round : *forged.Result.SkillInputs) round.clear();
    });
    expectRefused("a round too many", [](Victory& forged) { forged.Result.SkillInputs->emplace_back(); });
    expectRefused("a cast too many", [](Victory& forged) { forged.Result.SkillInputs->back().push_back(99); });
    expectRefused("nobody there", [](Victory& forged) { forged.Formation.assign(6, ""); });
    expectRefused("a stranger", [](Victory& forged) { forged.Formation[5] = "whose?"; });
    expectRefused("a hero twice", [](Victory& forged) { forged.Formation[5] = forged.Formation[0]; });
    BattleConfirmResult boast = won.Result;
    boast.CombatPoint = 1'000'000'000;
    int power = 0;
    for (const auto& [id, hero] : Get<PlayerHeroes>().HeroFrontDetails) power += hero->GetRating();
    EXPECT_EQ(Refused(boast, won.Formation), 0);
    EXPECT_EQ(Player().Player().Campaign.CurrentSegment, "3");
    Player().ReloadPlayerData();
    EXPECT_TRUE(RunUntil([&] { return Player().Player().Heroes.HighestCombatPoint == power; }));
    auto party = Wait<GetPlayerPartyResponse>(
        [&](auto done) { Get<PlayerRequestManager>().GetParty({Player().PlayerId()}, done); });
    EXPECT_EQ(party->Rosters.size(), 3u);
}

TEST_F(BorrowingTest, ABorrowedHeroWinsOnce) {
    auto& guests = Get<IBattleManager>().TemporartyRosters;
    ASSERT_TRUE(RunUntil([&] { return Get<HeroRentalDataManager>().Borrow() != nullptr; }));
    Get<HeroRentalDataManager>().BorrowHeroes("Ana", "ana-1");
    RunUntil([&] { return !Get<HeroRentalRequestManager>().Borrow.IsRequesting(); });
    EXPECT_TRUE(guests.empty());  // no friend yet

    Get<FriendDataManager>().AcceptAllFriendRequest();
    ASSERT_TRUE(RunUntil([&] { return !Get<FriendDataManager>().FriendList().empty(); }));
    Get<HeroRentalDataManager>().BorrowHeroes("Ana", "ana-1");
    ASSERT_TRUE(RunUntil([&] { return guests.size() == 1; }));

    // His time runs out before he has fought. He comes again, and has grown meanwhile.
    Later(TimeSpan::FromHours(9));
    ASSERT_TRUE(RunUntil([&] { return guests.empty(); }));
    Lent->Level = 80;
    Get<HeroRentalDataManager>().BorrowHeroes("Ana", "ana-1");
    ASSERT_TRUE(RunUntil([&] { return guests.size() == 1; }));

    EXPECT_EQ(guests[0]->Equipments.ValueOr(Hero::EquipSlotType::Weapon, ""), "WPN02");
    int ownPower = 0;
    for (const auto& hero : Get<PlayerHeroes>().HeroRosters())
        ownPower += Get<PlayerHeroes>().HeroFrontDetails[hero->RosterId]->GetRating();
    const Victory won = WinSegment(*this, guests);
    EXPECT_EQ(won.Formation[3], "ana-1");
    auto report = [&] {
        return Wait<CampaignBattleResultResponse>([&](auto done) {
            Get<PlayerProgress>().BattleResult(won.Result, won.Formation, done);
        })->IsSuccess;
    };
    EXPECT_TRUE(report());
    EXPECT_TRUE(guests.empty());
    EXPECT_FALSE(report());
    Get<HeroRentalDataManager>().RefreshFriendBorrowables();
    EXPECT_TRUE(RunUntil([&] { return Get<HeroRentalDataManager>().Borrow()->BorrowedList.empty(); }));
    Player().ReloadPlayerData();
    EXPECT_TRUE(RunUntil([&] { return Player().Player().Heroes.HighestCombatPoint == ownPower; }));
    EXPECT_EQ(Player().Player().Parties.PartyList[PartyType::Campaign].RosterIds[3], "");  // he has gone home
}

TEST(Judge, ABattleGoesOnFromTheLastOne) {
    AddRecords();
    Server::Tables tables(SOURCE_DIR "/assets/server");
    Begin(tables);
    Server::PlayerStore store("");
    Server::Judge judge(tables, SOURCE_DIR "/assets/presets", store);
    tables.NewPlayer.PlayerId = "ana";
    tables.NewPlayer.IsActive = true;
    for (int i = 0; i < 3; ++i) tables.NewPlayer.Heroes.Heroes[static_cast<size_t>(i)]->RosterId = std::to_string(i);
    store.Save(tables.NewPlayer);
    std::function<double()> roll = [] { return 0.5; };
    Server::Call call(store, tables, judge, ManualClock().Start, roll);
    const PlayerDataModel& player = call.Player("ana");

    auto enemy = std::make_shared<HeroNPC>();
    enemy->HeroId = "012";
    enemy->Level = 20;
    enemy->HealthModifier = 0;  // the boost counts in its place
    Server::SideStart mine, theirs;
    mine.Conditions[2] = {0.25f, 1.0f};
    mine.Conditions[4] = {0.0f, 0.0f};
    theirs.Conditions[0] = {0.0f, 0.0f};
    theirs.Conditions[1] = {0.5f, 0.75f};
    mine.Boost = theirs.Boost = {2.0f, 1.0f};
    BattleInfo battle(7);
    EXPECT_THROW(judge.AddParty(battle, call, player, {"", "", "", "", "1"}, nullptr, mine), Server::Refusal);
    judge.AddParty(battle, call, player, {"0", "", "1"}, nullptr, mine);
    judge.AddEnemies(battle, {enemy, enemy, enemy}, theirs);
    EXPECT_FALSE(battle.GetParticipant(6));
    EXPECT_FALSE(battle.GetModifier(0));
    BattleInfo plain(7);
    judge.AddParty(plain, call, player, {"0", "", "1"});
    for (int slot : {0, 2}) EXPECT_EQ(battle.GetMaxHealthList()[slot], 2 * plain.GetMaxHealthList()[slot]);

    BattleSceneInput input;
    BattleGeneratable course(battle, &input, BattleSettings());
    course.InputRecorder = &input;
    EXPECT_EQ(course.State().HealthList[2], battle.GetMaxHealthList()[2] / 4);
    EXPECT_EQ(course.State().HealthList[7], battle.GetMaxHealthList()[7] / 2);
    EXPECT_EQ(course.State().EnergyList[7], 75);
    course.GenerateBattle();
    BattleResult told = Server::Judge::Confirm(battle, input.GetRecordedInputs(course.DoneRound()));
    EXPECT_EQ(Digest(told), Digest(course.GetResult()));
}

TEST(Judge, FindsTheTurnOnWhichASkillWasCast) {
    BattleCatalogue catalogue(SOURCE_DIR "/tests/simulation/definitions");
    int unclear = 0;
    for (int number = 0; number < 2000; ++number) {
        BattleInfo battle = RandomBattle(catalogue, number);
        Hesitating player;
        BattleGeneratable course(battle, &player, BattleSettings());
        course.InputRecorder = &player;
        course.GenerateBattle();
        if (course.GetResult().Winner > 0) continue;
        SkillInputs casts = player.GetRecordedInputs(course.DoneRound());
        BattleInputReplay simple(casts);
        unclear += Digest(BattleGenerator(BattleSettings()).Generate(battle, &simple)) != Digest(course.GetResult());
        EXPECT_NO_THROW(Server::Judge::Confirm(battle, casts)) << number;
        casts.front().push_back(99);
        EXPECT_THROW(Server::Judge::Confirm(battle, casts), Server::Refusal) << number;
    }
    EXPECT_GT(unclear, 0);
}

TEST(Judge, OpponentsCastAsSoonAsTheyCan) {
    BattleCatalogue catalogue(SOURCE_DIR "/tests/simulation/definitions");
    int forged = 0;
    for (int number = 0; number < 100; ++number) {
        BattleInfo battle = RandomBattle(catalogue, number);
        Forger player;
        BattleGeneratable course(battle, &player, BattleSettings());
        course.InputRecorder = &player;
        course.GenerateBattle();
        if (course.GetResult().Winner > 0 || !player.HasForged) continue;
        ++forged;
        EXPECT_THROW(Server::Judge::Confirm(battle, player.GetRecordedInputs(course.DoneRound())), Server::Refusal)
            << number;
    }
    EXPECT_GT(forged, 0);
}
