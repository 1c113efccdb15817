#pragma once

#include "engine/Graphic.h"

namespace Engine {

// Fades, hides from pointers, or locks a widget with everything below it.
class OpacityGroup : public Graphic {
    COMPONENT(OpacityGroup, Graphic)
public:
    float Opacity = 1;
    bool BlocksPointers = true;  // otherwise a press goes through to what lies behind

    // A locked group still catches presses, but its buttons don't answer and look disabled.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);
    // Whether no group around the object, or on it, is locked.
    static bool IsOpen(const SceneObject& object);

    void Draw(DrawPass& pass) override;
    void EndDraw(DrawPass& pass) override { pass.Opacity = _around; }
    bool IsHit(Vector2) const override { return false; }
    bool LetsThrough(Vector2) const override { return BlocksPointers; }
    void TakeState(const Component& original) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void RefreshControls();

    bool _isInteractable = true;
    float _around = 1;  // the opacity of the groups around, while it is drawn
};

}  // namespace Engine
