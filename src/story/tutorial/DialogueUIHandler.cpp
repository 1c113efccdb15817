#include "story/tutorial/DialogueUIHandler.h"

#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Camera.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "engine/TriggerBox.h"
#include "engine/widgets/Control.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/SceneComponents.h"
#include "foundation/UiLayerSaverService.h"
#include "story/tutorial/InteractiveTutorialBlocker.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

namespace {

constexpr int Retries = 10, Placements = 20;
constexpr float RetryWait = 1.5f, PlacementWait = 0.5f;
constexpr float AwayWait = 1.5f;  // longer than it takes to go from one screen to the next
constexpr float OpenWait = 0.6f;  // a screen is open by then
constexpr float Moment = 0.3f;    // what is over sooner changes nothing

bool HasText(const Dialogue& step) {
    return step.Type == TutorialTaskType::DialogueOnly || step.Type == TutorialTaskType::ActionWithDialogue;
}

bool HasPointer(const Dialogue& step) {
    bool isAction =
        step.Type == TutorialTaskType::ActionWithDialogue || step.Type == TutorialTaskType::ActionNoDialogue;
    return isAction && (step.ForceDisplayPointer || !step.HideBlocker);
}

bool HasTarget(const Dialogue& step) { return HasPointer(step) && !step.ButtonId.empty(); }

}  // namespace

DEFINE_COMPONENT(DialogueUIHandler,
    FIELDS(_defaultPopup, _conversationPopup, _tapPointer, _slidePointer, _holdPointer, _blocker), EVENTS())

void DialogueUIHandler::InitBlocker(Callback<> onTap) { _blocker->Init(std::move(onTap)); }

void DialogueUIHandler::SetDialogue(std::shared_ptr<const Dialogue> step) {
    _step = std::move(step);
    _target = nullptr;
    _sight = Sight::Awaited;
    _since = _placements = 0;
    _blocker->Object().Opacity *= Object().Opacity;  // it grows dark from what is seen of it
    Object().Opacity = 1;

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
    if (HasPointer(*_step) && _step->ButtonId.empty()) PointAtFixedPlace();
}

void DialogueUIHandler::Leave() { Object().IsLeaving = true; }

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
    PointAt(size * 0.5f + place, _step->TargetSize);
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

// What the lesson does follows from what is with its target, and from how long it has been so.
void DialogueUIHandler::LateUpdate() {
    if (Object().IsLeaving) {
        Fade(-1);
        if (Object().Opacity == 0) Hide();
        return;
    }
    if (!HasTarget(*_step)) return;
    _since += _time->UnscaledDelta;
    Sight sight = Look();
    if (std::exchange(_sight, sight) != sight) _since = _placements = 0;
    if (_target && !_target->Object().IsActiveInHierarchy()) ShowPointer(false);
    switch (sight) {
        case Sight::Awaited:
            if (_target) return void(_since = Moment);  // what lies over it goes by itself
            StepBackAfter(2 * RetryWait);
            return GiveUpAfter(Retries * RetryWait);
        case Sight::Clear: return Lead();
        case Sight::Grey: return StepBackAfter(1.5f);  // it may only wait for an answer
        case Sight::Covered: return StepBackAfter(Moment);
        case Sight::Behind: return StepBackAfter(0);
    }
}

DialogueUIHandler::Sight DialogueUIHandler::Look() {
    // A list may use its rows for something else by now. Searching all screens takes too long for every frame.
    bool isThere = _target && _target->Id() == _step->ButtonId && _target->Object().IsActiveInHierarchy();
    float wait = _sight == Sight::Awaited ? RetryWait : 0.1f;
    if (!isThere && (_since < Moment || std::fmod(_since, wait) < _time->UnscaledDelta)) _target = FindTarget();
    if (!_target) return _sight == Sight::Awaited ? Sight::Awaited : Sight::Covered;
    const SceneObject& target = _target->Object();
    if (auto* box = target.Get<TriggerBox>(); box && !box->IsEnabled()) return Sight::Covered;
    if (!target.IsWidget() || _step->PointerType == PointerType::Slider) return Sight::Clear;  // fields aren't pressed

    Vector2 middle = target.ScreenArea().Center(), size = _screen->Size();
    const SceneObject* hit = _screen->HitAt(middle);
    bool isHit = hit && (hit->IsBelow(target) || target.IsBelow(*hit) || hit->IsBelow(Object()));
    auto layer = static_cast<UiLayer>(target.Layer);
    bool isBehind = layer >= UiLayer::Main && layer < _uiLayerSaverService->GetCurrentUiLayer();
    bool isActive = target.IsActiveInHierarchy();
    // What goes by itself changes nothing: the wait for an answer, the curtain, and a page that is closing. But the
    // hand doesn't outlast its target.
    bool isPassing = hit && !isHit && hit->OutlivesScenes() && hit->Layer >= static_cast<uint8_t>(UiLayer::Persistance);
    isPassing |= isBehind && _uiLayerSaverService->IsFrontClosing();
    if (isPassing && (isActive || _sight == Sight::Awaited)) return _sight;

    if (isBehind) return Sight::Behind;
    // On a list's further rows it is beyond the screen, or cut off, with nothing in its place.
    bool isOnScreen = Rect{0, 0, size.X, size.Y}.Contains(middle);
    if (!isHit || !isActive || !isOnScreen) return Sight::Covered;
    const Control* control = target.Get<Control>();
    return control && !control->IsInteractable() ? Sight::Grey : Sight::Clear;
}

// Without its target a lesson leads nowhere.
void DialogueUIHandler::GiveUpAfter(float seconds) {
    if (_since < seconds) return;
    _signalManager->Fire(FailedToFindTutorialTargetSignal(_step->ButtonId));
    _onTargetMissing();
}

// Or the player would stand before a frame with nothing to press. Taps are held off a little longer: what he was asked
// to open may have just opened, and he would be quicker than the next step.
void DialogueUIHandler::StepBackAfter(float seconds) {
    if (_since < seconds) return;
    Fade(-1);
    if (Object().Opacity == 0 && _since >= OpenWait) _blocker->Object().SetActive(false);
    if (_since >= seconds + AwayWait) _tutorialManager->IsPlayerElsewhere = true;
}

void DialogueUIHandler::Lead() {
    // A lesson that comes back catches taps at once, so that the player can't go elsewhere, but is seen a moment later:
    // what lay over the target may have been its answer, which ends the step.
    _blocker->Object().SetActive(!_step->HideBlocker);
    _tutorialManager->IsPlayerElsewhere = false;
    if (_since >= Moment) Fade(1);

    // While the target's page is sliding in, the hand would point beside it.
    Rect area = TargetArea();
    bool isMoving = area.Center() != std::exchange(_place, area.Center());
    if (_placements == 0 && isMoving && _since < PlacementWait) return;
    if (_since < _placements * PlacementWait) return;  // a list may be dragged by what the hole shows of it
    // A step that names no size means the whole widget.
    PointAt(area.Center(), _step->TargetSize == Vector2() ? area.Size() : _step->TargetSize);
    if (++_placements == Placements) _signalManager->Fire(FlagAsSlowPerformanceTutorialTargetSignal(_target->Id()));
}

void DialogueUIHandler::Fade(float direction) {
    Object().Opacity = std::clamp(
        Object().Opacity + direction * _time->UnscaledDelta / InteractiveTutorialBlocker::FadeTime, 0.f, 1.f);
}

Rect DialogueUIHandler::TargetArea() const {
    const SceneObject& target = _target->Object();
    if (target.IsWidget()) return target.ScreenArea();
    CameraHandler* camera = _uiLayerSaverService->GetMainCameraHandler();
    Vector3 place = camera ? camera->Camera().WorldToScreen(target.WorldPosition()) : Vector3();
    return {place.X, place.Y};
}

void DialogueUIHandler::PointAt(Vector2 place, Vector2 hole) {
    for (SceneObject* pointer : {_tapPointer.get(), _slidePointer.get(), _holdPointer.get()})
        pointer->SetWorldPosition({place.X, place.Y, 0});
    ShowPointer(true);
    _blocker->SetupBlocker(hole, place);
    _conversationPopup->KeepClearOf({place.X - hole.X / 2, place.Y - hole.Y / 2, hole.X, hole.Y});
}

}  // namespace ZVK
