#include "shell/Components.h"

#include "shell/SampleScreen.h"

namespace ZVK {

Engine::ComponentTable ShellComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &SampleScreen::Info,
    };
    return all;
}

}  // namespace ZVK
