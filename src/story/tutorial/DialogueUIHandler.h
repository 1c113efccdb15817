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
// keeps other taps away. It steps back while the target can't be pressed.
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
    void LateUpdate() override;

private:
    // What is with the target. `LateUpdate` says what the lesson does then.
    enum class Sight {
        Awaited,  // it hasn't been seen since the step began
        Clear,    // it can be pressed
        Grey,     // it answers nobody
        Covered,  // something lies over it, or it is out of sight or gone
        Behind,   // a screen or a popup is open over it, so that it isn't even drawn
    };
    Sight Look();
    InteractiveTutorialTarget* FindTarget() const;
    void GiveUpAfter(float seconds);
    void StepBackAfter(float seconds);
    void Lead();
    void Fade(float direction);

    void ShowPointer(bool isShown);
    void PointAtFixedPlace();
    Rect TargetArea() const;
    void PointAt(Vector2 place, Vector2 hole);

    Ref<DialoguePopupUIHandler> _defaultPopup;
    Ref<ConversationDialoguePopupUIHandler> _conversationPopup;
    Ref<SceneObject> _tapPointer, _slidePointer, _holdPointer;
    Ref<InteractiveTutorialBlocker> _blocker;

    std::shared_ptr<const Dialogue> _step;
    Ref<InteractiveTutorialTarget> _target;
    Sight _sight = Sight::Awaited;
    float _since = 0;     // how long it has been so
    int _placements = 0;  // of the pointer, meanwhile
    Vector2 _place;       // of the target, in the last frame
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
