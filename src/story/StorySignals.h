#pragma once

#include "foundation/AnalyticSignals.h"
#include "records/CampaignPlace.h"

namespace ZVK {

namespace Shared {
struct SegmentDataModel;
}

// The player skips the story that is on the screen.
struct VNSkipSignal : ISignal {};

// A segment of the campaign begins. It lives as long as the campaign's table.
struct CampaignPlaySegmentSignal : ISignal {
    explicit CampaignPlaySegmentSignal(const Shared::SegmentDataModel* segment) : Segment(segment) {}
    const Shared::SegmentDataModel* Segment;
};

// Whether it is the first that a new player sees. Two battles come before it today.
inline bool IsFirstStory(const std::optional<CampaignPlace>& place) {
    return place == CampaignPlaces::Beginning || place == CampaignPlaces::FirstMenu;
}

// For analytics, with the ids of chapter and segment or the name of a scene.
struct NarrativeStartedSignal : TrackKelvAnalyticSignal {
    explicit NarrativeStartedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("narrativeStarted", std::move(payload)) {}
};
struct NarrativeCompletedSignal : TrackKelvAnalyticSignal {
    explicit NarrativeCompletedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("narrativeCompleted", std::move(payload)) {}
};

// Likewise for the stories of the chronicles.
struct StoryChronicleSignal : AnalyticSignal {
    StoryChronicleSignal(std::string event, std::string sceneName)
        : Event(std::move(event)), SceneName(std::move(sceneName)) {}
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal(Event, {{"scene_name", SceneName}}); }
    std::string Event, SceneName;
};
struct StoryChronicleStartSignal : StoryChronicleSignal {
    explicit StoryChronicleStartSignal(std::string scene) : StoryChronicleSignal("story_chronicle_start", scene) {}
};
struct StoryChronicleEndSignal : StoryChronicleSignal {
    explicit StoryChronicleEndSignal(std::string scene) : StoryChronicleSignal("story_chronicle_end", scene) {}
};
struct StoryChronicleSkipSignal : StoryChronicleSignal {
    explicit StoryChronicleSkipSignal(std::string scene) : StoryChronicleSignal("story_chronicle_skip", scene) {}
};

}  // namespace ZVK
