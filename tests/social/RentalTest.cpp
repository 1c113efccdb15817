#include "SocialWorld.h"
#include "battle/IBattleManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "heroes/HeroFeatures.h"
#include "hub/MainMenuController.h"
#include "records/HeroDefinitions.h"
#include "social/rental/HeroRentalDataManager.h"
#include "views/ZiviListView.h"

namespace ZVK {

struct RentalTest : SocialWorld {
    using SocialWorld::SocialWorld;
    void SetUp() override {
        SocialWorld::SetUp();
        Get<FriendDataManager>().AcceptAllFriendRequest();
        ASSERT_TRUE(Hand.WaitUntil([this] { return Get<FriendDataManager>().FriendList().size() == 2; }));
        ASSERT_TRUE(Hand.WaitUntil(
            [this] { return Get<HeroRentalDataManager>().GetLenderFriend("ANAXXXXXXXXXXXXX") != nullptr; }));
        ASSERT_TRUE(Hand.Tap("Tabs/Base"));
        ASSERT_TRUE(Hand.Tap("Entries/Lending"));
        ASSERT_TRUE(Hand.WaitFor("Lending/Tray"));
        Hand.Wait(0.3);
    }
    void TapCard(size_t place) {
        const auto& id = Get<PlayerHeroes>().HeroRosters()[place]->RosterId;
        auto& cards = *Hand.Find("Tray/Lend/Scroll")->Get<ScrollPage_ZiviListView>();
        Hand.TapAt(cards.Find(id)->Object().ScreenArea().Center());
        Hand.Wait(0.2);
    }
    bool CanSet() { return Hand.Find("Tray/Lend/Set")->Get<Button>()->IsInteractable(); }
    std::string Captions() {
        return Shown("Stage/1/Plate/Name") + "|" + Shown("Stage/2/Plate/Name") + "|" + Shown("Stage/3/Plate/Name");
    }
    void LendThree() {
        for (size_t place : {0u, 1u, 2u, 3u}) TapCard(place);  // there is no room for the fourth
        ASSERT_TRUE(Hand.Tap("Tray/Lend/Set"));
        ASSERT_TRUE(Hand.Tap("LendQuestion/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
        EXPECT_EQ(Told, std::vector<std::string>{"popup.rent_lend_success"});
    }
};

TEST_F(RentalTest, ThreeHeroesAreLentTogether) {
    EXPECT_EQ(Captions(), "Empty|Empty|Empty");
    EXPECT_FALSE(CanSet());
    LendThree();
    EXPECT_EQ(Captions(), "Not in use|Not in use|Not in use");
    std::string left = Shown("Lending/Time/Value");
    EXPECT_TRUE(left.starts_with("07:59:5"));
    Hand.Wait(1.1);
    EXPECT_NE(Shown("Lending/Time/Value"), left);
    EXPECT_FALSE(CanSet());
    EXPECT_EQ(Get<ILentHeroes>().LentRosterIds().size(), 3u);

    ServerTime = ServerTime + TimeSpan::FromMinutes(31);  // Ana comes for the first
    ASSERT_TRUE(Hand.Tap("Tabs/Borrow") && Hand.Tap("Tabs/Lend"));
    Settle();
    EXPECT_EQ(Captions(), "Ana|Not in use|Not in use");

    dynamic_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromHours(8));
    Hand.Wait(0.1);
    EXPECT_TRUE(CanSet());  // the reward waits
}

TEST_F(RentalTest, TheListShowsOneFaction) {
    TapCard(0);
    std::string chosen = Captions();
    auto& cards = *Hand.Find("Tray/Lend/Scroll")->Get<ScrollPage_ZiviListView>();
    auto count = [&] {
        return std::ranges::count_if(cards.ModelList(), [&](const auto& hero) {
            ZiviListView* card = cards.Find(hero.UniqueKey);
            return card && card->IsActiveAndEnabled();
        });
    };
    auto all = count();
    std::map<Hero::FactionType, long> heroes;
    for (const auto& hero : cards.ModelList()) ++heroes[hero.Front->HeroData.Faction];
    ASSERT_TRUE(Hand.Tap("Filters/Fire"));
    EXPECT_EQ(count(), heroes[Hero::FactionType::Fire]);
    EXPECT_EQ(Captions(), chosen);
    ASSERT_TRUE(Hand.Tap("Filters/All"));
    EXPECT_EQ(count(), all);

    // The next visit begins with all who are still there.
    ASSERT_TRUE(Hand.Tap("Filters/Fire"));
    Hand.PressBack();
    Get<PlayerHeroes>().RemoveHeroDetail(Get<PlayerHeroes>().HeroRosters()[0]->RosterId);
    ASSERT_TRUE(Hand.Tap("Entries/Lending"));
    Hand.Wait(0.5);
    EXPECT_EQ(Captions(), "Empty|Empty|Empty");
    EXPECT_EQ(count(), all - 1);
    ASSERT_TRUE(Hand.Tap("Filters/Fire"));
    EXPECT_LT(count(), all - 1);
}

TEST_F(RentalTest, RefusalsAreTold) {
    for (size_t place : {0u, 1u, 2u}) TapCard(place);
    Hand.Wait(10);  // what friends lend is old by then
    ASSERT_TRUE(Hand.Tap("Tray/Lend/Set"));
    ASSERT_TRUE(Hand.Tap("LendQuestion/Panel/Buttons/No"));
    ASSERT_TRUE(Hand.Tap("Tray/Lend/Set"));
    ASSERT_TRUE(Hand.WaitFor("LendQuestion/Panel"));
    Hand.Wait(0.5);
    Hand.PressBack();
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Tray/Lend/Set"));
    ASSERT_TRUE(Hand.Tap("LendQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Tabs/Borrow"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Get<HeroRentalDataManager>().Initialize(Loading::Awaited);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines(3, "popup.not_done"));

    // The next visit asks for what hasn't come.
    WaitForServer();
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Tabs/Lend"));
    EXPECT_FALSE(CanSet());
    ASSERT_TRUE(Hand.Tap("Lending/Back"));
    ASSERT_TRUE(Hand.Tap("Entries/Lending"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return CanSet(); }));
}

struct HomecomingTest : RentalTest {
    HomecomingTest() : RentalTest(0) {}
};

TEST_F(HomecomingTest, LentHeroesComeHomeWithAReward) {
    int gold = Get<PlayerDataManager>().GetCurrency(Shared::CurrencyType::Gold);
    LendThree();
    ASSERT_TRUE(Hand.Tap("Tray/Lend/Set"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_GT(Get<PlayerDataManager>().GetCurrency(Shared::CurrencyType::Gold), gold);
    EXPECT_EQ(Captions(), "Empty|Empty|Empty");
    EXPECT_TRUE(Get<ILentHeroes>().LentRosterIds().empty());
}

TEST_F(RentalTest, AFriendsHeroIsBorrowedFromHisProfile) {
    auto& guests = Get<Battle::IBattleManager>().TemporartyRosters;
    ASSERT_TRUE(Hand.Tap("Lending/Tabs/Borrow"));
    EXPECT_EQ(Listed("Tray/Borrow"), "Ana\n");
    ASSERT_TRUE(TapRow("Tray/Borrow", "Ana"));
    ASSERT_TRUE(Hand.WaitFor("PlayerProfile/Panel/Heroes/1/Borrow"));
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Heroes/1/Borrow"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(Told, std::vector<std::string>{"popup.not_done"}) << "nobody was faster";
    EXPECT_TRUE(guests.empty());

    Hand.Wait(0.5);
    ASSERT_TRUE(TapRow("Tray/Borrow", "Ana"));
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Heroes/1/Borrow"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return guests.size() == 1 && !Hand.Find("Asking"); }));
    EXPECT_EQ(guests[0]->HeroId + guests[0]->Skin, "034SKN0341");
    EXPECT_EQ(Captions(), "Ana|Empty|Empty");
    EXPECT_EQ(Told, (Lines{"popup.not_done", "popup.hero_borrowed"}));
    guests.clear();  // as at the next start
    Get<FriendDataManager>().Initialize();
    EXPECT_TRUE(Hand.WaitUntil([&] { return guests.size() == 1; }));

    // It can't be borrowed twice.
    ASSERT_TRUE(TapRow("Tray/Borrow", "Ana"));
    ASSERT_TRUE(Hand.WaitFor("PlayerProfile/Panel/Heroes/1/Helping"));
    EXPECT_FALSE(Hand.Find("PlayerProfile/Panel/Heroes/1/Borrow"));

    // But it can be when his time is over, without a look at the list in between.
    ASSERT_TRUE(Hand.Tap("PlayerProfile/Panel/Paper/Close"));
    Later(TimeSpan::FromHours(8.5));
    Hand.Wait(0.1);
    EXPECT_TRUE(guests.empty());
    ASSERT_TRUE(TapRow("Tray/Borrow", "Ana"));
    EXPECT_TRUE(Hand.WaitFor("PlayerProfile/Panel/Heroes/1/Borrow"));
}

}  // namespace ZVK
