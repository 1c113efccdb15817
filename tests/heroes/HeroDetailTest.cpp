#include "HeroWorld.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Animator.h"
#include "engine/Json.h"
#include "engine/Lifecycle.h"
#include "engine/Pointer.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameClock.h"
#include "heroes/ZiviDetailCharacterView.h"
#include "heroes/ZiviDetailNotifManager.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "records/HeroDefinitions.h"

namespace ZVK {

using Shared::CurrencyType;

struct HeroDetailTest : HeroWorld {
    HeroDetailTest()
        : HeroWorld({{"069", 29}, {"050", 12}, {"038", 1}}, [](Server::Tables& tables) {
              tables.NewPlayer.Currency.Currencies = {
                  {CurrencyType::Gold, 20000}, {CurrencyType::XP, 10000}, {CurrencyType::Soul, 30}};
              tables.NewPlayer.Inventory.Items = {
                  {"WPN01", 1}, {"WPN03", 1}, {"CAP02", 1}, {"SHA0069", 3}, {"SKN0691", 1}};
              tables.SkinStores.resize(3);  // with Faelyn's, whatever the month
          }) {}

    void SetUp() override {
        HeroWorld::SetUp();
        OpenHero(1);  // Brann, level 12
    }
    void OpenHero(size_t place) {
        TapCard(place);
        ASSERT_TRUE(Hand.WaitFor("HeroDetail/Paper"));
        Screen = Get<Scenes>().Active()->GetAll<ZiviDetailUiHandler>().at(0);
    }
    std::string Level() { return Shown("Paper/Level"); }
    Ref<ZiviDetailUiHandler> Screen;
};

TEST_F(HeroDetailTest, ManyLevelsAreOneRequest) {
    EXPECT_EQ(Shown("Head/Name"), "Brann");
    EXPECT_EQ(Level(), "Level 12<size=24> / 30</size>");
    std::vector<std::string> levels;
    Get<SignalManager>().Subscribe<ZiviLevelUpSignal>(
        &Get<SignalManager>(), [&levels](const ZiviLevelUpSignal& signal) { levels.push_back(signal.ActionLabel); });
    int gold = Data().GetCurrency(CurrencyType::Gold);
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    EXPECT_EQ(levels, (Lines{"13", "14", "15"}));
    EXPECT_EQ(Level(), "Level 15<size=24> / 30</size>");
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), gold - 638 - 705 - 774);
    EXPECT_EQ(Game.Requests("HeroLevelUp"), 0);
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[1]->Level == 15; }));
    EXPECT_EQ(Game.Requests("HeroLevelUp"), 1);

    // Those that come while a request is on its way are sent after it.
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    Get<Lifecycle>().Paused(true);
    Hand.Find("Paper/LevelUp")->Get<Button>()->Clicked();
    EXPECT_EQ(Level(), "Level 17<size=24> / 30</size>");
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[1]->Level == 17; }));
    EXPECT_EQ(Level(), "Level 17<size=24> / 30</size>");
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), gold - 638 - 705 - 774 - 844 - 916);
    EXPECT_EQ(Game.Requests("HeroLevelUp"), 3);
}

TEST_F(HeroDetailTest, RefusedLevelsAreTakenBack) {
    int gold = Data().GetCurrency(CurrencyType::Gold), experience = Data().GetCurrency(CurrencyType::XP);
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    Get<Lifecycle>().Paused(true);
    Hand.Find("Paper/LevelUp")->Get<Button>()->Clicked();  // added while the other is on its way
    EXPECT_EQ(Level(), "Level 14<size=24> / 30</size>");
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), (Lines{"popup.not_done"}));
    EXPECT_EQ(Level(), "Level 12<size=24> / 30</size>");
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), gold);
    EXPECT_EQ(Data().GetCurrency(CurrencyType::XP), experience);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.3);
    Hand.PressBack();  // nothing waits any more
    EXPECT_TRUE(Hand.WaitFor("Heroes/Scroll"));
}

TEST_F(HeroDetailTest, LevelsOutliveTheWindow) {
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    Get<Lifecycle>().Paused(true);
    Hand.Find("Paper/LevelUp")->Get<Button>()->Clicked();
    FinishRequests(*Client);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters()[1]->Level, 14);
    EXPECT_EQ(Game.Requests("HeroLevelUp"), 2);

    Screen->Hero()->SetRank(50);  // beyond the tables
    Screen->UpdateLevelUp();
    EXPECT_FALSE(Hand.Find("Paper/LevelUp") || Hand.Find("Paper/RankUp"));
}

TEST_F(HeroDetailTest, ACorrectionReachesTheOpenHero) {
    Get<PlayerHeroes>().HeroRosters()[1]->Level = 20;
    Screen->Hero()->SetLevel(20);
    Data().AddCurrencies(CurrencyType::XP, 100000);
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    EXPECT_EQ(Level(), "Level 21<size=24> / 30</size>");
    int paid = 20000 - Data().GetCurrency(CurrencyType::Gold);
    Data().ReloadPlayerData();
    // What the server hasn't heard of yet outlives it.
    ASSERT_TRUE(Hand.WaitUntil([this] { return Level() == "Level 13<size=24> / 30</size>"; }, 0.9));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 20000 - paid);
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PlayerHeroes>().HeroRosters()[1]->Level == 13; }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 20000 - 638);
    EXPECT_EQ(Screen->Hero(), Get<PlayerHeroes>().HeroFrontDetails[Get<PlayerHeroes>().HeroRosters()[1]->RosterId]);
}

TEST_F(HeroDetailTest, FractionsOfStatsAreReadable) {
    Screen->Hero()->SetMudraStats({{Hero::StatusModifierType::CriticalRate, (0.02f + 0.002f * 3) * 100}});
    ASSERT_TRUE(Hand.Tap("Paper/Stats"));
    EXPECT_EQ(Shown("CriticalRate/Value"), "2.6%");
}

TEST_F(HeroDetailTest, HeroesOfALaterVersionStayClosed) {
    auto later = std::make_shared<Shared::HeroRosterData>();
    later->HeroId = later->RosterId = "999";
    auto& heroes = Get<PlayerHeroes>().HeroRosters();
    heroes.push_back(later);
    std::swap(heroes[2], heroes[3]);
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Head/Name") == "Lisbet"; }));
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    ASSERT_TRUE(Hand.WaitFor("Heroes/Scroll"));
    Hand.Wait(0.5);
    TakeTold();
    TapCard(3);
    EXPECT_EQ(TakeTold(), (Lines{"popup.unknown_zivi"}));
    EXPECT_FALSE(Hand.Find("HeroDetail/Paper"));
}

TEST_F(HeroDetailTest, AHoldEndsWhenTheWindowGoesOrSomethingOpens) {
    Vector2 button = Hand.Find("Paper/LevelUp")->ScreenArea().Center();
    auto& pointer = Get<Pointer>();
    pointer.Press(button);
    Hand.Wait(0.4);
    Get<Lifecycle>().Focused(false);  // nobody tells that the mouse was let go elsewhere
    int reached = Screen->Hero()->Level();
    EXPECT_GT(reached, 12);
    Hand.Wait(0.5);
    pointer.Release(button);
    EXPECT_EQ(Screen->Hero()->Level(), reached);
    for (const char* other : {"Arrows/Right", "Left/Head"}) {  // the next hero, and a list over this one
        pointer.Press(button, 1);
        ASSERT_TRUE(Hand.Tap(other));
        Hand.Wait(0.3);
        int level = Screen->Hero()->Level();
        Hand.Wait(0.5);
        pointer.Release(button, 1);
        EXPECT_EQ(Screen->Hero()->Level(), level) << other;
    }
}

TEST_F(HeroDetailTest, HoldingRaisesOnUpToTheLimit) {
    Vector2 button = Hand.Find("Paper/LevelUp")->ScreenArea().Center();
    auto& pointer = Get<Pointer>();
    auto hold = [&](double seconds) {
        int before = Screen->Hero()->Level();
        pointer.Press(button);
        Hand.Wait(seconds);
        pointer.Release(button);
        return Screen->Hero()->Level() - before;
    };
    int steps = hold(1);
    EXPECT_GE(steps, 8);
    EXPECT_LE(steps, 10);
    EXPECT_EQ(hold(0.1), 1);  // which is a tap
    Hand.Wait(1.5);
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    Hand.Wait(0.5);
    OpenHero(0);  // level 29
    hold(1.5);
    EXPECT_EQ(Level(), "Level 30<size=24> / 30</size>");
    EXPECT_FALSE(Hand.Find("Paper/LevelUp"));
    EXPECT_TRUE(Hand.Find("Paper/RankUp"));

    // With gold for one more level he gets that, and is told once that it is gone.
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));
    ASSERT_TRUE(Hand.WaitFor("Paper/LevelUp"));
    Data().RemoveCurrencies(CurrencyType::Gold, Data().GetCurrency(CurrencyType::Gold) - 2000);
    EXPECT_EQ(hold(1), 1);
    ASSERT_EQ(Told.size(), 1u);
    EXPECT_TRUE(Told[0].starts_with("popup.insufficient_resource"));  // the quests may hold some by now
}

// Two clips that stretch the same thing at once would make giants of all heroes.
TEST_F(HeroDetailTest, WhoIsLookedAtWhileHeGrowsKeepsHisSize) {
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    for (int i = 0; i < 2; ++i) {  // alone, and back again
        ASSERT_TRUE(Hand.Tap("HeroDetail/View"));
        Hand.Wait(0.5);
    }
    EXPECT_EQ(Hand.Find("Stage/Figure")->Scale().X, 1);
}

TEST_F(HeroDetailTest, LeavingWaitsForTheServer) {
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Shown("Head/Name") == "Lisbet"; }));
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters()[1]->Level, 13);
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));  // after the last comes the first
    ASSERT_TRUE(Hand.WaitUntil([&] { return Shown("Head/Name") == "Faelyn"; }));
    ASSERT_TRUE(Hand.Tap("Arrows/Left"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Shown("Head/Name") == "Lisbet"; }));

    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Heroes/Scroll"));
    EXPECT_EQ(Game.Requests("HeroLevelUp"), 2);
    EXPECT_TRUE(Hand.WaitFor("Footer/Tabs"));
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters()[2]->Level, 2);
}

TEST_F(HeroDetailTest, WhatIsMissingIsTold) {
    Data().RemoveCurrencies(CurrencyType::XP, 9990);
    Screen->UpdateLevelUp();
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.insufficient_resource"}));
    EXPECT_EQ(Level(), "Level 12<size=24> / 30</size>");
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));  // the general store opens later in the story
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Find("HeroDetail/Paper"));
    EXPECT_TRUE(Shown("Costs/Experience/Amount").starts_with("<color"));
    Data().AddRewards({std::make_shared<Shared::CurrencyRewardItem>(CurrencyType::XP, 5000)});
    EXPECT_FALSE(Shown("Costs/Experience/Amount").starts_with("<color"));
}

// The chest holds gold and experience, the quests also the souls for a hero of level 10.
TEST_F(HeroDetailTest, PlacesAreNamedForWhatTheyHold) {
    Data().Player().Campaign.CurrentChapter = "2";
    Data().Player().Campaign.CurrentSegment = "1";
    Data().Player().PassiveIncome.LastClaim = Get<GameClock>().UtcNow() - TimeSpan::FromHours(8);
    std::string place;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ShowPopupSignal>(
        &signals, [&](const ShowPopupSignal& signal) { place = signal.TagDictionary.at("Place"); });
    Data().RemoveCurrencies(CurrencyType::XP, 9990);
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    EXPECT_EQ(place, "the chest");
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No"));
    Data().RemoveCurrencies(CurrencyType::Soul, 30);
    Screen->Hero()->SetLevel(30);
    Screen->UpdateLevelUp();
    ASSERT_TRUE(Hand.Tap("Paper/RankUp"));
    EXPECT_EQ(place, "your quests");
}

TEST_F(HeroDetailTest, WhatIsMissingComesOneAfterTheOther) {
    auto* notices = Get<Scenes>().Active()->GetAll<ZiviDetailNotifManager>().at(0);
    auto count = [notices] {
        return std::ranges::count_if(notices->Object().Children(), [](const auto& each) { return each->IsActive(); });
    };
    notices->ShowZiviDetailInsufficientResourceNotif({CurrencyType::XP, CurrencyType::Gold, CurrencyType::Soul});
    EXPECT_EQ(count(), 1);
    EXPECT_TRUE(Hand.Find("Notices/Missing/Gold"));
    Hand.Wait(0.6);
    EXPECT_EQ(count(), 3);
    notices->ShowZiviDetailInsufficientResourceNotif(std::vector(5, CurrencyType::XP));
    EXPECT_TRUE(Hand.WaitUntil([&] { return count() == 6; }));
    EXPECT_TRUE(Hand.WaitUntil([&] { return count() == 0; }));
}

TEST_F(HeroDetailTest, ANewRankOpensASkill) {
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    Hand.Wait(0.5);
    OpenHero(0);
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    ASSERT_TRUE(Hand.Tap("Paper/RankUp"));  // sends the level first
    ASSERT_TRUE(Hand.WaitFor("RankUp/Panel/Rows"));
    EXPECT_EQ(Shown("RankUp/Panel/Rows/Level/Now"), "30");
    EXPECT_EQ(Shown("RankUp/Panel/Rows/Level/Then"), "40");
    EXPECT_FALSE(Hand.Find("RankUp/Panel/Skill"));  // the third comes with the second rank
    int attack = Screen->Hero()->PrimaryStat().Attack;
    ASSERT_TRUE(Hand.Tap("RankUp/Panel/Buttons/No"));
    ASSERT_TRUE(Hand.Tap("Paper/RankUp"));
    ASSERT_TRUE(Hand.Tap("RankUp/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Level() == "Level 30<size=24> / 40</size>"; }));
    EXPECT_GT(Screen->Hero()->PrimaryStat().Attack, attack);
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Soul), 10);
    EXPECT_TRUE(Hand.Tap("Paper/LevelUp"));
    auto hasStar = [this](const char* rank) { return Hand.Find(rank)->Find("Star")->Get<Image>()->IsEnabled(); };
    EXPECT_TRUE(hasStar("Ranks/1") && !hasStar("Ranks/2"));
    EXPECT_TRUE(Screen->Object().Find("Paper/RankUp")->Get<Button>()->IsInteractable());  // for the next one
}

TEST_F(HeroDetailTest, WearsTheBestOfTheBag) {
    auto worn = [this](Hero::EquipSlotType slot) { return Screen->Hero()->GetEquipment(slot); };
    ASSERT_TRUE(Hand.Tap("Paper/Equip"));
    ASSERT_TRUE(Hand.WaitFor("Left/Weapon/Item"));
    EXPECT_EQ(worn(Hero::EquipSlotType::Weapon), "WPN03");
    EXPECT_EQ(worn(Hero::EquipSlotType::Head), "CAP02");
    EXPECT_EQ(worn(Hero::EquipSlotType::Leg), "");
    EXPECT_EQ(Data().GetItemCount("WPN03"), 0);
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Paper/Equip"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.nothing_better"}));
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("Paper/Unequip"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), (Lines{"popup.not_done"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Left/Head/Item/Root"));
    ASSERT_TRUE(Hand.Tap("EquipmentDetail/Panel/Buttons/Remove"));
    ASSERT_TRUE(Hand.Tap("Paper/Unequip"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return worn(Hero::EquipSlotType::Weapon).empty(); }));
    EXPECT_FALSE(Hand.Find("Left/Weapon/Item"));
    EXPECT_EQ(Data().GetItemCount("WPN03"), 1);
    EXPECT_EQ(Game.Requests("BulkEquip"), 1);

    ASSERT_TRUE(Hand.Tap("Paper/Unequip"));
    EXPECT_TRUE(Hand.WaitFor("TimedNotice/Panel"));
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("TimedNotice/Panel")) << "it spoke of another hero";
}

TEST_F(HeroDetailTest, ALevelThatIsConfirmedInBetweenLeavesWhatIsWorn) {
    auto stats = [](const Hero::HeroFrontDetail& hero) { return WriteJson(hero.HeroDetail->BattleStat); };
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    Hand.Wait(0.7);  // soon the level is sent, however busy the machine
    Game.SetMood(Server::Mood::Slow, 1);
    ASSERT_TRUE(Hand.Tap("Paper/Equip"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PlayerHeroes>().HeroRosters()[1]->Level == 13; }));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Data().GetItemCount("WPN03") == 0; }));
    EXPECT_EQ(Screen->Hero()->Level(), 13);
    EXPECT_EQ(Data().GetItemCount("WPN01"), 1);
    std::string shown = stats(*Screen->Hero());
    Data().ReloadPlayerData();
    FinishRequests(*Client);
    EXPECT_EQ(shown, stats(*Screen->Hero()));
    EXPECT_EQ(Screen->Hero()->GetEquipment(Hero::EquipSlotType::Weapon), "WPN03");
    ASSERT_TRUE(Hand.Tap("Arrows/Right"));
    ASSERT_TRUE(Hand.Tap("Paper/Equip"));  // the next hero gets what is left
    EXPECT_TRUE(Hand.WaitUntil([this] { return Data().GetItemCount("WPN01") == 0; }));
}

TEST_F(HeroDetailTest, APieceThatIsGoneLeavesTheOpenList) {
    Data().RemoveItems("WPN01", 1);
    Data().RemoveItems("WPN03", 1);
    Data().AddItems("WPN02", 1);
    ASSERT_TRUE(Hand.Tap("Left/Weapon"));
    ASSERT_TRUE(Hand.Tap("Content/Row/Equip"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.equip_failed"}));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Content/Row/Equip"));  // one that the server knows of
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Screen->Hero()->GetEquipment(Hero::EquipSlotType::Weapon).empty(); }));
}

TEST_F(HeroDetailTest, EquipmentIsChosenFromWhatFits) {
    ASSERT_TRUE(Hand.Tap("Left/Weapon"));
    ASSERT_TRUE(Hand.WaitFor("EquipmentList/Panel/Bare"));
    Hand.Wait(0.3);
    std::string names;
    for (const auto& row : Hand.Find("EquipmentList/Panel/Scroll/Content")->Children())
        if (row->IsActive()) names += row->Find("Name")->Get<Text>()->Value() + ", ";
    EXPECT_EQ(names, "Wick Trimmer, Ember Axe, ");
    ASSERT_TRUE(Hand.Tap("Content/Row/Equip"));  // the first that can be reached
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Screen->Hero()->GetEquipment(Hero::EquipSlotType::Weapon).empty(); }));
    std::string worn = Screen->Hero()->GetEquipment(Hero::EquipSlotType::Weapon);
    EXPECT_EQ(Data().GetItemCount(worn), 0);
    Hand.Wait(0.6);

    ASSERT_TRUE(Hand.Tap("Left/Weapon/Item/Root"));
    EXPECT_TRUE(Hand.WaitFor("EquipmentDetail/Panel/Bonus"));
    ASSERT_TRUE(Hand.Tap("EquipmentDetail/Panel/Paper/Close"));
    ASSERT_TRUE(Hand.Tap("Left/Weapon/Item/Root"));
    ASSERT_TRUE(Hand.Tap("EquipmentDetail/Panel/Buttons/Change"));
    ASSERT_TRUE(Hand.Tap("EquipmentList/Panel/Worn/Slot/Root"));
    ASSERT_TRUE(Hand.Tap("EquipmentDetail/Panel/Buttons/Remove"));
    EXPECT_TRUE(Hand.WaitFor("EquipmentList/Panel/Bare"));
    EXPECT_EQ(Data().GetItemCount(worn), 1);
    Hand.Wait(0.3);
    ASSERT_TRUE(Hand.Tap("EquipmentList/Panel/Close"));
    Hand.Wait(0.3);
    EXPECT_TRUE(Hand.Tap("Paper/LevelUp"));
    EXPECT_FALSE(Hand.Find("Left/Weapon/Item"));
    ASSERT_TRUE(Hand.Tap("Left/Head") && Hand.WaitFor("Content/Row/Name"));
    EXPECT_EQ(Shown("Content/Row/Name"), "Gate Helm");
}

TEST_F(HeroDetailTest, TheLockIsTheServers) {
    ASSERT_TRUE(Hand.Tap("HeroDetail/Lock"));
    ASSERT_TRUE(Hand.WaitFor("Lock/Locked"));
    ASSERT_TRUE(Hand.Tap("HeroDetail/Lock"));
    ASSERT_TRUE(Hand.WaitFor("Lock/Unlocked"));
    EXPECT_EQ(Game.Requests("LockHero") + Game.Requests("UnlockHero"), 2);

    // Alone, the hero fills the screen; the back key brings the paper back first.
    ASSERT_TRUE(Hand.Tap("HeroDetail/View"));
    Hand.Wait(0.5);
    EXPECT_GT(Hand.Find("HeroDetail/Paper")->ScreenArea().Y, 1280);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_LT(Hand.Find("HeroDetail/Paper")->ScreenArea().Y, 700);
}

TEST_F(HeroDetailTest, SkinsAreTriedOnAndWorn) {
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    Hand.Wait(0.5);
    OpenHero(0);
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Wardrobe/Equip"));
    EXPECT_GT(Hand.Find("HeroDetail/Paper")->ScreenArea().Y, 1280);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Next"));
    ASSERT_TRUE(Hand.Tap("HeroDetail/View"));
    Hand.Wait(0.5);
    EXPECT_TRUE(Shown("Tale/Illustrator").starts_with("Illustration: "));
    Hand.PressBack();
    Hand.Wait(0.5);
    TakeTold();
    Hand.PressBack();  // it is only looked at
    Hand.Wait(0.3);
    EXPECT_EQ(TakeTold(), (Lines{"popup.unsaved_skin_config_owned"}));
    ASSERT_TRUE(Hand.Tap("HardQuestion/Panel/Buttons/No"));
    Hand.Wait(0.3);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Equip"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin == "SKN0691"; }));
    EXPECT_EQ(Screen->Hero()->CurrentSkinVisualAssetId, "FaelynScout");
    EXPECT_TRUE(Screen->Object().Find("Illustration")->IsActive());
    EXPECT_EQ(Data().GetItemCount("SKN0691"), 0);
    ASSERT_TRUE(Hand.Tap("Skins/Skin/Item"));  // the usual look
    ASSERT_TRUE(Hand.Tap("Wardrobe/Equip"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin.empty(); }));
    ASSERT_TRUE(Hand.Tap("Wardrobe/Next"));
    ASSERT_TRUE(Hand.Tap("Wardrobe/Equip"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin == "SKN0691"; }));
    ASSERT_TRUE(Hand.Tap("Wardrobe/Unequip"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<PlayerHeroes>().HeroRosters()[0]->Skin.empty(); }));
    Hand.Wait(0.6);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_LT(Hand.Find("HeroDetail/Paper")->ScreenArea().Y, 700);
}

TEST_F(HeroDetailTest, APoseHasItsEffectFromTheStart) {
    auto& hero = *Get<Scenes>().Active()->GetAll<ZiviDetailCharacterView>().at(0);
    AppearanceInfo look;
    look.InteractiveZiviInfo.IdleVFX = "heroes/pose-embers";
    look.InteractiveZiviInfo.AttackVFX = "heroes/pose-flames";
    size_t before = hero.Object().Children().size();
    hero.InitZiviPreview(look, Get<Pictures>().Get("star"), nullptr);
    EXPECT_TRUE(hero.Object().Find("Picture")->Get<Image>()->Shown);
    ASSERT_EQ(hero.Object().Children().size(), before + 2);
    EXPECT_TRUE(hero.Object().Children()[before]->IsActive());
    EXPECT_FALSE(hero.Object().Children()[before + 1]->IsActive());

    // Whoever was hidden for a while has it again, and breathes.
    hero.Object().SetActive(false);
    Hand.Wait(0.1);
    hero.Object().SetActive(true);
    Hand.Wait(0.1);
    ASSERT_EQ(hero.Object().Children().size(), before + 2);
    EXPECT_TRUE(hero.Object().Children()[before]->IsActive());
    EXPECT_FALSE(hero.Object().Get<Animator>()->CurrentState() == "Still");
}

TEST_F(HeroDetailTest, ASkinIsBoughtWhereSkinsAre) {
    Data().RemoveItems("SKN0691", 1);
    ASSERT_TRUE(Hand.Tap("Arrows/Left"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Head/Name") == "Faelyn"; }));
    ASSERT_TRUE(Hand.Tap("Right/Skin"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Wardrobe/Next"));
    EXPECT_EQ(Shown("Wardrobe/Equip/Label"), "Buy");
    ASSERT_TRUE(Hand.Tap("Wardrobe/Equip"));
    ASSERT_TRUE(Hand.WaitFor("Shop/Scroll"));
    EXPECT_FALSE(Hand.Find("Shop/Shelves"));  // skins have none
    ASSERT_TRUE(Hand.Tap("Shop/Back"));
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("SkinRedirect/Panel/Buttons/Yes"));  // the same way from the question
    ASSERT_TRUE(Hand.WaitFor("Shop/Scroll"));
    Data().AddRewards({std::make_shared<Shared::GameItemRewardItem>("SKN0691", 1)});
    ASSERT_TRUE(Hand.Tap("Shop/Back"));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("Wardrobe/Equip/Label"), "Wear");
    TakeTold();
    Hand.PressBack();
    EXPECT_EQ(TakeTold(), (Lines{"popup.unsaved_skin_config_owned"}));
}

}  // namespace ZVK
