#include "HeroWorld.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/tutorial/TutorialManager.h"
#include "heroes/AltarDataManager.h"
#include "hub/MainMenuController.h"
#include "views/ZiviListView.h"

namespace ZVK {

// Four of "050" make a "083".
struct AscensionTest : HeroWorld {
    AscensionTest() : HeroWorld({{"050", 12}, {"050", 1}, {"050", 1}, {"050", 1}, {"050", 1}, {"038", 1}}) {}

    void SetUp() override {
        HeroWorld::SetUp();
        Get<TutorialManager>().BeginTutorial();  // a lesson about other things hides no recipe
        Get<Scenes>().Active()->GetAll<MainMenuController>().at(0)->ShowSubMenu(SubMenu::Ascension, true);
        Hand.Wait(0.5);
        Get<TutorialManager>().EndTutorial();
    }
    // The cards of a list, without its template.
    std::vector<ZiviListView*> Cards(std::string_view list) {
        std::vector<ZiviListView*> cards;
        for (const auto& card : Hand.Find(list)->Children())
            if (card->IsActive()) cards.push_back(card->Get<ZiviListView>());
        return cards;
    }
    void TapCard(std::string_view list, size_t place) {
        Hand.TapAt(Cards(list).at(place)->Object().ScreenArea().Center());
        Hand.Wait(0.3);
    }
    void Pick(std::string_view slot, std::initializer_list<size_t> places) {
        ASSERT_TRUE(Hand.Tap(slot));
        Hand.Wait(0.3);
        for (size_t place : places) TapCard("Materials/Panel/Scroll/Cards", place);
    }
};

TEST_F(AscensionTest, SeveralHeroesBecomeOne) {
    const char* recipes = "Ascension/List/Scroll/Cards";
    ASSERT_GT(Cards(recipes).size(), 1u);
    ASSERT_EQ(Cards(recipes).at(0)->Id(), "083");  // the only one that can be made stands first
    EXPECT_TRUE(Cards(recipes)[0]->Notification->IsActive());
    EXPECT_FALSE(Cards(recipes)[1]->Notification->IsActive());
    TapCard(recipes, 1);
    Hand.PressBack();  // given up, it leaves no places in the next one
    Hand.Wait(0.5);
    TapCard(recipes, 0);
    TapCard(recipes, 1);  // the others rest
    EXPECT_EQ(Get<AltarDataManager>().CurrentFusionGoal()->HeroId, "083");

    Get<PlayerHeroes>().LockedHeroes = {Get<PlayerHeroes>().HeroRosters()[4]->RosterId};
    Pick("Slots/1", {0, 1});  // one is enough
    EXPECT_EQ(Shown("Materials/Panel/Count"), "1/1");
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);
    EXPECT_FALSE(Hand.Find("Ascension/Fuse"));
    Pick("Slots/2", {0, 1, 1, 3});  // taken back, and one that is locked
    EXPECT_EQ(TakeTold(), (Lines{"popup.locked_zivi"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.3);
    EXPECT_EQ(Shown("Materials/Panel/Count"), "1/3");
    EXPECT_EQ(Cards("Materials/Panel/Scroll/Cards").size(), 4u);  // without the first place's
    for (size_t place : {1, 2}) TapCard("Materials/Panel/Scroll/Cards", place);
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);

    ASSERT_TRUE(Hand.Tap("Ascension/Fuse"));
    ASSERT_TRUE(Hand.Tap("AscensionQuestion/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    TapCard(recipes, 0);  // nothing holds up a fusion
    ASSERT_TRUE(Hand.WaitFor("AscensionResult/Panel/Done"));
    ASSERT_EQ(Get<PlayerHeroes>().HeroRosters().size(), 3u);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().back()->HeroId, "083");
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().back()->Level, 12);
    ASSERT_TRUE(Hand.Tap("AscensionResult/Panel/Done"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Get<AltarDataManager>().CurrentFusionGoal());
    EXPECT_FALSE(Cards(recipes)[0]->Notification->IsActive());
    EXPECT_EQ(Cards(recipes).size(), Get<AltarDataManager>().FusionRecipeList().size());
    TapCard(recipes, 0);
    ASSERT_TRUE(Hand.Tap("Ascension/Back"));
    EXPECT_TRUE(Hand.WaitFor("Base/Entries"));
    Get<Scenes>().Active()->GetAll<MainMenuController>().at(0)->ShowSubMenu(SubMenu::Ascension, true);
    EXPECT_FALSE(Hand.Find("Ascension/Head/View"));  // nobody is chosen any more
}

TEST_F(AscensionTest, TellsWhatIsLostWithThem) {
    auto mudra = std::make_shared<Shared::PlayerMudraModel>();
    auto level = std::make_shared<Shared::PlayerMudraLevelState>();
    level->Current = 2;
    mudra->States = {level};
    TapCard("Ascension/List/Scroll/Cards", 0);
    Pick("Slots/1", {0});
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);
    Pick("Slots/2", {0, 1, 2});
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);
    const auto& sets = Get<AltarDataManager>().FusionMaterialSetList();
    auto idOf = [&sets](size_t set, size_t place) { return sets[set].HeroMaterialList[place]->RosterId; };
    // The mudra of the hero who rises goes on, and so does one place in the party.
    for (const auto& [place, party, question] :
        {std::tuple(0, PlayerMemory::Ids{idOf(1, 0)}, "These heroes become one."),
            {0, {idOf(1, 0), idOf(1, 2)}, "They become one. Your party gets smaller."},
            {1, {idOf(0, 0)}, "They become one. A grown mudra is lost."},
            {1, {idOf(0, 0), idOf(1, 2)}, "They become one. Your party gets smaller, and a grown mudra is lost."}}) {
        Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, party);
        Get<PlayerBag>().SetMudraToDetail(mudra, idOf(place, 0));
        ASSERT_TRUE(Hand.Tap("Ascension/Fuse"));
        Hand.Wait(0.5);
        EXPECT_EQ(Shown("AscensionQuestion/Panel/Text"), question);
        Hand.PressBack();
        Hand.Wait(0.5);
    }
}

TEST_F(AscensionTest, WhoIsGoneLeavesTheRecipe) {
    auto lost = std::make_shared<Shared::HeroRosterData>(*Get<PlayerHeroes>().HeroRosters()[1]);
    lost->RosterId = "only here";
    Get<PlayerHeroes>().UpdateHeroDetail(lost);
    TapCard("Ascension/List/Scroll/Cards", 0);
    Pick("Slots/1", {0});
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);
    Pick("Slots/2", {0, 1, 4});
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);
    ExpectErrorLine("Fuse Failed");
    ASSERT_TRUE(Hand.Tap("Ascension/Fuse"));
    ASSERT_TRUE(Hand.Tap("AscensionQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.synth_failed"}));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Slots/2/Count") == "2/3"; }));
    WaitForServer();  // each of its corrections makes the cards anew
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("AscensionQuestion/Panel") || Hand.Find("Ascension/Fuse"));
    Pick("Slots/2", {2});  // another one takes the place
    EXPECT_EQ(Shown("Materials/Panel/Count"), "3/3");
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Accept"));
    Hand.Wait(0.4);

    LendElsewhere({1, 2, 5});
    ExpectErrorLine("Fuse Failed");
    ASSERT_TRUE(Hand.Tap("Ascension/Fuse"));
    ASSERT_TRUE(Hand.Tap("AscensionQuestion/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Slots/2/Count") == "1/3"; }));
}

TEST_F(AscensionTest, BackFirstGivesUpTheRecipe) {
    TapCard("Ascension/List/Scroll/Cards", 0);
    Pick("Slots/1", {});
    ASSERT_TRUE(Hand.Tap("Materials/Panel/Close"));
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Get<AltarDataManager>().CurrentFusionGoal());
    ASSERT_TRUE(Hand.Tap("Filters/Moon"));
    EXPECT_FALSE(Hand.Find("Ascension/List/Nobody"));
    for (ZiviListView* card : Cards("Ascension/List/Scroll/Cards"))
        EXPECT_EQ(Get<IHeroFrontLibrary>().TryGetHeroFrontData(card->Id())->HeroData.Faction, Hero::FactionType::Moon);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Base/Entries"));
}

}  // namespace ZVK
