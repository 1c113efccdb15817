#pragma once

#include "engine/Dictionary.h"
#include "foundation/SignalManager.h"

#include <string>
#include <variant>

namespace ZVK {

// What an analytics event says, in the order in which it was added. The first value of a key stays.
class EventPayload {
public:
    using Value = std::variant<int32_t, int64_t, float, double, bool, std::string>;

    EventPayload() = default;
    EventPayload(std::initializer_list<std::pair<std::string, Value>> values) {
        for (const auto& [key, value] : values) Add(key, value);
    }
    void Add(std::string_view key, Value value) {
        if (!_data.Contains(key)) _data[key] = std::move(value);
    }
    const Dictionary<std::string, Value>& GetData() const { return _data; }

private:
    Dictionary<std::string, Value> _data;
};

// A ready event. With `WithoutDuration` it still gets the time that the player took.
struct TrackAnalyticSignal : ISignal {
    explicit TrackAnalyticSignal(std::string payloadId, EventPayload payload = {}, bool withoutDuration = false)
        : PayloadID(std::move(payloadId)), Payload(std::move(payload)), WithoutDuration(withoutDuration) {}
    std::string PayloadID;
    EventPayload Payload;
    bool WithoutDuration;
};

// One that the vendor who counts installations gets, too.
struct TrackAppsFlyerAnalyticSignal : TrackAnalyticSignal {
    using TrackAnalyticSignal::TrackAnalyticSignal;
};

// Base of the signals that are events at the same time: whoever fires them needs to do nothing more.
//
//     TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Skin_Used", {{"skin_id", SkinId}}); }
struct AnalyticSignal : ISignal {
    virtual TrackAnalyticSignal ToEvent() const = 0;
};

// A step on the way of a new player, which is reported once.
struct FunnelSignal : ISignal {
    explicit FunnelSignal(std::string step, EventPayload payload = {})
        : PayloadID(std::move(step)), Payload(std::move(payload)) {}
    std::string PayloadID;
    EventPayload Payload;
};
struct StartTutorialSignal : FunnelSignal {
    StartTutorialSignal() : FunnelSignal("start_tutorial") {}
};
struct FinishTutorialSignal : FunnelSignal {
    FinishTutorialSignal() : FunnelSignal("finish_tutorial") {}
};

// An event for the game's own analytics service.
struct TrackKelvAnalyticSignal : ISignal {
    TrackKelvAnalyticSignal(std::string payloadId, EventPayload payload)
        : PayloadID(std::move(payloadId)), Payload(std::move(payload)) {}
    std::string PayloadID;
    EventPayload Payload;
};
struct TutorialStartedSignal : TrackKelvAnalyticSignal {
    explicit TutorialStartedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("tutorialStarted", std::move(payload)) {}
};
struct TutorialStepCompletedSignal : TrackKelvAnalyticSignal {
    explicit TutorialStepCompletedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("tutorialStepCompleted", std::move(payload)) {}
};
struct TutorialCompletedSignal : TrackKelvAnalyticSignal {
    explicit TutorialCompletedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("tutorialCompleted", std::move(payload)) {}
};

// Crash reporting. Absent while there is none.
struct IErrorManager {
    virtual ~IErrorManager() = default;
    // Reports a failure that the application survived.
    virtual void SendException(const std::string& message) = 0;
};

}  // namespace ZVK
