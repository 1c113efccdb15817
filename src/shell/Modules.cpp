#include "shell/Modules.h"

#include "engine/Layouts.h"

namespace ZVK {

#define MAKE_MODULE(Name) Name##Module(),

const std::vector<Module>& AllModules() {
    static const std::vector<Module> all = {MODULES(MAKE_MODULE)};
    return all;
}

void AddModules(Engine::Layouts& layouts) {
    for (const Module& module : AllModules()) {
        layouts.AddComponents(module.Components);
        if (module.Main) layouts.AddInstaller("MainInstaller", module.Main);
        if (module.Battle) layouts.AddInstaller("BattleInstaller", module.Battle);
        if (module.Tower) layouts.AddInstaller("TowerInstaller", module.Tower);
        if (module.Labyrinth) layouts.AddInstaller("LabyrinthInstaller", module.Labyrinth);
    }
}

}  // namespace ZVK
