#include "HeroWorld.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/PlayerRequests.h"
#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"
#include "foundation/RecordRules.h"
#include "heroes/ZiviListUiHandler.h"
#include "records/Attachments.h"
#include "views/ZiviListView.h"

namespace ZVK {

struct HeroListTest : HeroWorld {
    // Two of fire, one of water, one of wind; the rarest first: 041 (six stars), 069, 038, 050 (three).
    HeroListTest() : HeroWorld({{"050", 1}, {"041", 7}, {"038", 1}, {"069", 1}, {"050", 9}}) {}

    std::string Seen() {
        std::string seen;
        for (size_t i = 0; SceneObject* card = Card(i); ++i) {
            seen += card->Get<ZiviListView>()->Id();
            seen += card->Get<ZiviListView>()->Altar->IsActive() ? "! " : " ";
        }
        return seen;
    }
};

TEST_F(HeroListTest, ShowsTheHeroesOfAFaction) {
    EXPECT_EQ(Seen(), "041 069 050 050 038 ");
    EXPECT_EQ(Shown("Heroes/Room/Count"), "5/50");
    ASSERT_TRUE(Hand.Tap("Filters/Fire"));
    EXPECT_EQ(Seen(), "041 050 050 ");
    ASSERT_TRUE(Hand.Tap("Filters/Moon"));
    EXPECT_EQ(Seen(), "");
    EXPECT_TRUE(Hand.Find("Heroes/Notices/Nobody"));
    ASSERT_TRUE(Hand.Tap("Filters/All"));
    EXPECT_EQ(Seen(), "041 069 050 050 038 ");
    EXPECT_FALSE(Hand.Find("Heroes/Notices/Nobody"));

    FilterZiviListView rare(Hero::FactionType::None, 3, 4);
    EXPECT_FALSE(rare.IsNoFilter());
    std::string passed;
    for (const auto& hero : Hand.Find("Heroes/Scroll")->Get<ScrollPage_ZiviListView>()->ModelList())
        if (rare.IsPassedFilter(hero)) passed += hero.Roster->HeroId + " ";
    EXPECT_EQ(passed, "069 050 050 038 ");
}

TEST_F(HeroListTest, RoomForMoreHeroesIsBoughtWithDiamonds) {
    for (auto [capacity, price] : {std::pair{40, 50}, {44, 50}, {45, 100}, {60, 250}, {100, 650}})
        EXPECT_EQ(CapacityPrice(capacity), price) << capacity;

    auto buy = [this] {
        ASSERT_TRUE(Hand.Tap("Heroes/Room"));
        ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
        Hand.Wait(0.5);
    };
    auto level = std::make_shared<LevelUpAttachment>();  // whose diamonds come when it is celebrated
    level->LevelUpRewards[2] = {{std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Premium, 7)}};
    auto earlier = std::make_shared<BaseZvkResponse>();
    earlier->AddAttach(level, true);
    Get<SignalManager>().Fire(ResponseReceivedSignal(earlier));

    int diamonds = Data().GetCurrency(Shared::CurrencyType::Premium);  // 300: the first costs 150, the next 200
    buy();
    ASSERT_TRUE(Hand.WaitUntil([&] { return Shown("Heroes/Room/Count") == "5/55"; }));
    EXPECT_EQ(Data().GetCurrency(Shared::CurrencyType::Premium), diamonds - 150);
    TakeTold();
    buy();
    EXPECT_EQ(TakeTold(), (Lines{"popup.increase_zivi_capacity", "popup.insufficient_resource"}));
    EXPECT_EQ(Game.Requests("IncreaseHeroCapacity"), 1);
    Get<PlayerLevelUpManager>().GiveRewards();
    EXPECT_EQ(Data().GetCurrency(Shared::CurrencyType::Premium), diamonds - 150 + 7);
}

TEST_F(HeroListTest, RoomThatWasBoughtElsewhereCounts) {
    int diamonds = Data().GetCurrency(Shared::CurrencyType::Premium);
    Data().Player().Heroes.Capacity -= 5;  // as this device still believes
    ASSERT_TRUE(Hand.Tap("Heroes/Room"));
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Shown("Heroes/Room/Count") == "5/55"; }));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetCurrency(Shared::CurrencyType::Premium) == diamonds - 150; }));
}

TEST_F(HeroListTest, TheAltarTakesThoseThatWerePicked) {
    const auto& heroes = Get<PlayerHeroes>().HeroRosters();
    Get<PlayerHeroes>().LockedHeroes = {heroes[0]->RosterId};
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, {heroes[1]->RosterId});
    Visit();
    EXPECT_NE(Shown("PlayerHud/Player/Power/Value"), "0");
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    EXPECT_EQ(Seen(), "038 050 050 069 041 ");  // the weakest first
    TapCard(4);
    EXPECT_EQ(TakeTold(), (Lines{"popup.locked_zivi"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.3);
    for (size_t card : {3, 2, 0, 0}) TapCard(card);
    EXPECT_EQ(Seen(), "038 050 050! 069! 041 ");

    // A filter hides marks, but forgets none.
    ASSERT_TRUE(Hand.Tap("Filters/Wind"));
    ASSERT_TRUE(Hand.Tap("Filters/All"));
    EXPECT_EQ(Seen(), "038 050 050! 069! 041 ");

    int souls = Data().GetCurrency(Shared::CurrencyType::Soul);
    ASSERT_TRUE(Hand.Tap("Retire/Button"));
    Hand.Wait(0.3);
    EXPECT_EQ(Shown("Altar/Panel/Content"), "Heroes who leave you for good: 2. Your party loses somebody.");
    int promised = std::stoi(Shown("Altar/Panel/More/Gains/Soul/Root/Amount"));
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.retire_most_zivi"}));  // too few for a party would stay
    EXPECT_NE(Shown("HardQuestion/Panel/Content").find("leaves you with 3"), std::string::npos);
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel/Window/Cells"));
    auto isShown = [](const auto& cell) { return cell->IsActive(); };
    EXPECT_EQ(std::ranges::count_if(Hand.Find("Reward/Panel/Window/Cells")->Children(), isShown), 3);
    EXPECT_EQ(Shown("Reward/Panel/Window/Cells/Slot/Root/Amount"), std::to_string(promised));
    EXPECT_EQ(Data().GetItemCount("ALP"), 4);  // for three stars and for four
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.3);
    EXPECT_EQ(Seen(), "038 050 041 ");
    EXPECT_EQ(Data().GetCurrency(Shared::CurrencyType::Soul), souls + promised);
    EXPECT_EQ(Shown("PlayerHud/Player/Power/Value"), "(not there)");

    // The back key takes the marks away, and only then asks whether to leave.
    TapCard(1);
    EXPECT_EQ(Seen(), "038 050! 041 ");
    Hand.PressBack();
    Hand.Wait(0.1);
    EXPECT_EQ(Seen(), "038 050 041 ");
    TakeTold();
    Hand.PressBack();
    Hand.Wait(0.1);
    EXPECT_EQ(TakeTold(), (Lines{"popup.close_app"}));
}

TEST_F(HeroListTest, WhoTurnsBackOnTheWayToTheAltarFindsTheListLater) {
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    TapCard(0);  // a mark that is gone later
    ASSERT_TRUE(Hand.Tap("Tabs/Base"));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Entries/Altar"));
    ASSERT_TRUE(Hand.Tap("Tabs/Campaign"));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Tabs/Heroes"));
    Hand.Wait(1);
    EXPECT_EQ(Seen(), "041 069 050 050 038 ");  // the altar has the weakest first
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    EXPECT_FALSE(Hand.Find("Retire/Button")->Get<Button>()->IsInteractable());
}

TEST_F(HeroListTest, ASecondQuickTapOpensNothingMore) {
    Vector2 place = Card(0)->ScreenArea().Center();  // where the hero's screen has a slot
    Hand.TapAt(place);
    Hand.TapAt(place);
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Find("HeroDetail/Paper"));
    EXPECT_FALSE(Hand.Find("EquipmentList/Panel") || Hand.Find("Heroes/Scroll"));
}

TEST_F(HeroListTest, ACorrectionTakesHeroesAway) {
    auto nobody = std::make_shared<Shared::HeroRosterData>(*Get<PlayerHeroes>().HeroRosters()[0]);
    nobody->RosterId = "only here";
    Get<PlayerHeroes>().UpdateHeroDetail(nobody);
    Visit();
    EXPECT_EQ(Seen(), "041 041 069 050 050 038 ");
    Data().ReloadPlayerData();
    EXPECT_TRUE(Hand.WaitUntil([this] { return Seen() == "041 069 050 050 038 "; }));

    // Whoever is still there stays picked, and nobody is asked about the others.
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    Get<PlayerHeroes>().UpdateHeroDetail(nobody);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    FinishRequests(*Client);
    for (size_t card : {3, 4, 5}) TapCard(card);
    EXPECT_EQ(Seen(), "038 050 050 069! 041! 041! ");
    ASSERT_TRUE(Hand.Tap("Retire/Button"));
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Seen() == "038 050 050 069! 041! " && !Hand.Find("Altar/Panel"); }));

    LendElsewhere({1, 2, 3});
    ASSERT_TRUE(Hand.Tap("Retire/Button"));
    EXPECT_FALSE(Hand.Find("More/Heroes/Scroll/Cards")->Children().back()->IsActive());  // one fewer than before
    EXPECT_GT(std::min(Hand.Find("More/Heroes")->Size().Y, Hand.Find("More/Heroes/Scroll")->Size().Y), 0);
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Seen() == "038 050 050 069 041! " && !Hand.Find("Altar/Panel"); }));
}

TEST_F(HeroListTest, WhoWasLockedElsewhereCanBeTakenBack) {
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    TapCard(0);
    auto picked = *std::ranges::find(Get<PlayerHeroes>().HeroRosters(), "038", &Shared::HeroRosterData::HeroId);
    Get<PlayerRequestManager>().LockZivi({Data().PlayerId(), picked->RosterId}, {});
    FinishRequests(*Client);
    ASSERT_TRUE(Hand.Tap("Retire/Button"));
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Card(0)->Get<ZiviListView>()->Lock->IsActive(); }));
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/No"));
    Hand.Wait(0.5);
    EXPECT_EQ(Seen(), "038! 050 050 069 041 ");
    TapCard(0);
    EXPECT_EQ(Seen(), "038 050 050 069 041 ");
}

TEST_F(HeroListTest, OneHeroStays) {
    ASSERT_TRUE(Hand.Tap("Heroes/Tabs/Altar"));
    for (size_t card = 0; card < 5; ++card) TapCard(card);
    ASSERT_TRUE(Hand.Tap("Retire/Button"));
    ASSERT_TRUE(Hand.Tap("Altar/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.retire_all_zivi"}));
    EXPECT_EQ(Game.Requests("Sacrifice"), 0);
}

}  // namespace ZVK
