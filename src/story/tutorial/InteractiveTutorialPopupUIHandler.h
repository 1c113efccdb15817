#pragma once

#include "data/tutorial/TutorialSignals.h"
#include "foundation/BaseUiHandler.h"

#include <deque>
#include <set>

namespace Engine {
class Clock;
class Scenes;
class Time;
}  // namespace Engine

namespace ZVK {

class DialogueUIHandler;
class TutorialManager;
class AnalyticDataManager;
class PlayerHeroes;

// Leads the player through a lesson, step by step. `InteractiveTutorialStartSignal` begins one, unless one is running.
// A step ends with a tap, with the activity that it waits for, or with the task or battle action that it names; each
// ends once. A lesson whose scene goes away ends there, and isn't counted as done.
//
// It stands above all scenes, so that lessons can lead from screen to screen.
class InteractiveTutorialPopupUIHandler : public BaseUiHandler {
    COMPONENT(InteractiveTutorialPopupUIHandler, BaseUiHandler)
protected:
    void OnCreate() override;

private:
    void StartTutorialSequence(const InteractiveTutorialStartSignal& start);
    void DisplayDialogue();
    bool IsDone(const TaskAction& action) const;
    bool LeaveOutTheWay();
    void PlayBattleAction(std::shared_ptr<const Dialogue> step);
    void RequestEffect(TutorialVFX effect);
    Routine RequestLater(TutorialVFX effect);

    Routine OnBattleReady();
    void OnCompleteTask(ActionType type, std::string_view label);
    void OnBlockerClicked();
    void CompleteStep();
    void HoldBattle(bool isHeld);
    Routine NextLater();
    void Next();
    Routine HideUnlessFollowed();
    void ReportStep(const Dialogue& step);

    void FinishSequence(const std::string& lastStep);
    void CutShort();
    void EndSequence();
    void SetEnableBlocker(bool isPaused);

    bool IsRunning() const { return _sequence != nullptr; }
    const Dialogue* Current() const { return _steps.empty() ? nullptr : _steps.front().get(); }

    Ref<DialogueUIHandler> _dialogueUIHandler;

    std::shared_ptr<const TutorialSequencePreset> _sequence;  // null while none is running
    Ref<Scene> _scene;                                        // in which it began
    Callback<> _onSequenceEnd;
    Callback<size_t> _onCheckPoint;
    std::deque<std::shared_ptr<Dialogue>> _steps;  // those left; the first is shown
    double _sequenceStart = 0, _stepStart = 0;
    double _tapsCountFrom = 0;
    bool _isStepEnding = false;  // its battle is being held or released first
    bool _isNextDone = false;    // meanwhile the player did what the next step asks for
    bool _isPaused = false;      // the battle's own menu lies over everything
    bool _isStepPlayed = false;  // its battle action has begun
    bool _isBattleReady = false, _isCurtainRising = false, _holdsBattle = false;
    std::string _menuTab;                                // of the main menu that is open
    std::set<std::pair<ActionType, std::string>> _done;  // in this scene

    Inject<SignalManager> _signalManager;
    Inject<TutorialManager> _tutorialManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<AnalyticDataManager> _analytics;
    Inject<Scenes> _scenes;
    Inject<Time> _time;
    Inject<Clock> _clock;
};

}  // namespace ZVK
