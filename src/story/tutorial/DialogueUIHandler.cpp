#include "story/tutorial/DialogueUIHandler.h"

#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Camera.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "engine/widgets/Control.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/SceneComponents.h"
#include "foundation/UiLayerSaverService.h"
#include "story/tutorial/InteractiveTutorialBlocker.h"

#include <algorithm>

namespace ZVK {

namespace {

constexpr int Retries = 10, Placements = 20;
constexpr float RetryWait = 1.5f, PlacementWait = 0.5f;
constexpr float AwayWait = 1.5f;  // longer than it takes to go from one screen to the next
constexpr float BackWait = 0.3f;

bool HasText(const Dialogue& step) {
    return step.Type == TutorialTaskType::DialogueOnly || step.Type == TutorialTaskType::ActionWithDialogue;
}

bool HasPointer(const Dialogue& step) {
    bool isAction =
        step.Type == TutorialTaskType::ActionWithDialogue || step.Type == TutorialTaskType::ActionNoDialogue;
    return isAction && (step.ForceDisplayPointer || !step.HideBlocker);
}

}  // namespace

DEFINE_COMPONENT(DialogueUIHandler,
    FIELDS(_defaultPopup, _conversationPopup, _tapPointer, _slidePointer, _holdPointer, _blocker), EVENTS())

void DialogueUIHandler::OnCreate() {
    _screen->Resized.Add(On([this] { _placements = 0; }));  // the target stands elsewhere now
}

void DialogueUIHandler::InitBlocker(Callback<> onTap) { _blocker->Init(std::move(onTap)); }

void DialogueUIHandler::SetDialogue(std::shared_ptr<const Dialogue> step) {
    _step = std::move(step);
    _target = nullptr;
    _hasFound = false;
    _away = _refused = 0;
    _blocker->Object().Opacity *= std::max(0.f, Object().Opacity);  // it grows dark from what is seen of it
    Object().Opacity = 1;
    StopRoutine(_search);

    bool isConversation = _step->DialogueType == TutorialDialogueType::Conversation;
    _defaultPopup->SetContentData(HasText(*_step) && !isConversation ? _step : nullptr);
    _conversationPopup->SetContentData(HasText(*_step) && isConversation ? _step : nullptr);
    _conversationPopup->SetOnTaskDoneCallback(_blocker->OnBlockerClickedDefaultCallback());
    _blocker->SetBlockerClickedCallback(
        isConversation ? _conversationPopup->GetBorderClickedCallback() : _defaultPopup->GetBorderClickedCallback());
    _blocker->Object().SetActive(!_step->HideBlocker);
    _blocker->SetupBlocker({}, {});
    _blocker->SetHoleOpen(true);

    ShowPointer(false);
    if (!HasPointer(*_step)) return;
    if (_step->ButtonId.empty())
        PointAtFixedPlace();
    else
        _search = StartRoutine(SearchPointer());
}

void DialogueUIHandler::Leave() {
    StopRoutine(_search);
    Object().IsLeaving = true;
}

void DialogueUIHandler::CloseHole() { _blocker->SetHoleOpen(false); }

void DialogueUIHandler::ShowPointer(bool isShown) {
    _tapPointer->SetActive(isShown && _step->PointerType == PointerType::Normal);
    _slidePointer->SetActive(isShown && _step->PointerType == PointerType::Slider);
    _holdPointer->SetActive(isShown && _step->PointerType == PointerType::Hold);
}

// Places without a target are counted from the middle of the screen.
void DialogueUIHandler::PointAtFixedPlace() {
    Vector2 size = _screen->Size(), place = _step->TargetPosition;
    Rect safe = _screen->SafeArea();
    place = place + Vector2(safe.X, safe.Y);
    if (!_tablet->IsTablet()) place = place * (0.5f / (size.X / size.Y));
    PointAt(size * 0.5f + place, _step->TargetSize, true);
}

InteractiveTutorialTarget* DialogueUIHandler::FindTarget() const {
    auto scenes = _scenes->All();
    scenes.push_back(&_scenes->Lasting());
    InteractiveTutorialTarget* hidden = nullptr;  // on a screen that may still open
    for (Scene* scene : scenes)
        for (auto* target : scene->GetAll<InteractiveTutorialTarget>()) {
            if (target->Id() != _step->ButtonId) continue;
            if (target->Object().IsActiveInHierarchy()) return target;
            if (!hidden) hidden = target;
        }
    return hidden;
}

Routine DialogueUIHandler::SearchPointer() {
    co_await NextFrame();  // a screen that has just been opened begins to move only then
    for (int retries = Retries;; --retries) {
        // The hand would point at nothing before its screen is laid out, alone and at rest.
        Vector2 place;
        int frames = 30;
        do {
            place = FindPlace();
            co_await NextFrame();
        } while ((FindPlace() != place || IsBeingUncovered()) && --frames > 0);
        if (_target) {
            _hasFound = true;
            _placements = 0;
            PointAtTarget();
            if (IsBehindAScreen()) ShowPointer(false);
            // Behind a screen it has just the time to fade until the next look.
            _sincePlaced = IsBehindAScreen() ? PlacementWait - 0.15f : 0;
            co_return;
        }
        if (retries == 0) break;
        co_await RealSeconds(RetryWait);
    }
    _signalManager->Fire(FailedToFindTutorialTargetSignal(_step->ButtonId));
    _onTargetMissing();
}

Vector2 DialogueUIHandler::FindPlace() {
    _target = FindTarget();
    bool isShown = _target && _target->Object().IsWidget() && _target->Object().IsActiveInHierarchy();
    return isShown ? _target->Object().ScreenArea().Center() : Vector2();
}

bool DialogueUIHandler::IsBeingUncovered() const {
    return _uiLayerSaverService->IsPictureLeaving() ||
           (_target && IsBehindAScreen() && _uiLayerSaverService->IsFrontClosing());
}

void DialogueUIHandler::PointAtTarget() {
    SceneObject& target = _target->Object();
    if (target.IsWidget()) {
        Rect area = target.ScreenArea();
        // A step that names no size means the whole widget.
        return PointAt(area.Center(), _step->TargetSize == Vector2() ? area.Size() : _step->TargetSize,
            target.IsActiveInHierarchy());
    }
    CameraHandler* camera = _uiLayerSaverService->GetMainCameraHandler();
    if (!camera) return;
    Vector3 place = camera->Camera().WorldToScreen(target.WorldPosition());
    PointAt({place.X, place.Y}, _step->TargetSize, true);
}

void DialogueUIHandler::PointAt(Vector2 place, Vector2 hole, bool isShown) {
    for (SceneObject* pointer : {_tapPointer.get(), _slidePointer.get(), _holdPointer.get()})
        pointer->SetWorldPosition({place.X, place.Y, 0});
    ShowPointer(isShown);
    _blocker->SetupBlocker(hole, place);
    _conversationPopup->KeepClearOf({place.X - hole.X / 2, place.Y - hole.Y / 2, hole.X, hole.Y});
}

// Whatever is still sliding in takes the pointer along, and a list may use its rows for something else by now. Where
// something lies over the target, the lesson steps back until that is gone, or the player would stand before a frame
// with nothing to press. Then it catches taps again at once, so that he can't go elsewhere, and is seen a moment later.
// The same holds for a button that can't be pressed, unless it only waits for an answer.
void DialogueUIHandler::Update() {
    if (Object().IsLeaving) {
        Object().Opacity -= _time->UnscaledDelta / 0.15f;
        if (Object().Opacity <= 0) Hide();
        return;
    }
    if (!_hasFound) return;
    _sincePlaced += _time->UnscaledDelta;
    const Control* control = _target ? _target->Object().Get<Control>() : nullptr;
    _refused = control && !control->IsInteractable() ? _refused + _time->UnscaledDelta : 0;
    bool isDue = _sincePlaced >= PlacementWait;
    // What has just opened over the target needs no hand. Taps are held off until the next look.
    if (_away == 0 && _target && IsBehindAScreen() && IsTargetCovered()) {
        _sinceBack = 0;
        Object().Opacity = std::max(0.f, Object().Opacity - _time->UnscaledDelta / 0.15f);
        if (!isDue || Object().Opacity > 0) return;
    }
    if (!isDue && Object().Opacity == 1) return;
    bool isValid = _target && _target->Id() == _step->ButtonId && _target->Object().IsActiveInHierarchy();
    if (isDue && !isValid) {
        _target = FindTarget();
        _placements = 0;
    }
    StepBack(!_target || _refused >= AwayWait || IsTargetCovered());
    if (!isDue) return;
    _sincePlaced = 0;
    if (!_target || _placements == Placements) return;
    PointAtTarget();
    if (++_placements == Placements) _signalManager->Fire(FlagAsSlowPerformanceTutorialTargetSignal(_target->Id()));
}

void DialogueUIHandler::StepBack(bool isAway) {
    // What lay over the target may have been its answer, which ends the step in a moment.
    _sinceBack = isAway ? 0 : _sinceBack + _time->UnscaledDelta;
    Object().Opacity = isAway ? 0 : std::max(Object().Opacity, std::min(1.f, (_sinceBack - BackWait) / 0.15f));
    _blocker->Object().SetActive(!_step->HideBlocker && !isAway);
    _away = isAway ? _away + _time->UnscaledDelta : 0;
    _tutorialManager->IsPlayerElsewhere =
        _away >= AwayWait && (_step->HideBlocker || !_target || !_target->Object().IsActiveInHierarchy() ||
                                 IsBehindAScreen() || _refused >= AwayWait);
}

// Then it isn't even drawn.
bool DialogueUIHandler::IsBehindAScreen() const {
    auto layer = static_cast<UiLayer>(_target->Object().Layer);
    return layer >= UiLayer::Main && layer < _uiLayerSaverService->GetCurrentUiLayer();
}

bool DialogueUIHandler::IsTargetCovered() const {
    const SceneObject& target = _target->Object();
    if (!target.IsWidget() || _step->PointerType == PointerType::Slider) return false;  // fields aren't pressed
    if (!target.IsActiveInHierarchy()) return true;
    const SceneObject* hit = _screen->HitAt(target.ScreenArea().Center());
    if (!hit || hit->IsBelow(target) || target.IsBelow(*hit) || hit->IsBelow(Object())) return false;
    // The wait for an answer and the curtain send the lesson neither away nor back.
    bool isPassing =
        &hit->GetScene() == &_scenes->Lasting() && hit->Layer >= static_cast<uint8_t>(UiLayer::Persistance);
    return !isPassing || Object().Opacity == 0;
}

}  // namespace ZVK
