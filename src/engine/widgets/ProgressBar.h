#pragma once

#include "engine/SceneObject.h"

namespace Engine {

// Covers a part of the parent, from its left side on. The widget is one that stretches along with the parent.
void FillTo(SceneObject& widget, float part);

// A bar that is full at 1 and empty at 0.
class ProgressBar : public Component {
    COMPONENT(ProgressBar, Component)
public:
    float Value() const { return _value; }
    void SetValue(float value);

protected:
    void OnCreate() override { FillTo(*_fill, _value); }

private:
    float _value = 0;
    Ref<SceneObject> _fill;
};

}  // namespace Engine
