#pragma once

#include "foundation/SignalManager.h"

#include <string>

namespace ZVK {

enum class ShareCameraType { UiCamera, VnCamera };

// The screen is about to be captured, to be shared with others. What doesn't belong on the picture hides until it is
// done.
struct StartScreenshotSignal : ISignal {
    StartScreenshotSignal(std::string buttonId, ZVK::ShareCameraType cameraType)
        : ButtonID(std::move(buttonId)), ShareCameraType(cameraType) {}
    std::string ButtonID;
    ZVK::ShareCameraType ShareCameraType;
};
struct FinishScreenshotSignal : ISignal {
    explicit FinishScreenshotSignal(std::string buttonId) : ButtonID(std::move(buttonId)) {}
    std::string ButtonID;
};

}  // namespace ZVK
