#pragma once

#include "engine/widgets/Control.h"

namespace Engine {

class Toggle;

// Lets only one of several toggles be on. They name it in their `_group`.
class ToggleGroup : public Component {
    COMPONENT(ToggleGroup, Component)
public:
    bool AllowsNone = false;  // whether a tap may turn off the one that is on

private:
    friend class Toggle;
    Ref<Toggle> _chosen;
};

// Something that is on or off: a tab, a switch, a filter.
class Toggle : public Control {
    COMPONENT(Toggle, Control)
public:
    Event<bool> Changed;

    bool IsOn() const { return _isOn; }
    // The others of its group go off first, with or without notice likewise.
    void SetOn(bool isOn) { Set(isOn, true); }
    void SetOnQuietly(bool isOn) { Set(isOn, false); }

    void OnTap(const PointerEvent& event) override;
    void Refresh() override;

protected:
    void OnCreate() override;

private:
    void Set(bool isOn, bool tells);

    bool _isOn = false;
    Optional<ToggleGroup> _group;
    Optional<SceneObject> _whenOn, _whenOff;  // what is only there in one of the states
    std::string _onStyle;                     // of the label
};

}  // namespace Engine
