#pragma once

#include "engine/Graphic.h"

namespace Engine {

// Hides a widget with everything below it from pointers, or locks it. To fade it, set its object's opacity.
class ControlGroup : public Graphic {
    COMPONENT(ControlGroup, Graphic)
public:
    bool BlocksPointers = true;  // otherwise a press goes through to what lies behind

    // A locked group still catches presses, but its buttons don't answer and look disabled.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);
    // Whether no group around the object, or on it, is locked.
    static bool IsOpen(const SceneObject& object);

    bool IsHit(Vector2) const override { return false; }
    bool LetsThrough(Vector2) const override { return BlocksPointers; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void RefreshControls();

    bool _isInteractable = true;
};

}  // namespace Engine
