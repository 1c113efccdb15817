#include "story/tutorial/InteractiveTutorialPopupUIHandler.h"

#include "battle/view/ManualBattleActionData.h"
#include "battle/view/PauseBattleView.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "foundation/StringExtensions.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "story/tutorial/DialogueUIHandler.h"

#include <cstdlib>

namespace ZVK {

namespace {

constexpr float DELAY_PAUSE_RESUME = 0.4f, DELAY_BLOCKER_CLICK = 0.55f;
constexpr float BattleReadyWait = 1.5f, PassiveSkillWait = 6.3f;
constexpr std::string_view START_FTUE_ID = "ftue02_TumangBattle", FINISH_FTUE_ID = "ftue12_freeplay";
constexpr std::string_view FirstLesson = "FV2-010_FirstBattle", LastLesson = "FV2-080_FreePlay";  // the same today

bool IsSame(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

bool WaitsFor(const Dialogue& step, ActionType type, std::string_view label) {
    if (step.Type == TutorialTaskType::DialogueOnly || step.Action.Action != type) return false;
    if (type == ActionType::ZiviLevelUp)  // the hero may have had a higher level before
        return std::atoi(std::string(label).c_str()) >= std::atoi(step.Action.Label.c_str());
    return IsSame(step.Action.Label, label);
}

}  // namespace

DEFINE_COMPONENT(InteractiveTutorialPopupUIHandler, FIELDS(_dialogueUIHandler), EVENTS())

void InteractiveTutorialPopupUIHandler::OnCreate() {
    _signalManager->Subscribe<InteractiveTutorialStartSignal>(
        this, &InteractiveTutorialPopupUIHandler::StartTutorialSequence);
    _signalManager->Subscribe<ActivitySignal>(this, [this](const ActivitySignal& activity) {
        if (activity.Type == ActionType::MainMenuChanged) _menuTab = activity.ActionLabel;
        _done.insert({activity.Type, ToLower(activity.ActionLabel)});
        if (activity.Type == ActionType::BattleReady)
            StartRoutine(OnBattleReady());
        else if (activity.Type != ActionType::None)
            OnCompleteTask(activity.Type, activity.ActionLabel);
    });
    _signalManager->Subscribe<InteractiveTutorialTaskCompletedSignal>(
        this, [this](const InteractiveTutorialTaskCompletedSignal& task) {
            auto isOver = [&](size_t step) {
                return step < _steps.size() && IsSame(task.TutorialTaskID, _steps[step]->CompletedTaskId);
            };
            if (_isStepEnding || !isOver(0)) return;
            // What is over for one step is over for those after it that wait for the same. They aren't even shown.
            while (isOver(1)) _steps.erase(_steps.begin() + 1);
            Next();
        });
    _scenes->Unloaded.Add(On([this](Scene& scene) {
        if (IsSame(scene.Name(), "battle")) _isBattleReady = _isPaused = false;
        _menuTab.clear();
        _done.clear();
        if (IsRunning() && (!_scene || _scene == &scene)) CutShort();
    }));
    _signalManager->Subscribe<PauseBattleSignal>(
        this, [this](const PauseBattleSignal& signal) { SetEnableBlocker(signal.Pause); });
    _dialogueUIHandler->InitBlocker(On(&InteractiveTutorialPopupUIHandler::OnBlockerClicked));
    // Without its target a lesson leads nowhere, so the player is let go.
    _dialogueUIHandler->SetOnTargetMissing(On([this] {
        _steps.resize(1);
        Next();
    }));
}

// ---- The beginning

void InteractiveTutorialPopupUIHandler::StartTutorialSequence(const InteractiveTutorialStartSignal& start) {
    if (!start.TutorialSequence || IsRunning()) return;
    _sequence = start.TutorialSequence;
    _onSequenceEnd = start.OnSequenceEndAction;
    _onCheckPoint = start.OnCheckPoint;
    _steps.assign(_sequence->Dialogues.begin() + static_cast<ptrdiff_t>(start.FirstStep), _sequence->Dialogues.end());
    _scene = _scenes->Active();
    _sequenceStart = _stepStart = _clock->Seconds();
    if (_sequence->TutorialId == START_FTUE_ID || _sequence->TutorialId == FirstLesson)
        _signalManager->Fire(StartTutorialSignal());
    _signalManager->Fire(TutorialStartedSignal({{"id", _sequence->TutorialId}}));
    if (_steps.empty()) return FinishSequence("");

    _tutorialManager->BeginTutorial();
    DisplayDialogue();
    // What is staged begins behind the curtain. Whoever speaks waits until it is up, when that signal counts.
    bool isStaged = _steps.size() > 1 && _steps[1]->Type == TutorialTaskType::WaitUntilBattleAction;
    if (_isBattleReady && (isStaged || !_isCurtainRising)) OnCompleteTask(ActionType::BattleReady, "");
}

void InteractiveTutorialPopupUIHandler::DisplayDialogue() {
    if (_isPaused) return _dialogueUIHandler->Hide();  // it is shown when the battle goes on
    std::shared_ptr<const Dialogue> step = _steps.front();
    bool isDone = LeaveOutTheWay() || std::exchange(_isNextDone, false) || IsDone(step->Action);
    if (isDone || step->Type == TutorialTaskType::WaitUntilBattleAction) _dialogueUIHandler->Hide();
    if (isDone) return CompleteStep();
    for (const auto& lock : step->TemporaryLockDatas) _signalManager->Fire(TemporaryLockFeatureSignal(lock));
    for (TutorialVFX effect : step->Vfx) RequestEffect(effect);
    if (step->Type == TutorialTaskType::WaitUntilBattleAction) {
        if (!std::exchange(_isStepPlayed, true)) PlayBattleAction(step);
    } else if (step->Type == TutorialTaskType::WaitUntilAction && step->HideBlocker) {
        _dialogueUIHandler->Leave();
    } else {
        _dialogueUIHandler->Show();
        _dialogueUIHandler->SetDialogue(step);
    }
}

// A tab that is open can't be opened, whoever is in the party or was asked for his skill needn't be asked again, nor a
// place be filled twice, and whoever has left can't come.
bool InteractiveTutorialPopupUIHandler::IsDone(const TaskAction& action) const {
    if (action.Action == ActionType::MainMenuChanged) return IsSame(action.Label, _menuTab);
    auto isAsked = [&](const auto& hero) { return IsSame(hero.second->HeroId(), action.Label); };
    if (action.Action == ActionType::SelectZivi && std::ranges::none_of(_playerHeroes->HeroFrontDetails, isAsked))
        return true;
    bool isLasting = action.Action == ActionType::SelectZivi || action.Action == ActionType::FormationChange ||
                     action.Action == ActionType::ZiviSkillActiveCharging;
    return isLasting && _done.contains({action.Action, ToLower(action.Label)});
}

// Whoever was free to go may have come by another way to the tab at which the lesson ends.
bool InteractiveTutorialPopupUIHandler::LeaveOutTheWay() {
    const TaskAction& end = _steps.back()->Action;
    if (!Current()->HideBlocker || end.Action != ActionType::MainMenuChanged || !IsDone(end)) return false;
    _steps.erase(_steps.begin(), _steps.end() - 1);
    return true;
}

void InteractiveTutorialPopupUIHandler::PlayBattleAction(std::shared_ptr<const Dialogue> step) {
    Callback<> done = On([this, step] {
        if (step.get() == Current()) Next();
    });
    if (auto signal = ManualBattleActionData::Read(step->BattleAction, step->RootPrefix).GetActivitySignal(done))
        return _signalManager->Fire(signal);
    Log::Error("{} has no battle action", step->RootPrefix);
    done();
}

void InteractiveTutorialPopupUIHandler::RequestEffect(TutorialVFX effect) {
    if (effect == TutorialVFX::PassiveSkill)
        StartRoutine(RequestLater(effect));
    else if (effect != TutorialVFX::None)
        _signalManager->Fire(TutorialVFXRequestSignal(effect));
}

// The notice of a passive skill comes with the blow that it answers.
Routine InteractiveTutorialPopupUIHandler::RequestLater(TutorialVFX effect) {
    co_await Seconds(PassiveSkillWait);
    _signalManager->Fire(TutorialVFXRequestSignal(effect));
}

// ---- How a step ends

Routine InteractiveTutorialPopupUIHandler::OnBattleReady() {
    _isBattleReady = _isCurtainRising = true;
    co_await RealSeconds(BattleReadyWait);
    _isCurtainRising = false;
    OnCompleteTask(ActionType::BattleReady, "");
}

void InteractiveTutorialPopupUIHandler::OnCompleteTask(ActionType type, std::string_view label) {
    const Dialogue* step = Current();
    // Whoever is quicker than the lesson can't do the same again when it asks for that. Screens tell late that they are
    // open.
    bool isNext = _steps.size() > 1 && WaitsFor(*_steps[1], type, label);
    bool isOpen = step && step->Action.Action == ActionType::WindowOpened && type != ActionType::WindowOpened;
    if (isNext && (_isStepEnding || isOpen)) _isNextDone = true;
    if (!step || step->Type == TutorialTaskType::DialogueOnly) return;
    if (LeaveOutTheWay() || WaitsFor(*step, type, label) || (isNext && isOpen)) CompleteStep();
    _isBattleReady = false;
}

void InteractiveTutorialPopupUIHandler::OnBlockerClicked() {
    if (Current() && Current()->Type == TutorialTaskType::DialogueOnly && _time->UnscaledNow >= _tapsCountFrom)
        CompleteStep();
}

void InteractiveTutorialPopupUIHandler::CompleteStep() {
    if (_isStepEnding) return;
    const Dialogue& step = *Current();
    if (step.ClearSkillPassive) _signalManager->Fire(ClearSkillPassive());
    if (step.ShowTutorialPopup) _signalManager->Fire(DisplayTutorialPopup());
    if (!step.StopBattle && !step.ResumeBattle) return Next();
    HoldBattle(step.StopBattle);
    _isStepEnding = true;
    _dialogueUIHandler->CloseHole();
    StartRoutine(NextLater());
}

void InteractiveTutorialPopupUIHandler::HoldBattle(bool isHeld) {
    _holdsBattle = isHeld;
    if (isHeld)
        _signalManager->Fire(ForcePauseSignal());
    else
        _signalManager->Fire(ForceResumeSignal());
}

Routine InteractiveTutorialPopupUIHandler::NextLater() {
    const TutorialSequencePreset* sequence = _sequence.get();
    co_await RealSeconds(DELAY_PAUSE_RESUME);
    if (_sequence.get() == sequence) Next();
}

void InteractiveTutorialPopupUIHandler::Next() {
    _tapsCountFrom = _time->UnscaledNow + DELAY_BLOCKER_CLICK;
    _isStepEnding = _isStepPlayed = false;
    std::shared_ptr<const Dialogue> ended = _steps.front();
    ReportStep(*ended);
    _steps.pop_front();
    _tutorialManager->CurrentDialogue = _steps.empty() ? nullptr : _steps.front();
    _tutorialManager->IsPlayerElsewhere = false;
    if (_steps.empty()) {
        // The next lesson, which waits for an answer, begins in the same dark.
        if (_sequence->ChainToNextTutorial && ended->Type == TutorialTaskType::DialogueOnly)
            StartRoutine(HideUnlessFollowed());
        else
            _dialogueUIHandler->Leave();
        return FinishSequence(ended->ID);
    }
    if (Current()->IsCheckPoint) _onCheckPoint(_sequence->Dialogues.size() - _steps.size());
    if (!Current()->ID.empty())
        _signalManager->Fire(TutorialStepCompletedSignal({{"id", _sequence->TutorialId}, {"step_id", Current()->ID}}));
    DisplayDialogue();
}

Routine InteractiveTutorialPopupUIHandler::HideUnlessFollowed() {
    co_await RealSeconds(0.45f);
    if (!IsRunning()) _dialogueUIHandler->Leave();
}

void InteractiveTutorialPopupUIHandler::ReportStep(const Dialogue& step) {
    if (step.ID.empty()) return _signalManager->Fire(InteractiveTutorialTaskFinishedSignal());
    int duration = static_cast<int>(_clock->Seconds() - _stepStart);
    _signalManager->Fire(InteractiveTutorialTaskFinishedSignal(step.ID, _sequence->TutorialId, duration));
    _analytics->TrackNewFTUE(
        "ftue_sub", {{"main_id", _sequence->TutorialId}, {"sub_id", step.ID}, {"duration", duration}});
    _stepStart = _clock->Seconds();
}

// ---- The end

void InteractiveTutorialPopupUIHandler::FinishSequence(const std::string& lastStep) {
    std::string id = _sequence->TutorialId;
    Callback<> onEnd = std::exchange(_onSequenceEnd, {});
    int duration = static_cast<int>(_clock->Seconds() - _sequenceStart);
    EndSequence();
    _analytics->TrackNewFTUE("ftue_main", {{"main_id", id}, {"duration", duration}});
    _signalManager->Fire(TutorialCompletedSignal({{"id", id}, {"step_id", lastStep}, {"is_skipped", 0}}));
    _signalManager->Fire(InteractiveTutorialFinishSignal(id));
    onEnd();
    if (id == FINISH_FTUE_ID || id == LastLesson) _signalManager->Fire(FinishTutorialSignal());
}

void InteractiveTutorialPopupUIHandler::CutShort() {
    std::string id = _sequence->TutorialId;
    _steps.clear();
    _dialogueUIHandler->Hide();
    EndSequence();
    _signalManager->Fire(InteractiveTutorialFinishSignal(id));
}

void InteractiveTutorialPopupUIHandler::EndSequence() {
    _sequence = nullptr;
    _isStepEnding = _isStepPlayed = _isNextDone = false;
    _tutorialManager->CurrentDialogue = nullptr;
    _tutorialManager->EndTutorial();
    if (_holdsBattle) HoldBattle(false);  // nobody else would let it go on
}

// The battle's own menu covers the lesson.
void InteractiveTutorialPopupUIHandler::SetEnableBlocker(bool isPaused) {
    _isPaused = isPaused;
    if (IsRunning() && (isPaused || !_isStepEnding)) DisplayDialogue();
}

}  // namespace ZVK
