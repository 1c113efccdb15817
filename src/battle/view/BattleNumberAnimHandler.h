#pragma once

#include "battle/view/Stage.h"
#include "engine/SceneObject.h"

namespace Engine {
class Time;
}

namespace ZVK::Battle {

// On every floating label and buff pop-up: whether its clip has ended. Lists of incidents wait for it, and so pace the
// battle by its labels; a fast battle goes on before they have been read. One that is hidden before its end counts as
// done.
class BattleNumberAnimHandler : public Component, public IAnimating {
    COMPONENT(BattleNumberAnimHandler, Component)
public:
    void StartAnimating();
    bool DoneAnimating() const override;

    // Called by the clip. It also hides the whole label, which is free for the next use then.
    void AnimationEnd();

protected:
    void OnDisable() override;

private:
    Optional<SceneObject> _label;  // what is hidden; without one, its own object
    Inject<Time> _time;
    double _startedAt = 0;
    bool _isDoneAnimating = true;
};

}  // namespace ZVK::Battle
