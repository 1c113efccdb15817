#pragma once

#include "engine/Record.h"

namespace Kelv {

enum class Platform {
    UNKNOWN = -1,
    WEBGL = 1,
    IOS = 2,
    ANDROID = 4,
    AMAZON = 8,
    WINDOWS = 16,
    DESKTOP = 32,
    TVOS = 64,
    MACOS = 128,
    ENGINE = 256,
};
ENUM_NAMES(Platform, UNKNOWN, WEBGL, IOS, ANDROID, AMAZON, WINDOWS, DESKTOP, TVOS, MACOS, ENGINE)

// Of the build that runs.
constexpr Platform ToKelvPlatform() {
#if defined(__ANDROID__)
    return Platform::ANDROID;
#else
    return Platform::DESKTOP;
#endif
}

}  // namespace Kelv
