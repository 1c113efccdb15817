#pragma once

#include "battle/view/Stage.h"
#include "engine/SceneObject.h"

namespace ZVK::Battle {

// On every floating label and buff pop-up: whether its clip has ended. Lists of incidents wait for it, and so pace the
// battle by its labels. One that is hidden before its end counts as done.
class BattleNumberAnimHandler : public Component, public IAnimating {
    COMPONENT(BattleNumberAnimHandler, Component)
public:
    void StartAnimating() { _isDoneAnimating = false; }
    bool DoneAnimating() const override { return _isDoneAnimating; }

    // Called by the clip. It also hides the whole label, which is free for the next use then.
    void AnimationEnd();

protected:
    void OnDisable() override;

private:
    Optional<SceneObject> _label;  // what is hidden; without one, its own object
    bool _isDoneAnimating = true;
};

}  // namespace ZVK::Battle
