#pragma once

#include "engine/Geometry.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameState.h"
#include "records/CampaignPlace.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The script of the interactive tutorial. It is one file of content, read once and then initialised.

namespace ZVK {

// What ends a step: a tap, the activity it names, or the battle's report that its action is done.
enum class TutorialTaskType {
    DialogueOnly,
    ActionWithDialogue,
    ActionNoDialogue,
    WaitUntilAction,
    WaitUntilTurn,
    WaitUntilBattleAction
};
ENUM_NAMES(TutorialTaskType, DialogueOnly, ActionWithDialogue, ActionNoDialogue, WaitUntilAction, WaitUntilTurn,
    WaitUntilBattleAction)

enum class TutorialDialogueType { Default, Conversation };
ENUM_NAMES(TutorialDialogueType, Default, Conversation)

enum class TutorialDialogueConversationSide { Left, Right };
ENUM_NAMES(TutorialDialogueConversationSide, Left, Right)

enum class PointerType { Normal, Slider, Hold };
ENUM_NAMES(PointerType, Normal, Slider, Hold)

enum class TutorialVFX { None, Element, ElementGrid, EffectiveArrow, LightAndDark, PassiveSkill, BattleButton };
ENUM_NAMES(TutorialVFX, None, Element, ElementGrid, EffectiveArrow, LightAndDark, PassiveSkill, BattleButton)

// Nobody heeds any but the first two.
enum class TemporaryLock { TapZivi, HoldZivi, EnemyDetail, EnemyDetailExcept, ScrollRectDisable };
ENUM_NAMES(TemporaryLock, TapZivi, HoldZivi, EnemyDetail, EnemyDetailExcept, ScrollRectDisable)

// Until the step ends.
struct TemporaryLockData {
    TemporaryLock Lock = TemporaryLock::TapZivi;
    std::string ZiviId;  // the hero whose box it concerns
    RECORD(TemporaryLockData, Lock, ZiviId)
};

struct TaskAction {
    ActionType Action = ActionType::None;
    std::string Label;
    RECORD(TaskAction, Action, Label)
};

// One step.
struct Dialogue {
    std::string ID;
    TutorialTaskType Type = TutorialTaskType::DialogueOnly;
    TutorialDialogueType DialogueType = TutorialDialogueType::Default;
    TutorialDialogueConversationSide ConversationDialogueSide = TutorialDialogueConversationSide::Left;
    std::string Portrait;  // a picture
    bool FlipPortrait = false;
    std::string StringType = "TUTORIAL";
    std::string Text;  // where the text tables have none
    Engine::Vector2 Position;
    TaskAction Action;
    std::string ButtonId;  // the `InteractiveTutorialTarget` to point at; without one, it is the place below
    Engine::Vector2 TargetPosition, TargetSize;
    std::string CompletedTaskId;
    bool HideBlocker = false;
    ZVK::PointerType PointerType = ZVK::PointerType::Normal;
    bool ForceDisplayPointer = false;
    bool HoldButton = false;
    bool IsCheckPoint = false;
    Engine::AnyValue BattleAction;  // a `ManualBattleActionData`, which the battle scene reads
    // What happens when the step ends.
    bool StopBattle = false, ResumeBattle = false, ClearSkillPassive = false, ShowTutorialPopup = false;
    // And when it begins.
    std::vector<TutorialVFX> Vfx;
    std::vector<TemporaryLockData> TemporaryLockDatas;
    RECORD(Dialogue, ID, Type, DialogueType, ConversationDialogueSide, Portrait, FlipPortrait, StringType, Text,
        Position, Action, ButtonId, TargetPosition, TargetSize, CompletedTaskId, HideBlocker, PointerType,
        ForceDisplayPointer, HoldButton, IsCheckPoint, BattleAction, StopBattle, ResumeBattle, ClearSkillPassive,
        ShowTutorialPopup, Vfx, TemporaryLockDatas)

    // Such as "FIRST_BATTLE_2": names the battle action, and with "_DIALOGUE" the step's text.
    std::string RootPrefix;  // unlisted: it follows from the tutorial's name

    void Initialize(std::string_view tutorialName, size_t index);
    std::string GetDialogue() const;
};

struct TutorialSequencePreset {
    std::string TutorialId;
    bool ChainToNextTutorial = false;
    std::vector<std::shared_ptr<Dialogue>> Dialogues;
    RECORD(TutorialSequencePreset, TutorialId, ChainToNextTutorial, Dialogues)
};

// Tutorials start in the scene of this name, but `BATTLELOST` after a defeat.
enum class TutorialLocation { BATTLE, MAIN, BATTLELOST };
ENUM_NAMES(TutorialLocation, BATTLE, MAIN, BATTLELOST)

struct TutorialData {
    std::string Name;
    ZVK::TutorialLocation TutorialLocation = ZVK::TutorialLocation::BATTLE;
    int32_t TutorialChapter = 0, TutorialSegment = 0;                      // from where on in the campaign
    ZVK::TutorialMenuLock TutorialMenuLock = ZVK::TutorialMenuLock::NONE;  // locked until then
    std::shared_ptr<TutorialSequencePreset> TutorialSequence;
    RECORD(TutorialData, Name, TutorialLocation, TutorialChapter, TutorialSegment, TutorialMenuLock, TutorialSequence)

    // Whether this place of the campaign is its own or a later one.
    bool IsReached(CampaignPlace place) const { return place >= CampaignPlace{TutorialChapter, TutorialSegment}; }
};

struct TutorialDataPreset {
    std::vector<std::shared_ptr<TutorialData>> TutorialDatas;
    std::shared_ptr<TutorialData> SpecialTriggerTutorialData;
    RECORD(TutorialDataPreset, TutorialDatas, SpecialTriggerTutorialData)

    void Initialize() const;  // gives each step its name
    // Null past the end.
    std::shared_ptr<TutorialData> GetTutorialDatas(size_t index) const;
    // Of the first tutorial at exactly this place; 0 when there is none.
    size_t GetTutorialDatasIndex(int32_t chapter, int32_t segment) const;
    // Whether a tutorial is due at this place of the campaign, in the active scene.
    bool IsTriggered(size_t index, int32_t chapter, int32_t segment, std::string_view scene) const;
    // The same for the hidden tutorial, which starts in battles only.
    bool IsHiddenTutorialTriggered(size_t index, int32_t chapter, int32_t segment, std::string_view scene) const;
};

}  // namespace ZVK
