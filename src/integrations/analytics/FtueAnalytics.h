#pragma once

#include "integrations/analytics/AnalyticDataManager.h"

namespace ZVK {

// A step of a new player as a ready event. Features fire a `TrackAnalyticSignal` for it so far.
struct TrackFTUEAnalyticSignal : ISignal {
    explicit TrackFTUEAnalyticSignal(std::string payloadId, EventPayload payload = {}, bool needDuration = false)
        : PayloadID(std::move(payloadId)), Payload(std::move(payload)), NeedDuration(needDuration) {}
    std::string PayloadID;
    EventPayload Payload;
    bool NeedDuration;
};

inline void TrackFTUEAnalytic(AnalyticDataManager& analytics, const TrackFTUEAnalyticSignal& step) {
    analytics.TrackNewFTUE(step.PayloadID, step.Payload);
}

}  // namespace ZVK
