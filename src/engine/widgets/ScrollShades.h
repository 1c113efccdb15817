#pragma once

#include "engine/Component.h"

namespace Engine {

class ScrollView;

// Lets a list fade out where its view cuts it off. At the list's own ends there is no shade.
class ScrollShades : public Component {
    COMPONENT(ScrollShades, Component)
protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();

    Ref<ScrollView> _view;
    Ref<SceneObject> _above, _below;
};

}  // namespace Engine
