#include "HeroWorld.h"
#include "battle/IBattleManager.h"
#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/LocalizationManager.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/chronicles/ChronicleMarks.h"
#include "heroes/mudra/MudraDetailPopupUiHandler.h"

namespace ZVK {

// On the first of May, Lisbet's chronicle is free, and Brann's isn't. He is strong enough for his own. "C024" is over
// after its first story.
struct ChronicleTest : HeroWorld {
    ChronicleTest()
        : HeroWorld({{"050", 60}, {"038", 60}, {"069", 60}, {"036", 60}}, [](Server::Tables& tables) {
              tables.NewPlayer.Currency.Currencies = {{Shared::CurrencyType::Premium, 500}};
              for (const auto& chronicle : tables.Chronicles)
                  if (chronicle->ChronicleId == "C024")
                      for (const char* segment : {"2", "3", "4"}) chronicle->Segments.Remove(segment);
          }) {}

    void OpenStory(const std::string& hero) {
        Get<Scenes>().Active()->GetAll<CompendiumUiHandler>().at(0)->Open(hero);
        ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Chronicle/Banner"));
        Hand.Wait(0.5);
    }
    void TapSegment(size_t number) {
        auto& rows = Hand.Find("Chronicle/Scroll/Segments")->Children();  // the first one is their template
        Hand.TapAt(rows.at(number)->ScreenArea().Center());
    }
    // Past the card that a story opens with.
    void Begin() {
        TapSegment(1);
        Hand.Wait(0.5);
        ASSERT_TRUE(Hand.Tap("ChronicleOpening/Night"));
    }
    void Skip() {
        ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
        ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/Yes"));
    }
    int Diamonds() { return Data().GetCurrency(Shared::CurrencyType::Premium); }
    bool IsDone(const std::string& chronicle, const std::string& segment) {
        return Get<ChronicleDataManager>().IsSegmentCompleted(chronicle, segment);
    }
};

TEST_F(ChronicleTest, IsBoughtReadAndFoughtFromTheHerosPage) {
    int entered = 0;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<GameChronicleEnterSignal>(&signals, [&] { ++entered; });
    OpenStory("050");
    EXPECT_EQ(entered, 0);  // told by whoever led here
    ASSERT_TRUE(Hand.Tap("Tabs/Hero"));
    ASSERT_TRUE(Hand.Tap("Tabs/Story"));
    EXPECT_EQ(entered, 1);
    Hand.Wait(0.5);

    TapSegment(1);  // closed
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Top/Skip/Button"));
    ASSERT_TRUE(Hand.Tap("Banner/Buttons/Buy"));
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(Diamonds(), 300);
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Banner/Buttons/Buy"); }));
    Hand.Wait(0.5);

    Begin();
    Skip();
    ASSERT_TRUE(Hand.WaitUntil([this] { return IsDone("C050", "1"); }));
    EXPECT_EQ(Diamonds(), 315);
    EXPECT_TRUE(Hand.Find("CompendiumPage/Chronicle/Banner"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);

    EXPECT_TRUE(Hand.Find("Segments/Segment/Done"));
    EXPECT_FALSE(Hand.Find("Chronicle/Scroll/Segments")->Children().at(2)->Find("Locked")->IsActive());
    TapSegment(2);
    ASSERT_TRUE(Hand.WaitFor("SelectionFooter/ToBattle"));
    EXPECT_EQ(Get<Battle::IBattleManager>().CurrentBattleType(), Battle::BattleType::Chronicle);
}

// Nothing is given for what the server hasn't taken; the player can send it again.
TEST_F(ChronicleTest, WhatIsHighlightedIsFreeAndARefusalIsTold) {
    OpenStory("038");
    EXPECT_FALSE(Hand.Find("Banner/Buttons/Buy"));
    Begin();
    ASSERT_TRUE(Hand.WaitFor("Top/Skip/Button"));
    ServerTime = ServerTime + TimeSpan::FromDays(7);  // it isn't free any more
    TakeTold();
    Skip();
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), (Lines{"popup.segment_result_failed"}));
    EXPECT_EQ(Diamonds(), 500);
    EXPECT_FALSE(IsDone("C038", "1"));
    ServerTime = ServerTime - TimeSpan::FromDays(7);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return IsDone("C038", "1"); }));
    EXPECT_EQ(Diamonds(), 515);
}

TEST_F(ChronicleTest, TheLastNewOneTakesTheBadgesAlong) {
    for (const char* seen : {"C016", "C024", "C038"}) Get<ChronicleMarks>().AddChronicleChecked(seen);
    Visit();
    ASSERT_TRUE(Hand.WaitFor("Tabs/Compendium/Dot"));
    OpenStory("050");
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Everybody/Count"));
    EXPECT_FALSE(Hand.Find("Tabs/Compendium/Dot"));
}

TEST_F(ChronicleTest, WhatIsReadToItsEndIsMarkedUntilItsPrizeIsClaimed) {
    auto& chronicles = Get<ChronicleDataManager>();
    auto& marks = Get<ChronicleMarks>();
    marks.AddChronicleChecked("C024");
    auto isMarked = [&] { return marks.IsNewChronicleHero("024"); };
    EXPECT_FALSE(isMarked());
    chronicles.UnlockChronicle("C024", {&chronicles, [&] { chronicles.CompleteSegment("C024", "1", {}); }}, {});
    EXPECT_TRUE(Hand.WaitUntil(isMarked));
    chronicles.ClaimChronicleRewards("C024", {}, {});
    EXPECT_TRUE(Hand.WaitUntil([&] { return !isMarked(); }));
}

TEST_F(ChronicleTest, WhatIsNotFreeAnyMoreShowsItsPrice) {
    OpenStory("038");
    TapSegment(1);
    Hand.Wait(0.5);
    WaitForServer();  // an answer from before would bring the old time back
    Later(TimeSpan::FromDays(7));
    ASSERT_TRUE(Hand.Tap("ChronicleOpening/Night"));
    EXPECT_TRUE(Hand.Tap("Banner/Buttons/Buy"));
}

// However long the player's record is in coming.
TEST_F(ChronicleTest, WhatTheServerHasTakenIsKnownAtOnce) {
    auto& chronicles = Get<ChronicleDataManager>();
    bool isBought = false, isRead = false;
    chronicles.UnlockChronicle("C050",
        {&chronicles,
            [&] {
                isBought = chronicles.IsChronicleUnlocked("C050");
                chronicles.CompleteSegment("C050", "1",
                    {&chronicles, [&](std::shared_ptr<CompleteChronicleResponse>) { isRead = IsDone("C050", "1"); }});
            }},
        {});
    EXPECT_TRUE(Hand.WaitUntil([&] { return isRead; }));
    EXPECT_TRUE(isBought);
}

// Brann's mudra has come as far as it can without the key that lies at the end of his story.
TEST_F(ChronicleTest, AMudraThatNeedsItsKeyLeadsThere) {
    const auto& heroes = Get<PlayerHeroes>().HeroRosters();
    const std::string brann =
        (*std::ranges::find(heroes, "050", [](const auto& hero) { return hero->HeroId; }))->RosterId;
    auto mudra = std::make_shared<Shared::PlayerMudraModel>();
    auto level = std::make_shared<Shared::PlayerMudraLevelState>();
    auto rank = std::make_shared<Shared::PlayerMudraRankState>();
    level->Current = level->Max = 10;
    rank->Current = rank->Max = 3;
    mudra->HeroRosterId = brann;
    mudra->MudraSettingId = "MDR01";
    mudra->States = {level, rank, std::make_shared<Shared::PlayerMudraPowerState>(),
        std::make_shared<Shared::PlayerMudraStatusSlotState>()};
    Get<PlayerBag>().SetMudraToDetail(mudra, brann);
    TapCard(0);  // whoever it is: the popup lies over his page
    Get<Scenes>().Active()->GetAll<MudraDetailPopupUiHandler>().at(0)->ShowMudraDetail(brann);
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Upgrade"));
    ASSERT_TRUE(Hand.Tap("ChroniclePopup/Panel/Buttons/Read"));
    ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Chronicle/Banner"));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("CompendiumPage/Chronicle/Banner/Name"), "One Too Many");
    EXPECT_TRUE(Hand.Tap("Banner/Buttons/Buy"));
}

TEST_F(ChronicleTest, IsToldInThePlayersLanguage) {
    Get<LocalizationManager>().SetLanguage(Language::ID);
    OpenStory("038");
    Begin();
    EXPECT_EQ(Shown("ChronicleOpening/Title"), "Kronik Lisbet");
    ASSERT_TRUE(Hand.WaitFor("Top/Skip/Button"));
    EXPECT_EQ(Shown("Top/Title/Name"), "Ranjang yang Kesembilan");
}

}  // namespace ZVK
