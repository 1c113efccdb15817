#pragma once

#include "engine/widgets/Control.h"

namespace Engine {

// Something to tap.
class Button : public Control {
    COMPONENT(Button, Control)
public:
    Event<> Clicked;
    bool IsCostly = false;                                // a tap spends something, and nothing asks again
    virtual bool IsForManyTaps() const { return false; }  // one after another, on purpose

    void OnTap(const PointerEvent&) override {
        if (IsInteractable()) Clicked();
    }
};

}  // namespace Engine
