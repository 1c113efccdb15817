#pragma once

#include "engine/Component.h"

namespace ZVK {

using namespace Engine;

// Decorates the part of a screen that its lists leave free, and is gone when one of them reaches down to it.
class Garland : public Component {
    COMPONENT(Garland, Component)
protected:
    void LateUpdate() override;

private:
    std::vector<Ref<SceneObject>> _lists;
};

}  // namespace ZVK
