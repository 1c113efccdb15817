#pragma once

#include "engine/Pointer.h"
#include "engine/widgets/Image.h"

namespace Engine {

// Something to tap. How it looks follows from its state: pressed, disabled or at rest.
class Button : public Component, public IPressTarget {
    COMPONENT(Button, Component)
public:
    Event<> Clicked;

    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);

    void OnPress(const PointerEvent&) override;
    void OnTap(const PointerEvent&) override;
    void OnRelease() override;

protected:
    void OnEnable() override { Refresh(); }
    void OnDisable() override;

private:
    void Refresh();

    bool _isInteractable = true, _isPressed = false;
    Optional<Image> _face;  // shows the state's picture, where there is one for it
    Sprite _pressedPicture, _disabledPicture;
    Sprite _restingPicture;
};

}  // namespace Engine
