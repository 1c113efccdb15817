#pragma once

#include "foundation/PopupSignals.h"

namespace ZVK {

// The line of this text has become untrue, and goes before its time.
struct EndTimedPopupSignal : ISignal {
    explicit EndTimedPopupSignal(std::string stringGroupPath) : StringGroupPath(std::move(stringGroupPath)) {}
    std::string StringGroupPath;
};

}  // namespace ZVK
