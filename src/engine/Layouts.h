#pragma once
#include "engine/SceneObject.h"
namespace Engine {
class Layouts : public Service {
public:
    void BuildScene(Scene&) {}
};
}  // namespace Engine
