#pragma once

#include "engine/Pointer.h"
#include "engine/Tweens.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

namespace Engine {

// Base of everything that is pressed: buttons, toggles, sliders, fields. How it looks follows from its state: pressed,
// disabled or at rest.
class Control : public Component, public IPressTarget {
    COMPONENT(Control, Component)
public:
    // Whether it answers: itself, and every group that it stands in.
    bool IsInteractable() const;
    void SetInteractable(bool isInteractable);

    void OnPress(const PointerEvent& event) override;
    void OnRelease() override;
    // Brings its look in line with its state.
    virtual void Refresh();

protected:
    void OnEnable() override { Refresh(); }
    void OnDisable() override;

    Optional<Text> _label;
    float _pressedScale = 0.96f;

private:
    void GiveWay(float scale, float seconds, Ease ease);

    bool _isInteractable = true, _isPressed = false;
    Optional<Image> _face;  // shows the state's picture, where there is one for it
    Sprite _pressedPicture, _disabledPicture;
    std::string _disabledStyle;  // of the label

    Inject<Tweens> _tweens;
    Tween _motion;
};

}  // namespace Engine
