// Which lesson is due where, and what is locked until then.

#include "TutorialWorld.h"
#include "battle/view/ManualBattleActionData.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StartupSignals.h"
#include "shell/front/LoginManager.h"
#include "story/tutorial/FeatureInformationCollectionService.h"
#include "story/tutorial/TutorialController.h"

using namespace ZVK;

namespace {

struct CatalogueTest : TutorialWorld {
    std::shared_ptr<const InteractiveTutorialStartSignal> Begun;
    Service Ear;

    void SetUp() override {
        Presets = [](Container& container) {
            InstallFront(container);
            container.Bind<TutorialController>();
        };
        Start();
        auto& signals = Get<SignalManager>();
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<IdCheckSignal>(); }));
        Get<LoginManager>().SkipLogin();
        signals.Fire(InitialAssetBundleLoadedSignal());
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<AllLoadDoneSignal>(); }));
        signals.Subscribe<InteractiveTutorialStartSignal>(&Ear, [this](const InteractiveTutorialStartSignal& start) {
            Begun = std::make_shared<const InteractiveTutorialStartSignal>(start);
        });
    }
    PlayerDataManager& Player() { return Get<PlayerDataManager>(); }
    void GoTo(int chapter, int segment, const char* scene = "Main") {
        Player().Player().Campaign.CurrentChapter = std::to_string(chapter);
        Player().Player().Campaign.CurrentSegment = std::to_string(segment);
        Get<Scenes>().Load(scene);
        App->Frame(0.01);
    }
    // The id of the lesson that begins.
    std::string Walk() {
        Begun = nullptr;
        Get<TutorialController>().CheckTutorialPopup();
        App->Frame(0.01);
        return Begun ? Begun->TutorialSequence->TutorialId : "";
    }
    int Count() { return Get<PlayerProgress>().TutorialCompletedCount(); }
};

TEST_F(CatalogueTest, TheWalkBeginsWhatIsDueAndPassesOverWhatIsTooLate) {
    Player().AddItems("TCK001", 1);
    struct {
        int Count, Chapter, Segment;
        const char *Scene, *Begins;
        int CountAfter;
    } cases[] = {
        {0, 0, 1, "Battle", "FV2-010_FirstBattle", 0},
        {0, 0, 1, "Main", "", 0},                    // not in this scene
        {0, 0, 3, "Main", "FV2-030_StoryIntro", 2},  // the two before are too late
        {3, 0, 4, "Main", "FV2-040_ClaimDailyLogin", 3},
        {4, 0, 4, "Main", "FV2-060_SummonFirst", 4},
        {6, 0, 4, "Main", "", 6},
        {6, 0, 4, "Battle", "FV2-075_AutoTutorial", 6},
        {6, 0, 5, "Main", "FV2-080_FreePlay", 7},
        {8, 0, 9, "Battle", "", 8},  // the next one waits for its place
        {8, 0, 16, "Battle", "ftueKrisnaga", 8},
        {9, 1, 1, "Main", "", 9},  // always welcome, but not yet there
        {10, 1, 3, "Main", "ftue15_zivisynth", 10},
        {3, 4, 9, "Main", "", 19},  // somebody who has seen everything
        {19, 4, 9, "Main", "", 19},
    };
    for (const auto& at : cases) {
        SCOPED_TRACE(std::to_string(at.Count) + " done, at " + std::to_string(at.Chapter) + "-" +
                     std::to_string(at.Segment) + " in " + at.Scene);
        GoTo(at.Chapter, at.Segment, at.Scene);
        Get<LocalSettingsUtility>().SaveTutorial(at.Count);
        EXPECT_EQ(Walk(), at.Begins);
        EXPECT_EQ(Count(), at.CountAfter);
    }

    // A locked hero can't go up the hill.
    WaitForServer();  // it tells at the start who is locked
    for (const auto& [rosterId, hero] : Get<PlayerHeroes>().HeroFrontDetails)
        if (hero->HeroId() == "050") Get<PlayerHeroes>().LockedHeroes = {rosterId};
    GoTo(1, 3);
    Get<LocalSettingsUtility>().SaveTutorial(10);
    EXPECT_EQ(Walk(), "");
}

TEST_F(CatalogueTest, AFinishedLessonIsRecordedOnceAndMayLeadToTheNext) {
    Player().AddItems("TCK001", 1);
    GoTo(0, 4);
    Get<LocalSettingsUtility>().SaveTutorial(3);
    ASSERT_EQ(Walk(), "FV2-040_ClaimDailyLogin");
    auto end = Begun->OnSequenceEndAction;
    end();
    ASSERT_TRUE(RunUntil([&] { return Begun->TutorialSequence->TutorialId == "FV2-060_SummonFirst"; }));
    EXPECT_EQ(Count(), 4);
    end();  // told twice, it still counts once
    ASSERT_TRUE(RunUntil([&] { return Game.Requests("RecordTutorial") == 2; }));
    EXPECT_EQ(Count(), 4);
    EXPECT_EQ(Player().Player().Tutorial.TutorialsCompleted, std::vector<std::string>{"Daily Login"});

    // On another device the number follows from the server's list.
    auto other = std::make_shared<Shared::PlayerDataModel>(Player().Player());
    other->PlayerId = "somebody else";
    other->Tutorial.TutorialsCompleted = {"First Battle", "Free Play", "Combo"};
    Player().SetPlayer(other, PlayerLoadType::ExistingBound);
    App->Frame(0.01);
    EXPECT_EQ(Count(), 8);
}

TEST_F(CatalogueTest, ALessonThatWasCutShortGoesOnForThisPlayerOnly) {
    Player().AddItems("TCK001", 1);
    GoTo(0, 4);
    auto firstStep = [this](int count) {
        Get<LocalSettingsUtility>().SaveTutorial(count);
        EXPECT_NE(Walk(), "");
        return Begun->FirstStep;
    };
    EXPECT_EQ(firstStep(5), 0u);
    Begun->OnCheckPoint(5);
    EXPECT_EQ(firstStep(5), 5u);
    EXPECT_EQ(firstStep(4), 0u);  // another lesson
    Get<LocalSettingsUtility>().SaveTutorial(5);
    EXPECT_NE(Walk(), "");
    Begun->OnCheckPoint(2);  // from which nobody can go on, as the lesson is written today
    EXPECT_EQ(firstStep(5), 0u);

    Begun->OnCheckPoint(5);
    auto other = std::make_shared<Shared::PlayerDataModel>(Player().Player());
    other->PlayerId = "somebody else";
    Player().SetPlayer(other, PlayerLoadType::ExistingBound);
    App->Frame(0.01);
    EXPECT_EQ(firstStep(5), 0u);
}

TEST_F(CatalogueTest, FeaturesOpenAtTheirPlace) {
    auto& tutorials = Get<TutorialManager>();
    struct {
        TutorialMenuLock Lock;
        int Chapter, Segment;
        bool IsLocked;
    } cases[] = {
        {TutorialMenuLock::ERRAND, 0, 20, true}, {TutorialMenuLock::ERRAND, 1, 7, true},
        {TutorialMenuLock::ERRAND, 1, 8, false}, {TutorialMenuLock::ERRAND, 2, 1, false},
        {TutorialMenuLock::CITY, 4, 9, true},  // no lesson opens it
    };
    for (const auto& at : cases) {
        GoTo(at.Chapter, at.Segment);
        EXPECT_EQ(tutorials.IsFeatureLocked(at.Lock), at.IsLocked) << at.Chapter << "-" << at.Segment;
    }
}

TEST_F(CatalogueTest, EveryStepHasWhatItNeeds) {
    auto entries = Get<TutorialManager>().GetAllTutorialDatas();
    entries.push_back(Get<TutorialManager>().SpecialTriggerTutorial());
    for (const auto& entry : entries)
        for (const auto& step : entry->TutorialSequence->Dialogues) {
            SCOPED_TRACE(step->RootPrefix);
            if (step->Type == TutorialTaskType::DialogueOnly || step->Type == TutorialTaskType::ActionWithDialogue)
                for (Language language : {Language::EN, Language::ID}) {
                    Get<LocalizationManager>().SetLanguage(language);
                    EXPECT_NE(step->GetDialogue(), "");
                }
            if (step->Type == TutorialTaskType::WaitUntilBattleAction) {
                auto action = ManualBattleActionData::Read(step->BattleAction, step->RootPrefix);
                EXPECT_TRUE(action.GetActivitySignal({}));
                for (const auto& object : action.SpawnUIObjectDataList)
                    EXPECT_TRUE(Get<Content>().Read("layouts/" + object->Layout + ".json")) << object->Layout;
            }
        }
}

TEST_F(CatalogueTest, FeaturesAreExplainedByTheTextsFirst) {
    auto& texts = Get<IFeatureInformationCollectionService>();
    EXPECT_EQ(texts.GetTitle(InformationType::Fight_Club), "Fight Club");
    EXPECT_EQ(texts.GetLoreDescription(InformationType::Errand), "Somebody has to carry the oil.");
    EXPECT_EQ(texts.GetBackgroundImage(InformationType::Errand), "place/causeway");
    EXPECT_EQ(texts.GetTitle("No_Such_Thing"), "No Such Thing");
    EXPECT_EQ(texts.GetGuideDescription("No_Such_Thing"), "STRING_NOT_EXIST");
    EXPECT_EQ(texts.GetBackgroundImage("errand"), "");
}

}  // namespace
