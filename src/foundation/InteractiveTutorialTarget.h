#pragma once

#include "engine/Component.h"

#include <string>

namespace ZVK {

using namespace Engine;

// Marks a widget, or a thing in the world, that a step of the tutorial can point at. Of several with one id the first
// in the scene counts, also when it is inactive.
class InteractiveTutorialTarget : public Component {
    COMPONENT(InteractiveTutorialTarget, Component)
public:
    const std::string& Id() const { return _id; }
    void SetId(std::string id) {  // an empty one changes nothing
        if (!id.empty()) _id = std::move(id);
    }

private:
    std::string _id;
};

}  // namespace ZVK
