#pragma once

#include "engine/Record.h"
#include "foundation/AnalyticSignals.h"

namespace ZVK {

enum class ShareCameraType { UiCamera, VnCamera };  // the interface's, or the world's
ENUM_NAMES(ShareCameraType, UiCamera, VnCamera)

// A share button was pressed; the screen is about to be taken.
struct StartScreenshotSignal : ISignal {
    explicit StartScreenshotSignal(std::string buttonId, ZVK::ShareCameraType camera = ZVK::ShareCameraType::UiCamera)
        : ButtonID(std::move(buttonId)), ShareCameraType(camera) {}
    std::string ButtonID;
    ZVK::ShareCameraType ShareCameraType;
};
struct FinishScreenshotSignal : ISignal {
    explicit FinishScreenshotSignal(std::string buttonId) : ButtonID(std::move(buttonId)) {}
    std::string ButtonID;
};

// A scene of a story is shared.
struct ShareVNSignal : AnalyticSignal {
    ShareVNSignal(std::string vnId, std::string segmentTitle, std::string sceneName)
        : VnId(std::move(vnId)), SegmentTitle(std::move(segmentTitle)), SceneName(std::move(sceneName)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal(
            "Share_VN", {{"VN_id", VnId}, {"segment_title", SegmentTitle}, {"scene_name", SceneName}});
    }
    std::string VnId, SegmentTitle, SceneName;
};

// A hero is shared from where it was won.
struct ShareZiviSignal : AnalyticSignal {
    ShareZiviSignal(std::string ziviName, int rarity, std::string skinId, std::string sourceShare)
        : ZiviName(std::move(ziviName)),
          SkinID(std::move(skinId)),
          SourceShare(std::move(sourceShare)),
          Rarity(rarity) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Share_Zivi",
            {{"zivi_name", ZiviName}, {"zivi_rarity", Rarity}, {"skin_id", SkinID}, {"source_share", SourceShare}});
    }
    std::string ZiviName, SkinID, SourceShare;
    int Rarity;
};

// All heroes of a summon, with commas between them.
struct ShareGachaResultSignal : AnalyticSignal {
    ShareGachaResultSignal(std::string ziviNames, std::string rarities)
        : ZiviName(std::move(ziviNames)), Rarity(std::move(rarities)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Share_Gacha_Result", {{"zivi_name", ZiviName}, {"zivi_rarity", Rarity}});
    }
    std::string ZiviName, Rarity;
};

}  // namespace ZVK
