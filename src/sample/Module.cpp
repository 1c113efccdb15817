#include "foundation/Module.h"

#include "engine/Layouts.h"
#include "sample/SampleScreen.h"

namespace ZVK {

namespace {

constexpr const Engine::ComponentInfo& (*components[])() = {
    &SampleScreen::Info,
};

constexpr GalleryPage pages[] = {
    {"sample",
        [](Engine::Pilot& pilot, Engine::SceneObject& stage) {
            pilot.Client().Get<Engine::Layouts>().Build("screens/sample", stage);
        }},
};

}  // namespace

Module SampleModule() { return {.Components = components, .Pages = {pages}}; }

}  // namespace ZVK
