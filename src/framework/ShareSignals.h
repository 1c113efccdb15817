#pragma once

#include "foundation/AnalyticSignals.h"

namespace ZVK {

// A share button was pressed; the screen is about to be taken.
struct StartScreenshotSignal : ISignal {
    explicit StartScreenshotSignal(std::string buttonId) : ButtonID(std::move(buttonId)) {}
    std::string ButtonID;
};

// A scene of a story is shared.
struct ShareVNSignal : AnalyticSignal {
    ShareVNSignal(std::string vnId, std::string segmentTitle, std::string sceneName)
        : VnId(std::move(vnId)), SegmentTitle(std::move(segmentTitle)), SceneName(std::move(sceneName)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Share_VN",
                                   {{"VN_id", VnId}, {"segment_title", SegmentTitle}, {"scene_name", SceneName}});
    }
    std::string VnId, SegmentTitle, SceneName;
};

}  // namespace ZVK
