#pragma once

#include "foundation/AnalyticSignals.h"

// What the heroes' screens tell, and what others ask of them.

namespace ZVK {

// Asks whether to buy room for more heroes.
struct MoreRoomSignal : ISignal {};

// The hero is shown by itself, without its sheet of paper, and back again.
struct ZiviDetailViewOpenSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_SideOpen"; }
};
struct ZiviDetailViewCloseSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_SideClose"; }
};

struct KelvZiviLevelUpSignal : TrackKelvAnalyticSignal {
    explicit KelvZiviLevelUpSignal(EventPayload payload) : TrackKelvAnalyticSignal("ziviLevelUp", std::move(payload)) {}
};
struct KelvZiviRankUpSignal : TrackKelvAnalyticSignal {
    explicit KelvZiviRankUpSignal(EventPayload payload) : TrackKelvAnalyticSignal("ziviRankUp", std::move(payload)) {}
};

struct ItemObtainedSignal : TrackKelvAnalyticSignal {
    explicit ItemObtainedSignal(EventPayload payload) : TrackKelvAnalyticSignal("itemObtained", std::move(payload)) {}
};

struct SkinUsedSignal : AnalyticSignal {
    SkinUsedSignal(std::string skinId, int amount) : SkinId(std::move(skinId)), Amount(amount) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("Skin_Used", {{"skin_id", SkinId}, {"amount", Amount}});
    }
    std::string SkinId;
    int Amount;
};

}  // namespace ZVK
