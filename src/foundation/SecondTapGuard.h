#pragma once

#include "engine/Component.h"

namespace Engine {
class Pointer;
class Time;
}  // namespace Engine

namespace ZVK {

class SignalManager;

// A pane that lies under the finger for a moment when a screen or popup has opened: the second tap of a double tap was
// meant for what stood there before.
class SecondTapGuard : public Component {
    COMPONENT(SecondTapGuard, Component)
protected:
    void OnCreate() override;
    void Update() override;

private:
    static constexpr double Moment = 0.25;  // too short to have seen what has come

    Ref<SceneObject> _pane;
    double _end = 0;
    Inject<SignalManager> _signalManager;
    Inject<Pointer> _pointer;
    Inject<Time> _time;
};

}  // namespace ZVK
