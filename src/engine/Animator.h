#pragma once

#include "engine/AnimatorController.h"
#include "engine/Pictures.h"
#include "engine/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

class Animations;
class Graphic;

// Plays clips on its object and what lies below, by a state machine from a file ("clips": "popup" in a layout). Code
// sets triggers and values; the clips' events call operations by name on every component of the object.
//
//     static constexpr AnimationName FadeOutHash = "Fade Out";
//     if (!Animator::Trigger(_animator, FadeOutHash)) Hide();  // without an animator there is nothing to wait for
//
// A trigger stays set until a state takes it. The machine starts anew, with all values unset and everything back in its
// place, whenever the object is activated. While the object is inactive, triggers and values are ignored; on its way
// out it takes no triggers, so that nothing keeps it from going.
class Animator : public Component {
    COMPONENT(Animator, Component)
public:
    // Whether there is an animator that runs and knows the trigger.
    static bool Trigger(const Ref<Animator>& animator, AnimationName trigger) {
        return animator && animator->SetTrigger(trigger);
    }

    bool SetTrigger(AnimationName trigger);
    void ResetTrigger(AnimationName trigger);
    // Goes at once where the triggers lead, so that nothing more of the present clip happens.
    void TakeTriggers();
    void SetBool(AnimationName parameter, bool value) { SetInt(parameter, value); }
    void SetInt(AnimationName parameter, int value);
    int GetInt(AnimationName parameter) const;
    bool HasParameter(AnimationName parameter) const;
    // Whether one of its clips calls this operation.
    bool Calls(std::string_view operation) const;

    // Goes to a state at once; `share` is how much of its clip is over.
    void Play(AnimationName state, float share = 0);
    void Restart();
    AnimationName CurrentState() const;
    // Of the clip that plays, or that begins with the triggers set just now. 0 while the animator doesn't run.
    float ClipLength() const;

    // Changes the state machine, which starts anew.
    void SetController(std::string name);
    // Whether it goes on where it was after its object has been inactive.
    void SetKeepsState(bool keepsState) { _keepsState = keepsState; }
    void TakeState(const Component& original) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Animations;
    using Controller = AnimatorController;
    using Values = Controller::Values;

    // What a property of the controller is here. Clips write changes to its rest, which is what other code last made of
    // it: a label that was moved elsewhere rises from there.
    struct Target {
        Ref<SceneObject> Object;
        float* Number = nullptr;   // of a component
        Graphic* Shown = nullptr;  // whose tint or picture it is
        Values Rest{}, Written{}, Change{}, From{};
        bool IsReturning = false;  // the last state changed it, this one doesn't
    };

    bool IsListening() const;
    const Controller::State& Current() const { return _controller->States[static_cast<size_t>(_state)]; }
    void Begin();
    void Bind();
    Target FindTarget(const Controller::Property& property);
    int FindParameter(AnimationName parameter) const;  // -1, with an error in the log, when there is none

    void Advance(float seconds);
    bool PassTime(float seconds);
    bool TakeTransition();
    int FindNext(uint64_t triggers) const;
    void Enter(int state);
    void Fire(const Controller::Event& event);

    void Show();
    Values Sample(const Controller::Track& track) const;
    Values ReadTarget(size_t property);
    void Write(size_t property, const Values* change, float share);

    std::string _controllerName;
    bool _keepsState = false;

    Inject<Animations> _animations;
    Inject<Pictures> _pictures;
    std::shared_ptr<const Controller> _controller;
    std::vector<Target> _targets;  // by property
    std::vector<Sprite> _sprites;  // the controller's pictures, then what each property shows at rest
    std::vector<int> _values;      // by parameter
    uint64_t _triggers = 0;        // that a state may take
    uint64_t _newTriggers = 0;     // set since the last step: first comes the time that had passed before
    int _state = 0, _previous = 0;
    float _time = 0;  // in the state; less than 0 while its siblings go first
    size_t _nextEvent = 0;
    int _starts = 0;  // an event may begin everything anew
    bool _hasBegun = false, _isNew = false, _isInStep = false;
    bool _isTouched = false;  // something has changed that the screen doesn't show yet
    bool _isSettled = false;  // nothing moves any more
    bool _isCopy = false;     // what it finds next is the pose that the original was in
};

// Runs all animators, and keeps the controllers that they share.
class Animations : public Service {
public:
    void RunFrame();
    // Shows what late hooks have started, so that nothing is drawn in its old state first.
    void RunLate();

    // By its file below assets/clips. Null, with an error in the log, when it can't be had.
    std::shared_ptr<const AnimatorController> Load(const std::string& name);

private:
    friend class Animator;
    JsonValue Read(const std::string& name, int depth) const;

    Inject<class Content> _content;
    Inject<Theme> _theme;
    Inject<Time> _time;
    std::unordered_map<std::string, std::shared_ptr<const AnimatorController>> _controllers;
    std::vector<Animator*> _running;
};

}  // namespace Engine
