#include "HeroWorld.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/ItemRequests.h"

namespace ZVK {

using Shared::CurrencyType;

// A hero who may have a mudra, and one who is too young for it. The third has a chronicle.
struct MudraScreenTest : HeroWorld {
    MudraScreenTest()
        : HeroWorld({{"041", 15}, {"042", 14}, {"016", 15}}, [](Server::Tables& tables) {
              auto& player = tables.NewPlayer;
              player.Campaign.ChapterId = 4;  // the last one that is written
              player.Campaign.CurrentChapter = "4";
              player.Currency.Currencies = {{CurrencyType::Gold, 1000000}, {CurrencyType::Soul, 10000},
                  {CurrencyType::Seal, 100}, {CurrencyType::Premium, 3}, {CurrencyType::XP, 10000}};
          }) {}
    int Level() { return Item::GetLevel(*Get<PlayerBag>().GetMudra(Get<PlayerHeroes>().HeroRosters()[0]->RosterId)); }
};

TEST_F(MudraScreenTest, GrowsStepByStep) {
    TapCard(1);
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.zividetail_mudra_locked"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.3);
    ASSERT_TRUE(Hand.Tap("Arrows/Left"));
    ASSERT_TRUE(Hand.WaitFor("Right/Mudra/Dot"));

    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    ASSERT_TRUE(Hand.Tap("MudraUnlock/Panel/Ok"));
    ASSERT_TRUE(Hand.WaitFor("MudraDetail/Panel/Evolve"));
    int level = Level();
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Level() == level + 1; }));

    // It opens again by itself. Keeping the bonuses costs more diamonds than there are.
    Hand.Wait(1.5);
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Paper/Close"));
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Keep/Switch"));
    TakeTold();
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    Hand.Wait(0.3);
    EXPECT_EQ(TakeTold(), (Lines{"popup.insufficient_resource_unclaimed"}));
    EXPECT_EQ(Game.Requests("IncreaseMudraLevel"), 1);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No"));

    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Keep/Switch"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    Game.SetMood(Server::Mood::Fine);
    EXPECT_EQ(TakeTold(), (Lines{"popup.mudra_failed"}));
    EXPECT_EQ(Level(), level + 1);

    // One press of the back key leads out of the shop.
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Keep/Switch"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("Shop/Back"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Paper/LevelUp"));
}

// The way back leads to the campaign, to which chronicles belong.
TEST_F(MudraScreenTest, AHighMudraIsEarnedInAChronicle) {
    auto mudra = std::make_shared<Shared::PlayerMudraModel>();
    mudra->HeroRosterId = Get<PlayerHeroes>().HeroRosters()[2]->RosterId;
    mudra->MudraSettingId = "MDR01";
    auto levels = std::make_shared<Shared::PlayerMudraLevelState>();
    levels->Current = levels->Max = 10;
    auto ranks = std::make_shared<Shared::PlayerMudraRankState>();
    ranks->Current = ranks->Max = 3;
    mudra->States = {levels, ranks, std::make_shared<Shared::PlayerMudraPowerState>(),
        std::make_shared<Shared::PlayerMudraStatusSlotState>()};
    Get<PlayerBag>().SetMudraToDetail(mudra, mudra->HeroRosterId);
    TapCard(2);
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Upgrade"));
    ASSERT_TRUE(Hand.Tap("ChroniclePopup/Panel/Close"));
    Hand.Wait(1);
    EXPECT_TRUE(Hand.Find("Episodes/List"));
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Buttons/Episodes/Button"));
    EXPECT_FALSE(Hand.Find("Heroes/Scroll"));
}

TEST_F(MudraScreenTest, ARefusalShowsWhatWasUnlockedElsewhere) {
    TapCard(0);
    Get<MudraRequestManager>().Unlock({Data().PlayerId(), Get<PlayerHeroes>().HeroRosters()[0]->RosterId}, {});
    FinishRequests(*Client);
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    ASSERT_TRUE(Hand.Tap("MudraUnlock/Panel/Ok"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    EXPECT_TRUE(Hand.WaitFor("MudraDetail/Panel/Evolve"));
}

TEST_F(MudraScreenTest, ComesOverNothingAndGoesWithItsHero) {
    TapCard(0);
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    ASSERT_TRUE(Hand.Tap("MudraUnlock/Panel/Ok"));
    ASSERT_TRUE(Hand.Tap("Skills/1"));  // while the hero still celebrates
    Hand.Wait(1.5);
    EXPECT_FALSE(Hand.Find("MudraDetail/Panel"));

    Hand.PressBack();
    for (const char* other : {"Paper/LevelUp", "HeroDetail/View"}) {  // which opens nothing, but ends the clip
        ASSERT_TRUE(Hand.Tap("Right/Mudra"));
        ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
        ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
        ASSERT_TRUE(Hand.Tap(other));
        Hand.Wait(1.5);
        EXPECT_FALSE(Hand.Find("MudraDetail/Panel")) << other;
    }

    Hand.PressBack();  // to the hero's sheet of paper
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    WaitForServer();
    Game.SetMood(Server::Mood::Slow, 1);
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    Get<PlayerHeroes>().RemoveHeroDetail(Get<PlayerHeroes>().HeroRosters()[0]->RosterId);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_TRUE(Hand.WaitFor("Heroes/Scroll"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("MudraDetail/Panel"); }));
    WaitForServer();  // whose answer still comes
}

// Also before the server has heard of the level.
TEST_F(MudraScreenTest, OpensWithTheLevel) {
    TapCard(1);
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    ASSERT_TRUE(Hand.Tap("Right/Mudra"));
    ASSERT_TRUE(Hand.Tap("MudraUnlock/Panel/Ok"));
    EXPECT_TRUE(Hand.WaitFor("MudraDetail/Panel/Evolve"));
    EXPECT_TRUE(Told.empty());

    // After a step it opens again, but not over somebody else.
    ASSERT_TRUE(Hand.Tap("MudraDetail/Panel/Evolve"));
    ASSERT_TRUE(Hand.Tap("MudraEvolve/Panel/Ok"));
    ASSERT_TRUE(Hand.Tap("Arrows/Left"));
    Hand.Wait(2);
    EXPECT_EQ(Game.Requests("IncreaseMudraLevel"), 1);
    EXPECT_FALSE(Hand.Find("MudraDetail/Panel"));
}

}  // namespace ZVK
