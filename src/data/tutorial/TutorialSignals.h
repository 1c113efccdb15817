#pragma once

#include "data/tutorial/TutorialPresets.h"
#include "foundation/ActivitySignals.h"
#include "foundation/AnalyticSignals.h"

// What the lessons and the screens that they lead through tell each other.

namespace ZVK {

// Begins a sequence, unless one is running. The action runs after its last step, not when the sequence is cut short.
// Whoever hears of its checkpoints can let it go on from there another time.
struct InteractiveTutorialStartSignal : ISignal {
    explicit InteractiveTutorialStartSignal(
        std::shared_ptr<const TutorialSequencePreset> sequence, Callback<> onSequenceEnd = {})
        : TutorialSequence(std::move(sequence)), OnSequenceEndAction(std::move(onSequenceEnd)) {}
    std::shared_ptr<const TutorialSequencePreset> TutorialSequence;
    Callback<> OnSequenceEndAction;
    size_t FirstStep = 0;
    Callback<size_t> OnCheckPoint;  // the step's number
};
// A sequence has ended, whichever way.
struct InteractiveTutorialFinishSignal : ISignal {
    explicit InteractiveTutorialFinishSignal(std::string tutorialId) : TutorialID(std::move(tutorialId)) {}
    std::string TutorialID;
    int Duration = 0;
};
// A step has ended. Steps without an id tell neither ids nor time.
struct InteractiveTutorialTaskFinishedSignal : AnalyticSignal {
    InteractiveTutorialTaskFinishedSignal() = default;
    InteractiveTutorialTaskFinishedSignal(std::string taskId, std::string tutorialId, int duration)
        : TutorialTaskID(std::move(taskId)), TutorialID(std::move(tutorialId)), Duration(duration) {}
    std::string TutorialTaskID, TutorialID;
    int Duration = -1;  // in seconds
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Interactive_Tutorial_Task_Finished",
            {{"Tutorial_Task_ID", TutorialTaskID}, {"TutorialID", TutorialID}, {"Duration", Duration}});
    }
};

// A screen reports a task by name. It ends the step that waits for it, whatever else would.
struct InteractiveTutorialTaskCompletedSignal : ISignal {
    explicit InteractiveTutorialTaskCompletedSignal(std::string taskId) : TutorialTaskID(std::move(taskId)) {}
    std::string TutorialTaskID;
};

// ---- What a step asks of the screens
// Locks something until this step has ended.
struct TemporaryLockFeatureSignal : ISignal {
    explicit TemporaryLockFeatureSignal(TemporaryLockData lock) : TempLock(std::move(lock)) {}
    TemporaryLockData TempLock;
};
struct TutorialVFXRequestSignal : ISignal {
    explicit TutorialVFXRequestSignal(ZVK::TutorialVFX effect) : TutorialVFX(effect) {}
    ZVK::TutorialVFX TutorialVFX;
};
// Tells how the game goes on once the player is on his own.
struct DisplayTutorialPopup : ISignal {};
// Hold the battle and let it go on, and take away the notices of passive skills.
ACTIVITY(ForcePauseSignal, None);
ACTIVITY(ForceResumeSignal, None);
ACTIVITY(ClearSkillPassive, None);

// ---- Around the lessons
// A battle was lost: there may be something to say about it.
struct TriggerSpecialTutorialSignal : ISignal {};
// The main menu's locks are set, and its lesson, if one is due, has begun.
struct DisplayTutorialDoneSignal : ISignal {};

// For analytics: what a step should have pointed at was never there, or never came to rest.
struct FailedToFindTutorialTargetSignal : AnalyticSignal {
    explicit FailedToFindTutorialTargetSignal(std::string id) : TutorialtargetId(std::move(id)) {}
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Failed_Get_Tutorial_Target"); }
    std::string TutorialtargetId;
};
struct FlagAsSlowPerformanceTutorialTargetSignal : AnalyticSignal {
    explicit FlagAsSlowPerformanceTutorialTargetSignal(std::string id) : TutorialtargetId(std::move(id)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Flagged_As_Slow_Performance_Tutorial_Target");
    }
    std::string TutorialtargetId;
};

// Makes the frame around a step's target visible, for whoever writes lessons.
struct TutorialDebugToggleSignal : ActivitySignal {
    explicit TutorialDebugToggleSignal(bool isActive) : ActivitySignal(ActionType::None, {}), IsActive(isActive) {}
    bool IsActive;
};

}  // namespace ZVK
