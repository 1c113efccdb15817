#pragma once

#include "engine/widgets/Arranger.h"

namespace ZVK {

using namespace Engine;

// Decorates the part of a screen that its lists leave free, and is gone when one of them reaches down to it.
class Garland : public Arranger {
    COMPONENT(Garland, Arranger)
public:
    bool Arrange() override;  // once the lists have their length

private:
    std::vector<Ref<SceneObject>> _lists;
};

}  // namespace ZVK
