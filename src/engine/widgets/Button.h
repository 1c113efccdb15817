#pragma once

#include "engine/widgets/Control.h"

namespace Engine {

// Something to tap.
class Button : public Control {
    COMPONENT(Button, Control)
public:
    Event<> Clicked;

    void OnTap(const PointerEvent&) override {
        if (IsInteractable()) Clicked();
    }
};

}  // namespace Engine
