#include "shell/Modules.h"

namespace ZVK {

#define MAKE_MODULE(Name) Name##Module(),

const std::vector<Module>& AllModules() {
    static const std::vector<Module> all = {MODULES(MAKE_MODULE)};
    return all;
}

}  // namespace ZVK
