#include "foundation/Module.h"

namespace ZVK {

Module ModesModule() { return {}; }

}  // namespace ZVK
