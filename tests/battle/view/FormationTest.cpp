// The party is put together, and the battle is left again.

#include "BattleClient.h"
#include "battle/BattleFormationData.h"
#include "battle/BattleRestrictionData.h"
#include "battle/TeamPresets.h"
#include "battle/view/BattleBackgroundManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "battle/view/FormationDragHandler.h"
#include "battle/view/SelectBoxHandler.h"
#include "data/heroes/LentHeroes.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "engine/Camera.h"
#include "engine/Lifecycle.h"
#include "engine/Pointer.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/World.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "modes/labyrinth/LabyrinthDataManager.h"
#include "records/Rewards.h"
#include "simulation/Exploration.h"

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

struct FormationTest : BattleClient {
    int Closed = 0;
    std::vector<std::string> Heroes;  // of the player

    // Against weak opponents, and with nobody in the party.
    void SetUp() override {
        for (const auto& [rosterId, detail] : Get<PlayerHeroes>().HeroFrontDetails) Heroes.push_back(rosterId);
        Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Tower,
                                           .ReturnScreen = "Main",
                                           .OnBattleClose = {&Get<BattleManager>(), [this] { ++Closed; }}});
        ASSERT_EQ(State(), BattleScreenController::State::Select);
        Run(180);
    }
    const std::vector<std::string>& Party() { return Get<BattleFormationData>().TempPlayerParty; }
    Vector2 ChestOf(int slot) { return PlaceOf(slot) - Vector2(0, 60); }
    Vector2 PlaceOf(int slot, float height = 2) {
        Vector3 place = InScene<PositionMarker>().GetCharacterParent(slot)->WorldPosition();
        Vector3 onScreen = InScene<BattleCameraHandler>().MainCamera()->WorldToScreen(place + Vector3(0, height, 0));
        return {onScreen.X, onScreen.Y};
    }
    // One finger drags a hero there and stays.
    void Hold(int from, int to) {
        Get<Pointer>().Press(PlaceOf(from), 1);
        for (int slot : {from, to}) {
            Get<Pointer>().Move(PlaceOf(slot), 1);
            Run(30);
        }
    }
    // Who stands in each slot, by the figures on the field.
    std::string Figures() {
        std::string shown;
        for (int slot = 0; slot < SlotCount; ++slot) {
            SceneObject* place = InScene<PositionMarker>().GetCharacterParent(slot);
            for (const auto& child : place->Children())
                if (auto* avatar = child->Get<BattleAvatar>(); avatar && !avatar->SelectionId.empty())
                    shown += Format(
                        "{}:{} ", slot, std::find(Heroes.begin(), Heroes.end(), avatar->SelectionId) - Heroes.begin());
        }
        return shown;
    }
};

TEST_F(FormationTest, ACloseUpThatBeginsInAShakeEndsWhereTheCameraWas) {
    auto& camera = InScene<BattleCameraHandler>();
    SceneObject& zoom = *camera.Object().Find("Container/Zoom");
    Vector3 home = zoom.Position();
    camera.ShakeCameraCustom({.shakeDuration = 0.5f});
    Run(10);
    bool isBack = false;
    camera.SkillZoomSequenceToPosition({}, 1, {&camera, [&isBack] { isBack = true; }});
    Run(300);
    EXPECT_TRUE(isBack);
    EXPECT_EQ(zoom.Position(), home);
}

TEST_F(FormationTest, ItsLandscapeFillsEveryWindow) {
    auto& background = InScene<BattleBackgroundManager>();
    Ref<SceneObject> first = background.Landscape();
    float width = first->Scale().X;
    SdlGraphics wide(96, 128);
    Get<Screen>().SetCanvas(wide.Screen());
    Run(1);
    EXPECT_GT(first->Scale().X, width * 1.3f);
    background.InitBattleBackground("battle/stage");
    EXPECT_FALSE(first);
    ASSERT_TRUE(background.Landscape()->IsActiveInHierarchy());
    EXPECT_GT(background.Landscape()->Scale().X, width * 1.3f);
}

TEST_F(FormationTest, AHeroMovesOnlyWithinTheParty) {
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    InScene<BattleSelection>().InvokeSelection(Heroes[1]);
    Run(60);
    Look("formation");
    ASSERT_EQ(Figures(), "0:0 1:1 ");
    struct {
        int From, To;
        const char* After;
    } drags[] = {
        {0, 11, "0:0 1:1 "},  // a free place of the other side
        {0, 6, "0:0 1:1 "},   // an opponent
        {0, 4, "1:1 4:0 "},   // a free place
        {1, 4, "1:0 4:1 "},   // another hero
    };
    for (const auto& drag : drags) {
        Hand.Drag(PlaceOf(drag.From), PlaceOf(drag.To), 0.6);
        Run(30);
        EXPECT_EQ(Figures(), drag.After) << drag.From << " to " << drag.To;
    }
    EXPECT_EQ(Party()[1], Heroes[0]);
    EXPECT_EQ(Party()[4], Heroes[1]);
    Hand.Drag(ChestOf(1), PlaceOf(0) + Vector2(0, 20), 0.6);  // held by the chest, the finger ends on the free ring
    Run(30);
    EXPECT_EQ(Figures(), "0:0 4:1 ");
    Hand.Drag(PlaceOf(0), PlaceOf(5), 0.6);
    Run(30);
    ASSERT_EQ(Figures(), "4:1 5:0 ");
    for (int y = 10; y <= 50; y += 10) {  // somewhere here the two overlap, and the finger only rests
        Vector2 both = PlaceOf(4) + Vector2(-25, static_cast<float>(y));
        Hand.Drag(both, both, 0.3);
        Run(30);
        EXPECT_EQ(Figures(), "4:1 5:0 ") << y;
    }
    Get<Pointer>().Press(PlaceOf(5));
    Get<Lifecycle>().Paused(true);  // the window is minimised, which is no tap
    Run(30);
    EXPECT_EQ(Figures(), "4:1 5:0 ");
    Hand.Drag(PlaceOf(5), PlaceOf(5) + Vector2(5, 0), 0.2);  // a slow tap
    Run(30);
    EXPECT_EQ(Figures(), "4:1 ");
    InScene<BattleFormationManager>().Set3DFormationInputActiveState(false);  // the server looks at the party
    Hand.Drag(PlaceOf(4), PlaceOf(5), 0.6);
    EXPECT_EQ(Figures(), "4:1 ");
    for (const auto* tag : Get<Scenes>().Active()->GetAll<BattleFormationLevelHandler>())
        EXPECT_EQ(tag->Object().IsActive(), tag->BattleIndex == 4 || tag->BattleIndex >= SideSize) << tag->BattleIndex;
}

TEST_F(FormationTest, AFreeCircleBringsTheStrongestWhoIsLeft) {
    std::vector<int> left;
    for (const auto& [rosterId, hero] : Get<PlayerHeroes>().HeroFrontDetails) left.push_back(hero->GetRating());
    std::ranges::sort(left, std::greater());
    for (int slot : {4, 2}) {
        Hand.TapAt(PlaceOf(slot));
        Run(60);
        auto hero = Get<PlayerHeroes>().HeroFrontDetails.Find(Party()[static_cast<size_t>(slot)]);
        ASSERT_TRUE(hero) << slot;
        EXPECT_EQ((*hero)->GetRating(), left[slot == 4 ? 0 : 1]);
    }
    Hand.TapAt(PlaceOf(8));  // not the player's
    EXPECT_EQ(Get<BattleFormationData>().PartyCount(), 2);

    std::string strongest = Party()[4];
    InScene<BattleSelection>().InvokeSelection(strongest);
    InScene<BattleSelection>().FillPlace(5);  // he was sent there, by two quick taps
    EXPECT_EQ(Party()[5], strongest);

    // Whoever hardly stands isn't.
    Run(60);
    SelectBoxList& boxes = *Get<Scenes>().Active()->GetAll<SelectBoxList>().front();
    SelectBox_Model wounded = *std::ranges::find(boxes.ModelList(), strongest, &SelectBox_Model::UniqueKey);
    wounded.Info.HealthRate = 0.01f;
    boxes.AddOrUpdateModel(wounded);
    InScene<BattleSelection>().InvokeSelection(strongest);
    InScene<BattleSelection>().FillPlace(5);
    EXPECT_NE(Party()[5], strongest);
}

// Whose "+" shows on the head of the hero before it.
TEST_F(FormationTest, AFreeCircleBehindAHeroBringsAnother) {
    for (size_t slot = 0; slot < SideSize; ++slot) InScene<BattleSelection>().InvokeSelection(Heroes[slot]);
    for (int slot = 0; slot < SideSize; ++slot) {
        std::vector<std::string> others = Party();
        std::string& place = others[static_cast<size_t>(slot)];
        InScene<BattleFormationManager>().DeletePlayerAvatar(std::exchange(place, ""));
        Run(60);
        Look(Format("free-{}", slot));
        for (int taps = 0; taps < 2; ++taps) Hand.TapAt(PlaceOf(slot, 0));
        Run(30);
        place = Party()[static_cast<size_t>(slot)];
        EXPECT_NE(place, "") << slot;
        EXPECT_EQ(Party(), others) << slot;
    }
}

TEST_F(FormationTest, OfTwoQuickTapsOnAHeroOneCounts) {
    for (const char* party : {"0:0 1:1 ", ""}) {
        for (int hero : {0, 0, 1, 1}) InScene<BattleSelection>().InvokeSelection(Heroes[static_cast<size_t>(hero)]);
        Run(30);
        EXPECT_EQ(Figures(), party);
    }
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    Run(60);
    for (int taps = 0; taps < 2; ++taps) Hand.TapAt(PlaceOf(0));
    Run(30);
    EXPECT_EQ(Figures(), "");  // nor does the free ring bring another at once
}

TEST_F(FormationTest, AFreeCircleChoosesAmongAllWhoMayJoin) {
    SelectBoxList& boxes = *Get<Scenes>().Active()->GetAll<SelectBoxList>().front();
    const std::vector<SelectBox_Model> heroes = boxes.ModelList();
    const SelectBox_Model& last = heroes.back();
    for (const SelectBox_Model& hero : heroes)
        if (&hero != &last) Get<BattleRestrictionData>().StaticBannedRosterIdList.push_back(hero.UniqueKey);
    boxes.RemoveModel(last.UniqueKey);
    boxes.AddOrUpdateModel(last);  // nobody has scrolled down to him yet
    InScene<BattleSelection>().FillPlace(3);
    EXPECT_EQ(Party()[3], last.UniqueKey);

    Get<BattleRestrictionData>().StaticBannedRosterIdList.clear();
    auto weakest = std::ranges::min_element(heroes, {}, [this](const SelectBox_Model& hero) {
        return Get<PlayerHeroes>().HeroFrontDetails.ValueOr(hero.UniqueKey, nullptr)->GetRating();
    });
    ASSERT_TRUE(Hand.Tap(Format("Filters/{}", NameOf(weakest->Faction))));
    InScene<BattleSelection>().FillPlace(0);
    auto chosen = std::ranges::find(heroes, Party()[0], &SelectBox_Model::UniqueKey);
    ASSERT_NE(chosen, heroes.end());
    EXPECT_EQ(chosen->Faction, weakest->Faction);
}

TEST_F(FormationTest, OnceItHasBegunTheBackKeyHoldsIt) {
    InScene<BattleSelection>().FillPlace(0);
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return State() == BattleScreenController::State::Prepare; }));
    for (bool canPause : {false, true}) {  // the heroes still take their places
        InScene<BattleUiHandler>().AllowPause(canPause);
        Hand.PressBack();
        EXPECT_EQ(Get<Engine::Time>().Scale, canPause ? 0 : 1);
    }
    EXPECT_TRUE(Hand.WaitFor("Pause/Panel/Resume"));
    EXPECT_EQ(Closed, 0);
}

TEST_F(FormationTest, TellsOfOneOpponentAfterTheOther) {
    auto& popup = InScene<EnemyDetailPopupInfoHandler>();
    for (int slot = 6; slot < 11; ++slot) {
        auto& enemy = *InScene<BattleFormationManager>().EnemyAvatars[static_cast<size_t>(slot - 6)];
        if (slot == 6) enemy.Handler()->SpriteRenderer->Tint = Color(0.5f, 0.5f, 1);  // a shadow
        Hand.TapAt(ChestOf(slot));
        Run(60);
        Look("opponent-" + std::to_string(slot));
        ASSERT_TRUE(popup.IsShowing()) << slot;
        EXPECT_EQ(Hand.Find("EnemyDetail/Panel/Name")->Get<Text>()->Value(), enemy.HeroName());
        EXPECT_EQ(Hand.Find("EnemyDetail/Panel/Card/Face")->Get<Image>()->Tint, enemy.Handler()->SpriteRenderer->Tint);
        EXPECT_LT((Hand.Find("EnemyDetail/Arrow")->ScreenArea().Center() - ChestOf(slot)).Length(), 120) << slot;
    }
    Hand.TapAt(ChestOf(2));
    Run(60);
    EXPECT_FALSE(popup.IsShowing());

    // A quick second tap counts, unless it was meant for the same opponent.
    for (int second : {6, 7, 2}) {
        Hand.TapAt(ChestOf(6));
        Run(3);
        Hand.TapAt(ChestOf(second));
        Run(60);
        ASSERT_EQ(popup.IsShowing(), second != 2) << second;
        if (!popup.IsShowing()) break;
        auto& enemy = *InScene<BattleFormationManager>().EnemyAvatars[static_cast<size_t>(second - 6)];
        EXPECT_EQ(Hand.Find("EnemyDetail/Panel/Name")->Get<Text>()->Value(), enemy.HeroName());
        Hand.TapAt(ChestOf(2));
        Run(60);
    }
}

TEST_F(FormationTest, BeginsWithThePartyOfTheCampaign) {
    ASSERT_EQ(Figures(), "");
    EXPECT_FALSE(Hand.Find("SelectionFooter/ToBattle")->Get<Button>()->IsInteractable());
    for (int i = 0; i < 30; ++i) {  // whoever is remembered stands far below them
        auto another = std::make_shared<Shared::HeroRosterData>(*Get<PlayerHeroes>().HeroRosterDictionary[Heroes[0]]);
        another->RosterId = Format("another-{}", i);
        another->Level = 60;
        Get<PlayerHeroes>().UpdateHeroDetail(another);
    }
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, {"", Heroes[2]});
    for (int remembered : {2, 1}) {
        Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Tower, .ReturnScreen = "Main"});
        Run(60);
        EXPECT_EQ(Figures(), Format("1:{} ", remembered));
        Get<PlayerMemory>().SetPartyMember(BattleType::Tower, {"", Heroes[1]});
    }
    InScene<BattleSelection>().InvokeSelection(Heroes[1]);
    for (const char* element : {"Fire", "All"}) ASSERT_TRUE(Hand.Tap(Format("Filters/{}", element)));
    EXPECT_EQ(Figures(), "") << "whoever was taken out is back";
    // When nobody of them is left, with those who won last.
    Get<PlayerMemory>().SetLastWonCampaignParty({"", "", Heroes[0]});
    Get<PlayerMemory>().SetPartyMember(BattleType::Tower, {"gone"});
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Tower, .ReturnScreen = "Main"});
    Run(60);
    EXPECT_EQ(Figures(), "2:0 ");

    // Whoever goes to train first finds his six as he has placed them.
    for (int slot : PlayerSide) InScene<BattleSelection>().FillPlace(slot);
    const std::vector<std::string> placed = Party();
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Tower), placed);

    // Whoever has only looked still begins with those of the campaign.
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, placed);
    Get<PlayerMemory>().SetPartyMember(BattleType::Tower, {""});
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Tower, .ReturnScreen = "Main"});
    Run(60);
    ASSERT_EQ(Party(), placed);
    Hand.PressBack();
    EXPECT_NE(Get<PlayerMemory>().GetPartyMember(BattleType::Tower), placed);
}

TEST_F(FormationTest, WhoeverMakesRoomForAFriendsHeroKeepsHisPlace) {
    auto guest = std::make_shared<ZVK::TeamPreset::TempHeroRoster>();
    guest->HeroId = "050";
    guest->RosterId = "lent";
    guest->Level = 9;
    ZVK::TeamPreset::SetBattleType(*guest);
    auto& battles = Get<BattleManager>();
    battles.TemporartyRosters = {guest};
    auto open = [&] {
        battles.ResetTemporaryRoster();
        Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Campaign, .ReturnScreen = "Main"});
        Run(60);
        return Party();
    };
    const std::vector<std::string> own{Heroes[0], Heroes[1], "", "", "", ""};
    std::vector<std::string> withGuest = own;
    withGuest[0] = "lent";
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, own);
    ASSERT_EQ(open(), own);
    auto askGuest = [&] {
        for (const std::string& id : {Heroes[0], guest->RosterId}) InScene<BattleSelection>().InvokeSelection(id);
    };
    // From a dungeon he doesn't come along: here his first victory sends him home.
    askGuest();
    InScene<BattleFormationManager>().PrepareBattle(BattleType::Dungeon);
    ASSERT_EQ(open(), own);
    // He stays for the next try, and is remembered nowhere.
    askGuest();
    for (int tries : {1, 2}) {
        InScene<BattleFormationManager>().PrepareBattle(BattleType::Campaign);
        EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Campaign), own) << tries;
        EXPECT_EQ(open(), withGuest) << tries;
    }
    // Also when whoever has made room for him is gone.
    auto& heroes = Get<PlayerHeroes>().HeroRosterDictionary;
    auto gone = heroes[Heroes[0]];
    heroes.Remove(Heroes[0]);
    EXPECT_EQ(open(), withGuest);
    heroes[Heroes[0]] = gone;
    // Alone he changes nothing, either.
    InScene<BattleSelection>().InvokeSelection(Heroes[1]);
    InScene<BattleFormationManager>().PrepareBattle(BattleType::Campaign);
    EXPECT_EQ(open(), own);
    battles.TemporartyRosters.clear();
    EXPECT_EQ(open(), own);

    // Whoever has ascended with two of the party stands in it, too.
    battles.TemporartyRosters = {guest};
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, {Heroes[0], Heroes[1], Heroes[2]});
    Get<PlayerMemory>().SetLastStoryParty({"lent", Heroes[1], Heroes[2]});
    for (size_t hero : {0, 1}) heroes.Remove(Heroes[hero]);
    Get<PlayerMemory>().Replace({Heroes[0], Heroes[1]}, Heroes[3]);
    EXPECT_EQ(open(), (std::vector<std::string>{"lent", Heroes[3], Heroes[2], "", "", ""}));

    // Whoever has only moved leaves his place free, and others return to theirs. Who is gone or was replaced doesn't.
    auto without = [](const std::vector<std::string>& party) {
        return WithoutGuests(party, {"mine", "another", "gone", "third"},
            [](const std::string& id) { return id == "mine" || id == "another" || id == "third" || id == "new"; });
    };
    EXPECT_EQ(without({"lent", "guest", "mine", ""}), (std::vector<std::string>{"", "another", "mine", "third"}));
    EXPECT_EQ(without({"mine", "new", "lent", "third"}), (std::vector<std::string>{"mine", "new", "", "third"}));
}

TEST_F(FormationTest, WhoMustFightStays) {
    auto held = std::make_shared<Shared::TeamMemberItem>();
    held->HeroId = "050";
    held->MemberId = "held";
    held->Level = 9;
    auto preset = std::make_shared<Shared::TeamPresetDataModel>();
    preset->Members = {held};
    preset->FormationPreset = {{.MemberId = "held", .Mode = Shared::TeamPresetFormationMode::HardLocked, .Index = 1}};
    Get<BattleManager>().TeamPreset = preset;
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Campaign, .ReturnScreen = "Main"});
    Run(60);
    InScene<BattleSelection>().InvokeSelection("held");
    Hand.Drag(PlaceOf(1), PlaceOf(4), 0.6);
    EXPECT_EQ(Party(), (std::vector<std::string>{"", "held", "", "", "", ""}));
}

TEST_F(FormationTest, WhoeverHasFallenKeepsHisPlace) {
    auto& labyrinth = Get<LabyrinthDataManager>();
    labyrinth.LabyrinthPlayerModel = std::make_shared<Shared::LabyrinthPlayerModel>();
    labyrinth.LabyrinthPlayerModel->HeroesCondition = {
        {.RosterId = Heroes[2], .HealthRatio = 0}, {.RosterId = Heroes[1], .HealthRatio = 0.25f, .EnergyRatio = 0.5f}};
    const std::vector<std::string> chosen{"", Heroes[2], Heroes[1], "", "", ""};
    Get<PlayerMemory>().SetPartyMember(BattleType::Labyrinth, chosen);
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Labyrinth, .ReturnScreen = "Main"});
    Run(60);
    EXPECT_EQ(Figures(), "2:1 ");
    SceneObject& box = Get<Scenes>().Active()->GetAll<SelectBoxList>().front()->Find(Heroes[1])->Object();
    EXPECT_EQ(box.Find("Bars/Health")->Get<ProgressBar>()->Value(), 0.25f);
    EXPECT_EQ(box.Find("Bars/Energy")->Get<ProgressBar>()->Value(), 0.5f);
    InScene<BattleFormationManager>().PrepareBattle(BattleType::Labyrinth);
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Labyrinth), chosen);

    // With everybody else down, one alone is a whole party. A borrowed hero couldn't join him, either.
    for (const std::string& id : Heroes)
        if (id != Heroes[1])
            labyrinth.LabyrinthPlayerModel->HeroesCondition.push_back({.RosterId = id, .HealthRatio = 0});
    auto guest = std::make_shared<ZVK::TeamPreset::TempHeroRoster>();
    guest->HeroId = "050";
    guest->RosterId = "lent";
    Get<BattleManager>().TemporartyRosters = {guest};
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Labyrinth, .ReturnScreen = "Main"});
    Run(60);
    EXPECT_TRUE(InScene<BattleFormationManager>().IsComplete());
}

// The explorer lends his strength to everybody, as the server does when it fights the battle again.
TEST_F(FormationTest, GuestsFightInTheLabyrinthByTheExplorersLevel) {
    auto guest = std::make_shared<ZVK::TeamPreset::TempHeroRoster>();
    guest->HeroId = "050";
    guest->RosterId = "lent";
    guest->Level = 9;
    guest->HealthModifier = 3;
    guest->HealthRatio = 0.5f;
    ZVK::TeamPreset::SetBattleType(*guest);
    Get<BattleManager>().TemporartyRosters = {guest};
    auto& labyrinth = Get<LabyrinthDataManager>();
    labyrinth.LabyrinthPlayerModel = std::make_shared<Shared::LabyrinthPlayerModel>();
    labyrinth.LabyrinthPlayerModel->ExplorerLevel = 10;
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Labyrinth, .ReturnScreen = "Main"});
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    const std::string told = Hand.Find("SelectionHeader/Ours/Text")->Get<Text>()->Value();
    InScene<BattleSelection>().InvokeSelection(guest->RosterId);
    InScene<BattleFormationManager>().PrepareBattle(BattleType::Labyrinth);
    const FrontBattleInfo& battle = *Get<BattleManager>().CurrentBattleInfo();
    EXPECT_EQ(told, std::to_string(GetRating(battle.GetParticipant(0)->BattleStat)));
    for (const std::string& id : {Heroes[0], guest->RosterId}) {
        int slot = static_cast<int>(std::ranges::find(Party(), id) - Party().begin());
        const auto& alone = Get<PlayerHeroes>().HeroFrontDetails[id]->HeroDetail->BattleStat;
        EXPECT_EQ(battle.GetParticipant(slot)->BattleStat.PrimaryStat.Health,
            alone.Copy(ExplorerBoost(10)).PrimaryStat.Health)
            << id;
    }

    // Elsewhere a guest brings his own.
    Open(RandomSides(3, 1, 6, 10), {.BattleType = BattleType::Tower, .ReturnScreen = "Main"});
    InScene<BattleSelection>().InvokeSelection(guest->RosterId);
    InScene<BattleFormationManager>().PrepareBattle(BattleType::Tower);
    int slot = static_cast<int>(std::ranges::find(Party(), guest->RosterId) - Party().begin());
    const FrontBattleInfo& other = *Get<BattleManager>().CurrentBattleInfo();
    const auto& alone = Get<PlayerHeroes>().HeroFrontDetails[guest->RosterId]->HeroDetail->BattleStat;
    EXPECT_EQ(other.GetParticipant(slot)->BattleStat.PrimaryStat.Health, alone.PrimaryStat.Health * 3);
    ASSERT_TRUE(other.GetModifier(slot));
    EXPECT_EQ(other.GetModifier(slot)->HealthRatio, 0.5f);
}

// With many heroes, most boxes are made when the player gets there.
TEST_F(FormationTest, ABoxMadeLaterKeepsTheRuleToo) {
    SelectBoxList& boxes = *Get<Scenes>().Active()->GetAll<SelectBoxList>().front();
    const SelectBox_Model hero = boxes.ModelList().front();
    auto canBeChosen = [&] {
        boxes.RemoveModel(hero.UniqueKey);
        boxes.AddOrUpdateModel(hero);
        return boxes.Load(hero.UniqueKey)->Object().Get<SelectBoxButtonHandler>()->IsInteractable();
    };
    EXPECT_TRUE(canBeChosen());
    std::erase(Heroes, hero.UniqueKey);
    for (size_t slot = 0; slot < SideSize; ++slot) InScene<BattleSelection>().InvokeSelection(Heroes[slot]);
    EXPECT_FALSE(canBeChosen());
    Run(60);
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    EXPECT_TRUE(canBeChosen());
    Get<BattleRestrictionData>().StaticBannedRosterIdList = {hero.UniqueKey};
    EXPECT_FALSE(canBeChosen());
}

// Over two heroes at once, one of them makes room, and that one changes places.
TEST_F(FormationTest, ADraggedHeroMeetsOneAtATime) {
    for (int i = 0; i < 5; ++i) InScene<BattleSelection>().InvokeSelection(Heroes[static_cast<size_t>(i)]);
    Run(60);
    auto hidden = [this] {
        int count = 0;
        for (const auto& avatar : InScene<BattleFormationManager>().PlayerAvatars)
            count += avatar && !avatar->Handler()->Object().IsActive();
        return count;
    };
    Vector2 between = (PlaceOf(1) + PlaceOf(4)) * 0.5f;
    auto& pointer = Get<Pointer>();
    pointer.Press(PlaceOf(0));
    for (int i = 0; i < 60; ++i) {
        pointer.Move(i < 30 ? PlaceOf(0) + (between - PlaceOf(0)) * (static_cast<float>(i) / 30) : between);
        Run(1);
        if (i > 35) {
            EXPECT_EQ(hidden(), 1) << i;
        }
    }
    Look("between");
    pointer.Release(between);
    Run(30);
    EXPECT_TRUE(Party()[1] == Heroes[0] || Party()[4] == Heroes[0]);
    EXPECT_EQ(hidden(), 0);
}

TEST_F(FormationTest, WhomOneFingerHoldsAnotherCanSendAway) {
    for (size_t hero : {0, 1, 2}) InScene<BattleSelection>().InvokeSelection(Heroes[hero]);
    Run(60);
    Hold(0, 1);
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    Run(30);
    Get<Pointer>().Release(PlaceOf(1), 1);
    Hand.Drag(PlaceOf(1), PlaceOf(5), 0.6);
    Run(30);
    EXPECT_EQ(Figures(), "2:2 5:1 ");
}

TEST_F(FormationTest, WhoLosesHisPlaceWhileHeIsHeldGoesToTheNewOne) {
    InScene<BattleSelection>().InvokeSelection(Heroes[0]);
    Run(60);
    Hold(0, 0);
    InScene<BattleSelection>().InvokeSelection(Heroes[1]);
    Run(30);
    Hand.Drag(PlaceOf(1), PlaceOf(0), 0.6);
    Get<Pointer>().Move(PlaceOf(11), 1);
    Run(10);
    Get<Pointer>().Release(PlaceOf(11), 1);
    Run(1);
    EXPECT_EQ(Figures(), "0:1 1:0 ");
    EXPECT_EQ(InScene<BattleFormationManager>().PlayerAvatars[1]->Object().Position(), Vector3());
}

TEST_F(FormationTest, WhileOneFingerHoldsAHeroAnotherGoesOn) {
    for (size_t hero : {0, 1}) InScene<BattleSelection>().InvokeSelection(Heroes[hero]);
    Run(60);
    auto& formation = InScene<BattleFormationManager>();
    Hold(0, 1);
    Hand.TapAt(PlaceOf(7));  // an opponent, who tells about himself
    Get<Pointer>().Release(PlaceOf(1), 1);
    Run(1);
    EXPECT_EQ(formation.PlayerAvatars[0]->Object().Position(), Vector3());
    EXPECT_TRUE(formation.PlayerAvatars[1]->Handler()->Object().IsActive());
    InScene<EnemyDetailPopupInfoHandler>().FadeOut();

    for (int frames = 60; frames < 66; ++frames) {  // some are without a fixed step
        Run(frames);
        Hold(0, 2);
        InScene<BattleSelection>().InvokeSelection(Heroes[2]);  // is there first
        Get<Pointer>().Release(PlaceOf(2), 1);
        Run(30);
        EXPECT_EQ(Figures(), "0:2 1:1 2:0 ") << frames;
        InScene<BattleSelection>().InvokeSelection(Heroes[2]);
        Hand.Drag(PlaceOf(2), PlaceOf(0), 0.6);
    }

    Run(30);
    Get<Pointer>().Press(PlaceOf(0), 1);
    ASSERT_TRUE(Hand.Tap("SelectionFooter/ToBattle"));
    EXPECT_EQ(Party()[0], Heroes[0]);
}

// Rewards that come at once wait for the paper. Then their amounts count up.
TEST_F(FormationTest, AVictoryShowsItsHeroesAndThenWhatWasWon) {
    auto gold = std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 603);
    auto souls = std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Soul, 35);
    Open(RandomSides(3, 1, 6, 10),
        {.BattleType = BattleType::Campaign,
            .ReturnScreen = "Main",
            .OnBattleWon = {&Get<BattleManager>(),
                [&](const BattleConfirmResult&, ShowRewardCallback show) { show({gold, souls}); }}});
    Get<PlayerProgress>().IsBattleWon = false;  // the last one was lost
    Get<BattleManager>().SetPlayerPartyRosterIds(Heroes);
    Run(120);
    InScene<BattleUiHandler>().DisplayVictory({});
    Run(90);
    Look("victory-90");
    EXPECT_FALSE(Hand.Find("Cells/Slot/Root/Amount"));
    for (int frame : {105, 120, 180}) {
        Run(15);
        Look(Format("victory-{}", frame));
    }
    Run(60);
    Look("victory");
    auto* amount = Hand.Find("Cells/Slot/Root/Amount");
    ASSERT_TRUE(amount);
    EXPECT_EQ(amount->Get<Text>()->Value(), "603");
}

TEST_F(FormationTest, AVictoryWithoutRewardSaysWhy) {
    for (auto [type, isTaken, told] : {std::tuple{BattleType::Campaign, false, "still there"},
             {BattleType::Labyrinth, false, "As long as"}, {BattleType::Chronicle, true, "yours already"}}) {
        Open(RandomSides(3, 1, 6, 10),
            {.BattleType = type,
                .ReturnScreen = "Main",
                .OnBattleWon = {&Get<BattleManager>(), [=, this](const BattleConfirmResult&, ShowRewardCallback show) {
                                    Get<PlayerProgress>().IsBattleWon = isTaken;
                                    show({});
                                }}});
        Run(60);
        InScene<BattleUiHandler>().DisplayVictory({});
        Run(120);
        Look(isTaken ? "fought-again" : "not-counted");
        auto note = Hand.Find("Victory/Paper/Note");
        ASSERT_TRUE(note);
        EXPECT_NE(note->Get<Text>()->Value().find(told), std::string::npos) << told;
    }
}

}  // namespace
