#pragma once

#include "integrations/analytics/Economy.h"

// What is told of mudras. The texts for analytics come from `Describe…` in MudraViews.h.

namespace ZVK {

struct MudraSignal : AnalyticSignal {
    MudraSignal(std::string event, EventPayload payload, std::string_view sound)
        : Event(std::move(event)), Payload(std::move(payload)), Sound(sound) {}
    std::string_view SoundName() const override { return Sound; }
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal(Event, Payload); }
    std::string Event;
    EventPayload Payload;
    std::string_view Sound;
};

struct MudraUnlockedSignal : MudraSignal {
    MudraUnlockedSignal(const std::string& hero, const std::string& power)
        : MudraSignal("Zivi_Mudra_Unlock", {{"zivi_name", hero}, {"mudra_type", power}}, "SFX_LabOpenDoor") {}
};
struct MudraHighUnlockedSignal : MudraUnlockedSignal {
    using MudraUnlockedSignal::MudraUnlockedSignal;
};
struct MudraEvolvedSignal : MudraSignal {
    MudraEvolvedSignal(
        const std::string& hero, int level, bool isStatKept, const std::string& before, const std::string& after)
        : MudraSignal("Zivi_Mudra_Evolve",
              {{"zivi_name", hero}, {"level_number", level}, {"stat_lock", isStatKept ? 1 : 0},
                  {"mudra_stats_before_name", before}, {"mudra_stats_after_name", after}},
              "SFX_ButtonRankUp") {}
};
struct MudraRankedUpSignal : MudraSignal {
    MudraRankedUpSignal(const std::string& hero, int rank)
        : MudraSignal("Zivi_Mudra_Rank_Up", {{"zivi_name", hero}, {"rank_number", rank}}, "SFX_ButtonRankUp") {}
};
struct MudraRerolledSignal : MudraSignal {
    MudraRerolledSignal(const std::string& hero, int level, const std::string& before, const std::string& after)
        : MudraSignal("Zivi_Mudra_Reroll",
              {{"zivi_name", hero}, {"level_number", level}, {"mudra_stats_before_name", before},
                  {"mudra_stats_after_name", after}},
              "SFX_ButtonRankUp") {}
};

SPENT_SIGNAL(MudraEvolveAnalyticSignal, "MudraEvolve");
SPENT_SIGNAL(MudraRankUpAnalyticSignal, "MudraRankUp");
SPENT_SIGNAL(MudraRerollAnalyticSignal, "MudraReroll");

}  // namespace ZVK
