// A player is led through lessons: the real view over a scene with two buttons.

#include "TutorialWorld.h"
#include "battle/view/ManualBattleActionData.h"
#include "battle/view/PauseBattleView.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Json.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Mask.h"
#include "engine/widgets/Text.h"
#include "foundation/InteractiveTutorialTarget.h"

using namespace ZVK;

namespace {

struct LessonTest : TutorialWorld {
    std::unique_ptr<Pilot> Hand;
    Service Ear;
    int Ended = 0, OtherClicks = 0;
    std::string Log;  // what was told, in order

    void SetUp() override {
        Start();
        Hand = std::make_unique<Pilot>(*App);
        Get<Scenes>().Load("Permanent", true);
        Get<Scenes>().Load("Main");
        Hand->Wait(0.1);
        auto& signals = Get<SignalManager>();
        Hand->Find("Known")->Get<Button>()->Clicked.Add(
            {&Ear, [&signals] { signals.Fire(ButtonClickedSignal("known_button")); }});
        Hand->Find("Other")->Get<Button>()->Clicked.Add({&Ear, [this] { ++OtherClicks; }});
        Hear<InteractiveTutorialTaskFinishedSignal>("step ");
        Hear<InteractiveTutorialFinishSignal>("end ");
        Hear<ForcePauseSignal>("hold ");
        Hear<ForceResumeSignal>("release ");
        Hear<FailedToFindTutorialTargetSignal>("missing ");
        Hear<BattleWaitSignal>("wait ");
    }
    template <class T>
    void Hear(const char* word) {
        Get<SignalManager>().Subscribe<T>(&Ear, [this, word] { Log += word; });
    }
    size_t CheckPoint = 0;
    void Begin(const char* steps, size_t first = 0) {
        auto sequence = std::make_shared<TutorialSequencePreset>();
        sequence->TutorialId = "lesson";
        sequence->Dialogues = *ReadJson<std::vector<std::shared_ptr<Dialogue>>>(steps, {.IsContent = true});
        InteractiveTutorialStartSignal start(sequence, {&Ear, [this] { ++Ended; }});
        start.FirstStep = first;
        start.OnCheckPoint = {&Ear, [this](size_t step) { CheckPoint = step; }};
        Get<SignalManager>().Fire(start);
        Hand->Wait(0.6);
    }
    void TapBeside() {
        Hand->TapAt({40, 40});
        Hand->Wait(0.1);
    }
    std::string Words() {
        SceneObject* words = Hand->Find("Box/Words");
        return words ? words->Get<Text>()->Value() : "";
    }
    TutorialManager& Tutorials() { return Get<TutorialManager>(); }
};

constexpr char taps[] = R"([{"ID": "first", "DialogueType": "Conversation", "Text": "One/s/Two"},
    {"DialogueType": "Conversation", "Text": "There", "Type": "ActionWithDialogue", "ButtonId": "known_button",
     "Action": {"Action": "ButtonClick", "Label": "Known_Button"}},
    {"DialogueType": "Conversation", "Text": "Done"}])";

TEST_F(LessonTest, PagesThenATargetThenTheEnd) {
    Begin(taps);
    EXPECT_TRUE(Tutorials().IsTutorialInProgress());
    EXPECT_EQ(Tutorials().CurrentDialogue, nullptr);
    EXPECT_EQ(Words(), "One");
    EXPECT_FALSE(Hand->Tap("Known", 0.1));
    TapBeside();
    EXPECT_EQ(Words(), "Two");
    TapBeside();
    EXPECT_EQ(Words(), "There");
    EXPECT_NE(Tutorials().CurrentDialogue, nullptr);

    EXPECT_FALSE(Hand->Tap("Other", 0.1));
    TapBeside();
    EXPECT_EQ(Words(), "There");
    EXPECT_TRUE(Hand->Tap("Known", 0.1));
    EXPECT_EQ(Words(), "Done");
    TapBeside();  // too soon after the last one
    EXPECT_EQ(Ended, 0);
    Hand->Wait(0.6);
    TapBeside();
    EXPECT_EQ(Log, "step step step end ");
    EXPECT_EQ(Ended, 1);
    EXPECT_FALSE(Tutorials().IsTutorialInProgress());
    EXPECT_TRUE(Hand->Tap("Other", 0.1));
    EXPECT_EQ(OtherClicks, 1);
    Hand->Wait(1);
    Begin(taps);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);  // though the last one has faded
}

TEST_F(LessonTest, ASecondLessonIsRefusedAndALostSceneEndsTheFirst) {
    Begin(taps);
    Begin(R"([{"DialogueType": "Conversation", "Text": "Me first"}])");
    EXPECT_EQ(Words(), "One");
    Get<Scenes>().Load("Battle");
    Hand->Wait(0.1);
    EXPECT_FALSE(Tutorials().IsTutorialInProgress());
    EXPECT_EQ(Words(), "");
    EXPECT_EQ(Ended, 0);
    Begin(R"([{"DialogueType": "Conversation", "Text": "Now"}])");
    EXPECT_EQ(Words(), "Now");
}

TEST_F(LessonTest, NothingIsLeftOfALessonThatWasCutShort) {
    auto& signals = Get<SignalManager>();
    for (int i = 0; i < 2; ++i) {
        Get<Scenes>().Load("Battle");
        Hand->Wait(0.1);
        Log.clear();
        signals.Fire(InteractiveTutorialTaskCompletedSignal("battle_over"));
        Begin(R"([{"DialogueType": "Conversation", "Text": "Go there", "Type": "ActionWithDialogue", "StopBattle": true,
                   "Action": {"Action": "FormationChange", "Label": "Place_4"}, "CompletedTaskId": "battle_over"},
                  {"DialogueType": "Conversation", "Text": "Well done"}])");
        EXPECT_EQ(Words(), "Go there");
        EXPECT_EQ(Log, "");
        signals.Fire(ActivitySignal(ActionType::FormationChange, "Place_4"));
        Hand->Wait(0.1);
        EXPECT_EQ(Log, "hold ");
        signals.Fire(PauseBattleSignal(true));  // whose menu leads away
    }
}

TEST_F(LessonTest, WhoWasInterruptedGoesOnFromTheLastCheckpoint) {
    constexpr char steps[] = R"([{"Text": "One"}, {"Text": "Two", "IsCheckPoint": true}, {"Text": "Three"}])";
    Begin(steps);
    for (size_t expected : {1u, 1u}) {
        TapBeside();
        EXPECT_EQ(CheckPoint, expected);
        Hand->Wait(0.6);
    }
    Get<Scenes>().Load("Main");
    Hand->Wait(0.1);
    Log.clear();
    Begin(steps, CheckPoint);
    for (int i = 0; i < 2; ++i) {
        TapBeside();
        Hand->Wait(0.6);
    }
    EXPECT_EQ(Log, "step step end ");
    EXPECT_EQ(Ended, 1);
}

TEST_F(LessonTest, WhoHasTakenHisPlaceIsntAskedToGoThere) {
    Get<SignalManager>().Fire(ActivitySignal(ActionType::FormationChange, "Place_4"));
    Begin(R"([{"DialogueType": "Conversation", "Text": "Go there", "Type": "ActionWithDialogue",
         "Action": {"Action": "FormationChange", "Label": "Place_4"}},
        {"DialogueType": "Conversation", "Text": "On we go"}])");
    EXPECT_EQ(Words(), "On we go");
}

TEST_F(LessonTest, AMissingTargetLetsThePlayerGo) {
    Begin(R"([{"Type": "ActionNoDialogue", "ButtonId": "nowhere", "Action": {"Action": "ButtonClick", "Label": "x"}},
              {"Text": "Never said"}])");
    EXPECT_FALSE(Hand->Tap("Other", 2));
    EXPECT_TRUE(Hand->Tap("Other", 2));  // he needn't wait in the dark
    Hand->Wait(9);
    EXPECT_EQ(Ended, 0);
    Hand->Wait(3);
    EXPECT_EQ(Log, "missing step end ");
    EXPECT_EQ(Ended, 1);
    EXPECT_TRUE(Popups.empty());
}

TEST_F(LessonTest, ABattleIsHeldAndReleased) {
    auto& signals = Get<SignalManager>();
    signals.Fire(ActivitySignal(ActionType::BattleReady, ""));
    Begin(R"([{"Type": "WaitUntilAction", "Action": {"Action": "BattleReady"}, "HideBlocker": true},
              {"Type": "WaitUntilBattleAction", "BattleAction": {"BattleActionType": "Wait", "WaitTime": 1}},
              {"Type": "WaitUntilAction", "Action": {"Action": "ZiviCastSkill", "Label": "069"}, "StopBattle": true},
              {"Type": "WaitUntilTurn", "CompletedTaskId": "Bow"}])");
    signals.Fire(PauseBattleSignal(true));
    signals.Fire(PauseBattleSignal(false));
    EXPECT_EQ(Log, "step wait ");
    signals.TryGetHistory<BattleWaitSignal>()->OnBattleActionDoneCallback();
    signals.TryGetHistory<BattleWaitSignal>()->OnBattleActionDoneCallback();  // says it twice
    signals.Fire(ActivitySignal(ActionType::ZiviCastSkill, "069"));
    signals.Fire(ActivitySignal(ActionType::ZiviCastSkill, "069"));
    Hand->Wait(0.3);
    EXPECT_EQ(Log, "step wait step hold ");
    Hand->Wait(0.2);
    EXPECT_EQ(Log, "step wait step hold step ");
    signals.Fire(InteractiveTutorialTaskCompletedSignal("bow"));
    Hand->Wait(0.1);
    EXPECT_EQ(Log, "step wait step hold step step release end ");
    EXPECT_EQ(Ended, 1);
}

TEST_F(LessonTest, WhoIsQuickerThanTheLessonIsntHeldUp) {
    auto& signals = Get<SignalManager>();
    Begin(
        R"([{"Type": "WaitUntilAction", "Action": {"Action": "ZiviEnergyFilled"}, "HideBlocker": true, "StopBattle": true},
              {"Type": "ActionWithDialogue", "Text": "Tap me", "Action": {"Action": "ZiviSkillActiveCharging"},
               "ResumeBattle": true},
              {"DialogueType": "Conversation", "Text": "Well done"}])");
    signals.Fire(ActivitySignal(ActionType::ZiviEnergyFilled, ""));
    signals.Fire(ActivitySignal(ActionType::ZiviSkillActiveCharging, ""));
    Hand->Wait(1);
    EXPECT_EQ(Log, "hold step release step ");
    EXPECT_EQ(Words(), "Well done");
    Get<Scenes>().Load("Main");
    Hand->Wait(0.1);

    // He taps before the screen has told that it is open.
    Begin(
        R"([{"Type": "ActionNoDialogue", "Action": {"Action": "WindowOpened", "Label": "summoning"}, "HideBlocker": true},
              {"Type": "ActionNoDialogue", "Action": {"Action": "ButtonClick", "Label": "summon"}},
              {"DialogueType": "Conversation", "Text": "Who comes?"}])");
    signals.Fire(ButtonClickedSignal("summon"));
    signals.Fire(WindowOpenedActivitySignal("summoning"));
    Hand->Wait(0.1);
    EXPECT_EQ(Words(), "Who comes?");
}

TEST_F(LessonTest, ASecondQuickTapUndoesNothing) {
    Begin(R"([{"Type": "ActionNoDialogue", "ButtonId": "known_button", "ResumeBattle": true,
               "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    ASSERT_TRUE(Hand->Tap("Known", 0.1));
    EXPECT_FALSE(Hand->Tap("Known", 0.1));
    Hand->Wait(0.5);
    EXPECT_EQ(Ended, 1);
}

TEST_F(LessonTest, NothingStandsBeforeTheMenuOfAPausedBattle) {
    auto& signals = Get<SignalManager>();
    Begin(
        R"([{"Type": "WaitUntilAction", "Action": {"Action": "ZiviCastSkill"}, "HideBlocker": true, "StopBattle": true},
              {"DialogueType": "Conversation", "Text": "Well done", "CompletedTaskId": "battle_over"},
              {"Type": "WaitUntilTurn", "CompletedTaskId": "battle_over"}])");
    signals.Fire(ActivitySignal(ActionType::ZiviCastSkill, ""));
    Hand->Wait(0.2);
    signals.Fire(PauseBattleSignal(true));
    Hand->Wait(0.5);
    EXPECT_EQ(Log, "hold step ");
    EXPECT_EQ(Words(), "");
    signals.Fire(PauseBattleSignal(false));
    Hand->Wait(0.1);
    EXPECT_EQ(Words(), "Well done");
    signals.Fire(InteractiveTutorialTaskCompletedSignal("battle_over"));
    EXPECT_EQ(Ended, 1);
}

TEST_F(LessonTest, TheHoleFollowsAWindowThatChangesLate) {
    SceneObject& known = *Hand->Find("Known");
    known.SetRect({.AnchorMin = {0, 0.5f}, .AnchorMax = {0, 0.5f}, .SizeDelta = {100, 60}});
    known.SetPosition({100, 0});
    Begin(R"([{"Type": "ActionNoDialogue", "ButtonId": "known_button",
               "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    Hand->Wait(12);  // somebody reads
    SdlGraphics wide(96, 128);
    Get<Screen>().SetCanvas(wide.Screen());
    Hand->Wait(0.6);
    EXPECT_TRUE(Hand->Tap("Known", 0.1));
    EXPECT_EQ(Ended, 1);
}

TEST_F(LessonTest, AButtonThatCannotBePressedHoldsNobody) {
    Begin(R"([{"Type": "ActionNoDialogue", "ButtonId": "known_button",
               "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    auto* known = Hand->Find("Known")->Get<Button>();
    EXPECT_FALSE(Hand->Tap("Other", 0.5));
    known->SetInteractable(false);
    Hand->Wait(2.1);
    EXPECT_TRUE(Hand->Tap("Other", 0.5));
    known->SetInteractable(true);
    Hand->Wait(0.1);
    EXPECT_FALSE(Hand->Tap("Other", 0.5));
    known->Object().SetPosition({0, 9000});  // far down a list
    Hand->Wait(1);
    EXPECT_TRUE(Hand->Tap("Other", 0.5));
    known->Object().SetPosition({});
    Hand->Wait(1);
    EXPECT_FALSE(Hand->Tap("Other", 0.5));
    SceneObject& list = known->Object().Parent()->AddChild("List");  // which has been scrolled on
    list.SetRect({.SizeDelta = {600, 200}});
    list.SetPosition({0, 400});
    list.Add<Mask>();
    known->Object().SetParent(list);
    Hand->Wait(1);
    EXPECT_TRUE(Hand->Tap("Other", 0.5));
}

TEST_F(LessonTest, ALessonStaysInSightWhileAnAnswerIsAwaited) {
    Begin(R"([{"Type": "ActionNoDialogue", "ButtonId": "known_button",
               "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    SceneObject* wait = Get<Layouts>().Build("parts/panel", *Hand->Find("Dialogue")->Parent());
    EXPECT_FALSE(Hand->Tap("Known", 3));
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);
    wait->Destroy();
    EXPECT_TRUE(Hand->Tap("Known", 0.1));
}

TEST_F(LessonTest, AStepThatBeginsDuringALongWaitWaitsToo) {
    Begin(R"([{"Text": "Hello", "CompletedTaskId": "hello"}, {"Type": "ActionNoDialogue", "ButtonId": "known_button",
               "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    SceneObject* wait = Get<Layouts>().Build("parts/panel", *Hand->Find("Dialogue")->Parent());
    Get<SignalManager>().Fire(InteractiveTutorialTaskCompletedSignal("hello"));
    Hand->Wait(16);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);
    EXPECT_TRUE(Tutorials().IsTutorialInProgress());
    Hand->Find("Known")->Destroy();  // the answer has changed the page
    wait->Destroy();
    Hand->Wait(0.1);
    EXPECT_EQ(Ended, 0);
}

TEST_F(LessonTest, WhoRefusesIsntThanked) {
    Begin(R"([{"DialogueType": "Conversation", "Text": "Will you?", "CompletedTaskId": "refused"},
              {"DialogueType": "Conversation", "Text": "Thank you", "CompletedTaskId": "refused"}])");
    Get<SignalManager>().Fire(InteractiveTutorialTaskCompletedSignal("refused"));
    EXPECT_EQ(Ended, 1);
    EXPECT_EQ(Words(), "Will you?");  // while it fades
}

TEST_F(LessonTest, APlayerWhoWentElsewhereReadsNothingThere) {
    Begin(R"([{"Type": "ActionWithDialogue", "Text": "There", "ButtonId": "known_button", "HideBlocker": true,
               "ForceDisplayPointer": true, "Action": {"Action": "ButtonClick", "Label": "known_button"}}])");
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);
    SceneObject* screen = Get<Layouts>().Build("parts/panel", *Hand->Find("Known")->Parent());
    Hand->Wait(0.6);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 0);
    EXPECT_TRUE(Tutorials().IsTutorialInProgress());  // he may be on his way
    Hand->Wait(2);
    EXPECT_FALSE(Tutorials().IsTutorialInProgress());
    screen->Destroy();
    Hand->Wait(0.6);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);
    EXPECT_TRUE(Tutorials().IsTutorialInProgress());

    // The row shows something else by now, and what is meant stands in another one.
    Hand->Find("Known")->Get<InteractiveTutorialTarget>()->SetId("another");
    Hand->Wait(0.6);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 0);
    Hand->Find("Known")->Get<InteractiveTutorialTarget>()->SetId("known_button");
    Hand->Wait(0.6);
    EXPECT_EQ(Hand->Find("Dialogue")->Opacity, 1);
}

}  // namespace
