// The battles of the first evening with their lessons, played by somebody who does as he is told.

#include "../../ErrorLines.h"
#include "battle/BattleFormationData.h"
#include "battle/view/DisplayResultHandlers.h"
#include "battle/view/ManualBattleActionData.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Clock.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "foundation/ActivitySignals.h"
#include "foundation/ClientIdentity.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "shell/Client.h"
#include "shell/front/LoginManager.h"
#include "story/CampaignPlayer.h"

#include <gtest/gtest.h>
#include <set>
#include <thread>

using namespace ZVK;

namespace {

struct Lesson {
    const char* Segment;
    int Before;  // how many lessons are done
};

struct BattleLessonTest : testing::Test {
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server",
        .Now = [] { return ManualClock().Start; },
        .SkipsPrologue = true,
        .Adapt =
            [](Server::Tables& tables) {
                for (auto& banner : tables.Summons) banner->Limit = nullptr;  // beginners' too
                tables.NewPlayer.Inventory.Items["WPN02"] = 3;                // for the smith
                auto& heroes = tables.NewPlayer.Heroes.Heroes;                // four of one kind, for the ascension
                for (int i = 0; i < 3; ++i) heroes.push_back(heroes.front());
            }}};
    std::unique_ptr<Application> Client = MakeClient({.Device = std::make_shared<SdlGraphics>(360, 640),
        .Assets = SOURCE_DIR "/assets",
        .Content = std::getenv("PICTURES") ? SOURCE_DIR "/build/content" : "",
        .Server = Game.Address()});
    Pilot Hand{*Client};
    int Pictures = 0;

    template <class T>
    T& Get() {
        return Client->Get<T>();
    }
    bool WaitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            Client->Frame(0.001);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return condition();
    }
    PlayerDataManager& Player() { return Get<PlayerDataManager>(); }
    std::string Step() {
        auto step = Get<TutorialManager>().CurrentDialogue;
        return step ? step->ID : "";
    }

    void SetUp() override {
        Get<ClientIdentity>().SaltedClientVersion =
            Server::Tables(SOURCE_DIR "/assets/server").Settings.SaltedClientVersion();
        auto& signals = Get<SignalManager>();
        Get<Scenes>().Load("Front");
        ASSERT_TRUE(WaitFor([&] { return signals.IsInHistory<IdCheckSignal>(); }));
        Get<LoginManager>().SkipLogin();
        ASSERT_TRUE(WaitFor([&] { return signals.IsInHistory<AllLoadDoneSignal>(); }));
        signals.Subscribe<FailedToFindTutorialTargetSignal>(
            &signals, [](const FailedToFindTutorialTargetSignal& missing) {
                ADD_FAILURE() << "There is no " << missing.TutorialtargetId;
            });
    }
    void StandAt(const std::string& segmentId, int chapter = 0) {
        auto& campaign = Player().Player().Campaign;
        campaign = {};
        campaign.CurrentChapter = std::to_string(chapter);
        campaign.CurrentSegment = segmentId;
        campaign.ChapterId = chapter;
        campaign.SegmentId = std::stoi(segmentId);
    }
    void Open(const std::string& segmentId) {
        StandAt(segmentId);
        Get<CampaignPlayer>().PlaySegment();
        ASSERT_TRUE(WaitFor([&] { return Get<Scenes>().Active()->Name() == "Battle"; }));
    }
    void Obey(const char* refusal = nullptr);
    void ChooseSix();
    void Look() {
        if (const char* folder = std::getenv("PICTURES"))
            Hand.SavePicture(std::string(folder) + "/" + Player().Player().Campaign.CurrentSegment + "-" +
                             std::to_string(Pictures++) + ".png");
    }
};

// Taps where the hand points, draws what it draws, turns pages, and goes into battle
// until nobody tells him anything any more. But he presses what he refuses with.
void BattleLessonTest::Obey(const char* refusal) {
    for (int i = 0; i < 120 && Get<TutorialManager>().IsTutorialInProgress(); ++i) {
        Hand.Wait(0.7);
        Look();
        if (refusal && Hand.Tap(refusal, 0.1)) continue;
        if (Hand.Find("Popups/Reward"))
            Hand.Tap("Buttons/Collect", 0.1);
        else if (Hand.Find("SummonResult"))
            Hand.Tap("SummonResult/Welcome", 0.1);
        else if (Hand.Find("SmithResult"))
            Hand.Tap("Panel/Ok", 0.1);
        else if (Hand.Find("AscensionResult"))
            Hand.Tap("Panel/Done", 0.1);
        else if (SceneObject* held = Hand.Find("Dialogue/Hold")) {
            Vector2 place(held->WorldPosition().X, held->WorldPosition().Y);
            Hand.Drag(place, place, 3);
        } else if (SceneObject* pointer = Hand.Find("Dialogue/Tap"); pointer && Hand.Find("Dialogue")->Opacity > 0) {
            Vector2 place(pointer->WorldPosition().X, pointer->WorldPosition().Y);
            SceneObject* paper = Hand.Find("Conversation/Stand/Box");
            EXPECT_FALSE(paper && paper->ScreenArea().Contains(place)) << "The words cover what they speak of";
            Hand.TapAt(place);
        } else if (Hand.Find("Dialogue/Slide"))
            Hand.Drag({246, 490}, {114, 455}, 0.8);  // Faelyn, to the back
        else if (Hand.Find("Conversation") || Hand.Find("StoryNarration"))
            Hand.TapAt({360, 800});
        else if (Hand.Find("TowerSelection"))  // it covers what the next lesson is about
            Hand.Tap("TowerSelection/Back", 0.1);
        else {  // a hero for the party, then the battle
            Hand.TapAt({80, 940});
            Hand.TapAt({360, 1215});
        }
    }
}

void BattleLessonTest::ChooseSix() {
    for (int i = 0; i < 6; ++i) {  // the last of them by his ring
        ASSERT_TRUE(Hand.WaitFor("Dialogue/Tap"));
        Hand.Wait(0.7);
        Vector3 face = Hand.Find("Dialogue/Tap")->WorldPosition();
        if (i < 5) Hand.Drag({face.X, face.Y}, {face.X, face.Y - 400}, 0.3);  // to the field, as he has learnt
        Hand.TapAt({face.X, face.Y});
        Hand.Wait(0.3);
    }
}

struct FirstBattleTest : BattleLessonTest, testing::WithParamInterface<Lesson> {};

TEST_P(FirstBattleTest, WhoDoesAsHeIsToldLearnsTheLesson) {
    Get<LocalSettingsUtility>().SaveTutorial(GetParam().Before);
    Open(GetParam().Segment);
    ASSERT_TRUE(Hand.WaitUntil([&] { return Get<TutorialManager>().IsTutorialInProgress(); }));
    Obey();
    EXPECT_EQ(Step(), "");
    EXPECT_TRUE(WaitFor([&] { return Get<PlayerProgress>().TutorialCompletedCount() == GetParam().Before + 1; }));
    Hand.Wait(2);
    Look();
}

INSTANTIATE_TEST_SUITE_P(Chapter0, FirstBattleTest,
    testing::Values(Lesson{"1", 0}, Lesson{"2", 1}, Lesson{"4", 6}, Lesson{"16", 8}),
    [](const auto& battle) { return std::string("Segment") + battle.param.Segment; });

TEST_F(BattleLessonTest, AnOldBattleIsFoughtAgainWithoutTheLessonThatIsDue) {
    Get<LocalSettingsUtility>().SaveTutorial(8);
    StandAt("16");
    Get<CampaignPlayer>().PlaySegmentIndividually("0", "5", {});
    ASSERT_TRUE(WaitFor([&] { return Get<Scenes>().Active()->Name() == "Battle"; }));
    Hand.Wait(1);
    EXPECT_FALSE(Get<TutorialManager>().IsTutorialInProgress());
}

// She could stand outside of the lit hole otherwise, where nobody can touch her.
TEST_F(BattleLessonTest, TheArcherGoesToHerPlaceAndNowhereElse) {
    Get<LocalSettingsUtility>().SaveTutorial(0);
    Open("1");
    while (!Hand.Find("Dialogue/Slide")) {
        Hand.TapAt({360, 800});
        ASSERT_TRUE(Hand.WaitUntil([&] { return Get<TutorialManager>().IsTutorialInProgress(); }));
        Hand.Wait(0.7);
    }
    EXPECT_FALSE(Hand.Find("SelectionHeader/Back"));  // there is nothing to go back to yet
    auto& defeat = Get<Scenes>().Active()->GetAll<Battle::DisplayDefeatHandler>().front()->Object();
    for (const char* lock : {"Paper/Upgrade/Lock", "Paper/Summon/Lock"}) EXPECT_TRUE(defeat.Find(lock)->IsActive());
    for (Vector2 wrong : {Vector2(246, 670), Vector2(100, 610), Vector2(450, 670)}) {
        Hand.Drag({246, 490}, wrong, 0.8);
        Hand.Wait(0.7);
        Look();
        EXPECT_TRUE(Hand.Find("Dialogue/Slide"));
    }
    Hand.TapAt({130, 490});  // the ring, as who doesn't drag her would
    Hand.Wait(0.7);
    EXPECT_TRUE(Hand.Find("Dialogue/Slide"));
    Hand.Drag({240, 430}, {130, 490}, 0.8);  // held by the chest, with the finger on the ring
    Hand.Wait(0.7);
    EXPECT_FALSE(Hand.Find("Dialogue/Slide"));
    Obey();
    EXPECT_TRUE(Hand.Find("Header/Round"));
    EXPECT_TRUE(WaitFor([&] { return Get<PlayerProgress>().TutorialCompletedCount() == 1; }));
}

TEST_F(BattleLessonTest, WhomALessonPointsAtJoinsAlsoWhenHeIsHeld) {
    Get<LocalSettingsUtility>().SaveTutorial(6);
    Open("4");
    ASSERT_TRUE(Hand.WaitFor("Dialogue/Tap"));
    Hand.Wait(0.7);
    Vector3 face = Hand.Find("Dialogue/Tap")->WorldPosition();
    Hand.Drag({face.X, face.Y}, {face.X, face.Y}, 1.5);
    Hand.Wait(1);
    Look();
    EXPECT_EQ(Get<Battle::BattleFormationData>().PartyCount(), 1);
    EXPECT_EQ(Step(), "FV2-075-12");
}

TEST_F(BattleLessonTest, WhoHasBoughtManyHeroesIsLedToHisFirstOnesToo) {
    for (int i = 0; i < 30; ++i) {
        auto bought = std::make_shared<Shared::HeroRosterData>(*Get<PlayerHeroes>().HeroRosters().front());
        bought->RosterId = "bought " + std::to_string(i);
        bought->HeroId = "083";  // greater than all others
        Get<PlayerHeroes>().UpdateHeroDetail(bought);
    }
    Get<LocalSettingsUtility>().SaveTutorial(6);
    Open("4");
    ASSERT_NO_FATAL_FAILURE(ChooseSix());
    EXPECT_EQ(Step(), "FV2-075-00");
    EXPECT_EQ(Get<Battle::BattleFormationData>().PartyCount(), 6);
}

TEST_F(BattleLessonTest, WhoHasNobodyForTheLastPlaceGoesOnWithoutHim) {
    std::set<std::string> kinds{"050", "024", "069", "038", "016"};
    for (const auto& hero : std::vector(Get<PlayerHeroes>().HeroRosters()))
        if (!kinds.erase(hero->HeroId)) Get<PlayerHeroes>().RemoveHeroDetail(hero->RosterId);
    Get<LocalSettingsUtility>().SaveTutorial(6);
    Open("4");
    ASSERT_NO_FATAL_FAILURE(ChooseSix());
    EXPECT_EQ(Step(), "FV2-075-00");
}

TEST_F(BattleLessonTest, WhoComesBackWithHisPartyIsntAskedForItAgain) {
    Get<LocalSettingsUtility>().SaveTutorial(6);
    std::set<std::string> kinds;
    std::vector<std::string> party;
    for (const auto& hero : Get<PlayerHeroes>().HeroRosters())
        if (kinds.insert(hero->HeroId).second) party.push_back(hero->RosterId);
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, party);
    Open("4");
    EXPECT_TRUE(Hand.WaitUntil([&] { return Step() == "FV2-075-00"; }));
}

TEST_F(BattleLessonTest, TheFirstDefeatIsCommentedOnOnce) {
    Open("5");
    Hand.Wait(1);
    auto lose = [&] {
        Get<SignalManager>().Fire(TriggerSpecialTutorialSignal());
        Hand.Wait(0.1);
        return Get<TutorialManager>().IsTutorialInProgress();
    };
    Player().Player().Campaign.CurrentSegment = "4";
    EXPECT_FALSE(lose());
    Player().Player().Campaign.CurrentSegment = "5";
    int done = Get<PlayerProgress>().TutorialCompletedCount();
    ASSERT_TRUE(lose());
    for (int i = 0; i < 3; ++i) {  // pages
        Hand.Wait(0.7);
        Hand.TapAt({360, 800});
    }
    Get<SignalManager>().Fire(ButtonClickedSignal("goto_upgrade_from_battle"));
    Hand.Wait(0.7);
    EXPECT_FALSE(lose());
    EXPECT_TRUE(Get<LocalSettingsUtility>().IsHiddenTutorialAlreadyTriggered());
    EXPECT_EQ(Get<PlayerProgress>().TutorialCompletedCount(), done);
}

// Whatever a step asks for, and however badly it is written, the lesson goes on after it.
TEST_F(BattleLessonTest, EveryScriptedStepComesToItsEnd) {
    Open("5");
    Hand.Wait(1);
    struct {
        const char *Step, *Error = nullptr;
    } steps[] = {
        {R"({"BattleActionType": "SetBattleElementActiveState", "BattleElementType": "UI", "BattleElementUIType": "All"})"},
        {R"({"BattleActionType": "SetBattleElementActiveState", "BattleElementType": "UI", "BattleElementUIType": "Indicator"})"},
        {R"({"BattleActionType": "SetBattleElementActiveState", "BattleElementType": "BattleCharacter", "BattleCharacterIndexActiveStateList": [6, 11]})"},
        {R"({"BattleActionType": "SetBattleElementActiveState", "BattleElementType": "BattleCharacterPowerTag", "BattleCharacterIndexActiveStateList": [6]})"},
        {R"({"BattleActionType": "CameraZoomIn", "CameraZoomTargetIndex": 9})"},
        {R"({"BattleActionType": "CameraZoomOut"})"},
        {R"({"BattleActionType": "CameraMove", "CameraSequencePreset": {"CameraSequencePresetList": [{"MovementDuration": 0.3}]}})"},
        {R"({"BattleActionType": "CameraMove"})", "without saying where to"},
        {R"({"BattleActionType": "SetBattleBackground", "SetBattleBackgroundType": "Prefab", "BackgroundPrefab": "battle/stage"})"},
        {R"({"BattleActionType": "Wait", "WaitTime": 0.5})"},
        {R"({"BattleActionType": "TriggerElement", "BattleElementType": "UI", "BattleElementUIType": "Indicator", "TextValue": "Ho!"})"},
        {R"({"BattleActionType": "SetGlobalFadeState", "GlobalFadeState": "FadeOut"})"},
        {R"({"BattleActionType": "SetGlobalFadeState", "GlobalFadeState": "FadeIn"})"},
        {R"({"BattleActionType": "SpawnWorldObject", "SpawnObjectsAsDataSet": true, "DataSetID": "marks", "SpawnWorldObjectDataList": [
             {"ObjectID": "mark", "Layout": "battle/place", "SpawnPositionType": "BattleIndex", "BattleIndex": 8, "ScaleWithBattleIndex": true}]})"},
        {R"({"BattleActionType": "SpawnWorldObject", "SpawnWorldObjectDataList": [{"ObjectID": "mark", "Layout": "battle/place"}]})",
            "ObjectID is already exist"},
        {R"({"BattleActionType": "SpawnUIObject", "SpawnObjectsAsDataSet": true})", "Invalid DataSetID"},
        {R"({"BattleActionType": "SpawnUIObject", "SpawnUIObjectDataList": [{"Layout": "tutorial/narration", "WaitUITaskCompletion": true}]})",
            "Doesn't Have ObjectID"},
        {R"({"BattleActionType": "SpawnUIObject", "SpawnUIObjectDataList": [
             {"ObjectID": "hidden", "Layout": "tutorial/narration", "WaitUITaskCompletion": true, "DeactivateOnSpawn": true, "UIContent": {"ContentType": "Narration"}}]})",
            "hidden has nothing that would end"},
        {R"({"BattleActionType": "SpawnUIObject", "SpawnUIObjectDataList": [{"ObjectID": "mute", "Layout": "tutorial/narration", "WaitUITaskCompletion": true}]})",
            "mute has nothing that would end"},
        {R"({"BattleActionType": "SpawnUIObject", "SpawnUIObjectDataList": [{"ObjectID": "plain", "Layout": "parts/panel", "WaitUITaskCompletion": true}]})",
            "plain has nothing that would end"},
    };
    auto carryOut = [&](const char* step) {
        bool isDone = false;
        Get<SignalManager>().Fire(
            ManualBattleActionData::Read({step}, "TEST").GetActivitySignal({&Hand.Client().Get<SignalManager>(), [&] {
                                                                                isDone = true;
                                                                            }}));
        return Hand.WaitUntil([&] { return isDone; }, 5);
    };
    for (const auto& step : steps) {
        if (step.Error) ExpectErrorLine(step.Error);
        EXPECT_TRUE(carryOut(step.Step)) << step.Step;
    }
    SceneObject* mark = Get<Scenes>().Active()->Find("WorldObjectContainer/Place");
    ASSERT_TRUE(mark);
    EXPECT_EQ(mark->Scale().X, -1);
    EXPECT_EQ(mark->Layer, 8);  // which the interface's camera leaves out
    EXPECT_TRUE(
        carryOut(R"({"BattleActionType": "DespawnObject", "DespawnIDType": "DataSetID", "DespawnIDList": ["marks"]})"));
    EXPECT_FALSE(Get<Scenes>().Active()->Find("WorldObjectContainer/Place"));
}

TEST_F(BattleLessonTest, TheMenuTeachesToo) {
    struct {
        const char* Segment;
        int Before, After, Chapter = 0;
    } visits[] = {{"3", 2, 3}, {"4", 3, 6}, {"5", 7, 8}, {"3", 9, 11, 1}, {"8", 11, 12, 1}, {"11", 12, 13, 1},
        {"8", 13, 15, 2}, {"11", 15, 16, 2}, {"2", 16, 17, 3}, {"2", 17, 18, 4}, {"8", 18, 19, 4}};
    for (const auto& visit : visits) {
        SCOPED_TRACE(visit.Segment);
        Get<LocalSettingsUtility>().SaveTutorial(visit.Before);
        StandAt(visit.Segment, visit.Chapter);
        Get<Scenes>().Load("Main");
        ASSERT_TRUE(Hand.WaitUntil([&] { return Get<TutorialManager>().IsTutorialInProgress(); }));
        // A reply leads from one lesson to the next.
        auto isDone = [&] { return Get<PlayerProgress>().TutorialCompletedCount() == visit.After; };
        for (int i = 0; i < 5 && !isDone(); ++i) {
            Obey();
            WaitFor([&] { return isDone() || Get<TutorialManager>().IsTutorialInProgress(); });
        }
        EXPECT_TRUE(isDone());
        Hand.Wait(1);
        Look();
    }
}

TEST_F(BattleLessonTest, WhoRefusesWhatALessonAsksForIsLetGo) {
    struct {
        const char *Segment, *Refusal;
        int Before, Chapter;
    } visits[] = {{"3", "AscensionQuestion/Panel/Buttons/No", 10, 1}, {"8", "SmithOrder/Panel/Paper/Close", 14, 2}};
    for (const auto& visit : visits) {
        SCOPED_TRACE(visit.Refusal);
        Get<LocalSettingsUtility>().SaveTutorial(visit.Before);
        StandAt(visit.Segment, visit.Chapter);
        Get<Scenes>().Load("Main");
        ASSERT_TRUE(Hand.WaitUntil([&] { return Get<TutorialManager>().IsTutorialInProgress(); }));
        auto owned = [&] {
            return std::pair(Get<PlayerHeroes>().HeroRosters().size(), Player().GetItemCount("WPN02"));
        };
        auto before = owned();
        Obey(visit.Refusal);
        EXPECT_EQ(owned(), before);
        EXPECT_TRUE(WaitFor([&] { return Get<PlayerProgress>().TutorialCompletedCount() == visit.Before + 1; }));
    }
}

TEST_F(BattleLessonTest, NobodyPraisesEmptyShelves) {
    constexpr size_t Store = 15, OnTheWay = 1;
    StandAt("12", 2);
    Get<Scenes>().Load("Main");
    ASSERT_TRUE(Hand.WaitFor("Footer/Tabs"));
    bool isOver = false;
    auto& signals = Get<SignalManager>();
    InteractiveTutorialStartSignal lesson(
        Get<TutorialManager>().GetTutorialDatas(Store)->TutorialSequence, {&signals, [&] { isOver = true; }});
    lesson.FirstStep = OnTheWay;
    signals.Fire(lesson);
    ASSERT_TRUE(Hand.Tap("Tabs/City"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Entries/Store"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return isOver; }));
}

}  // namespace
