#pragma once

#include "story/tutorial/DialoguePopups.h"

namespace Engine {
class Scenes;
class Screen;
class Time;
}  // namespace Engine

namespace ZVK {

class InteractiveTutorialBlocker;
class InteractiveTutorialTarget;
class TabletHandler;
class TutorialManager;
struct IUiLayerSaverService;

// Shows one step of a lesson over whatever is on the screen: its text, a pointer at its target, and the frame that
// keeps other taps away. It looks for a target that isn't there yet, and follows one that moves.
class DialogueUIHandler : public BaseUiHandler {
    COMPONENT(DialogueUIHandler, BaseUiHandler)
public:
    // A tap beside the target calls back, unless a page of the text has to be turned first.
    void InitBlocker(Callback<> onTap);
    void SetDialogue(std::shared_ptr<const Dialogue> step);
    // There is nothing more to show: the light comes back as slowly as it went.
    void Leave();
    // What the step asked for is done: a second quick tap would undo it.
    void CloseHole();
    // The target of the step never came.
    void SetOnTargetMissing(Callback<> action) { _onTargetMissing = std::move(action); }

protected:
    void OnCreate() override;
    void Update() override;

private:
    void ShowPointer(bool isShown);
    void PointAtFixedPlace();
    Routine SearchPointer();
    InteractiveTutorialTarget* FindTarget() const;
    Vector2 FindPlace();
    bool IsBeingUncovered() const;
    void PointAtTarget();
    void PointAt(Vector2 place, Vector2 hole, bool isShown);
    bool IsTargetCovered() const;
    bool IsBehindAScreen() const;
    void StepBack(bool isAway);

    Ref<DialoguePopupUIHandler> _defaultPopup;
    Ref<ConversationDialoguePopupUIHandler> _conversationPopup;
    Ref<SceneObject> _tapPointer, _slidePointer, _holdPointer;
    Ref<InteractiveTutorialBlocker> _blocker;

    std::shared_ptr<const Dialogue> _step;
    Ref<InteractiveTutorialTarget> _target;
    RoutineId _search;
    bool _hasFound = false;  // the target, which may be gone again
    float _sincePlaced = 0, _away = 0, _sinceBack = 0;
    float _refused = 0;  // how long the target has answered nobody
    int _placements = 0;
    Callback<> _onTargetMissing;

    Inject<SignalManager> _signalManager;
    Inject<Scenes> _scenes;
    Inject<Screen> _screen;
    Inject<Time> _time;
    Inject<TabletHandler> _tablet;
    Inject<TutorialManager> _tutorialManager;
    Inject<IUiLayerSaverService> _uiLayerSaverService;
};

}  // namespace ZVK
