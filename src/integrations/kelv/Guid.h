#pragma once

#include "engine/Digest.h"

namespace Kelv {

// A random id as the service writes them: 32 digits in groups of 8, 4, 4, 4 and 12.
inline std::string NewGuid() {
    std::string id = Engine::RandomId();
    for (size_t at : {8, 13, 18, 23}) id.insert(at, "-");
    return id;
}

}  // namespace Kelv
