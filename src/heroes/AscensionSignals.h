#pragma once

#include "foundation/ActivitySignals.h"
#include "foundation/AnalyticSignals.h"

// What the ascension tells, mostly for its sounds.

namespace ZVK {

struct FusionGoalDataChangeSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ZiviSelect"; }
};
struct MaterialSelectionUpdateSignal : ISignal {
    explicit MaterialSelectionUpdateSignal(bool selected) : Selected(selected) {}
    std::string_view SoundName() const override { return "SFX_ZiviSelect"; }
    bool Selected;  // or taken back
};
struct MaterialAcceptSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_AppReady"; }
};
struct FuseZiviSuccessSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_AppSynth"; }
};

struct ZiviSynthTrackSIgnal : AnalyticSignal {
    explicit ZiviSynthTrackSIgnal(std::string ziviName) : ZiviName(std::move(ziviName)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("zivi_synth", {{"zivi_name", ZiviName}});
    }
    std::string ZiviName;  // with its stars
};

}  // namespace ZVK
