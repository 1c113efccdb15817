#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Button;
class Time;
}  // namespace Engine

namespace ZVK {

// Keeps taps away from everything but the target of a step: four borders around a hole. They darken what lies below
// them, so the target stays lit.
class InteractiveTutorialBlocker : public Component {
    COMPONENT(InteractiveTutorialBlocker, Component)
public:
    static constexpr float FadeTime = 0.15f;  // of the whole lesson

    void Init(Callback<> action);
    // What a tap on the borders does; with nothing, the default.
    void SetBlockerClickedCallback(Callback<> action);
    const Callback<>& OnBlockerClickedDefaultCallback() const { return _default; }
    // The hole, by its middle on the screen.
    void SetupBlocker(Vector2 size, Vector2 place);
    void SetHoleOpen(bool isOpen);  // or taps end there, too

protected:
    void OnCreate() override;
    void OnEnable() override;
    void Update() override;

private:
    Ref<SceneObject> _center, _spot;  // the hole, and the light around it
    Ref<Button> _above, _below, _left, _right;
    Callback<> _default, _clicked;
    double _lastSeen = -1;
    Inject<SignalManager> _signalManager;
    Inject<Time> _time;
};

}  // namespace ZVK
