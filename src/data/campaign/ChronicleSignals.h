#pragma once

#include "engine/Record.h"
#include "foundation/AnalyticSignals.h"

#include <vector>

// What happens with the chronicles, the stories of single heroes.

namespace ZVK {

namespace Hero {
struct HeroFrontData;
}

// What the client knows of them has changed: what there is, what is highlighted, or how far the player is.
struct PlayerChronicleUpdateSignal : ISignal {};

struct UnlockChronicleSignal : AnalyticSignal {
    UnlockChronicleSignal(std::string chronicleId, int amount, std::string currency)
        : ChronicleId(std::move(chronicleId)), Amount(amount), Currency(std::move(currency)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal(
            "chronicle_purchase", {{"chronicle_id", ChronicleId}, {"amount", Amount}, {"currency", Currency}});
    }
    std::string ChronicleId;
    int Amount;
    std::string Currency;
};
// The hero is the catalogue's, which stays.
struct ChronicleRewardClaimedSignal : ISignal {
    ChronicleRewardClaimedSignal(std::string chronicleId, const Hero::HeroFrontData* zivi)
        : ChronicleID(std::move(chronicleId)), Zivi(zivi) {}
    std::string ChronicleID;
    const Hero::HeroFrontData* Zivi;
};

// A segment begins, and the server has taken it.
struct ChronicleVNPlaySignal : ISignal {
    explicit ChronicleVNPlaySignal(std::string chronicleId) : ChronicleId(std::move(chronicleId)) {}
    std::string ChronicleId;
};
struct ChronicleVNEndSignal : ISignal {};
struct ChronicleBattleEndSignal : ISignal {};

// Asks for the page of a hero's chronicle.
struct ChronicleOpenSignal : ISignal {
    explicit ChronicleOpenSignal(std::string ziviId) : ZiviID(std::move(ziviId)) {}
    std::string ZiviID;
};

// ---- For analytics only

enum class OpenChronicleOrigin { Compendium, HighlightChronicle };
ENUM_NAMES(OpenChronicleOrigin, Compendium, HighlightChronicle)
struct GameChronicleEnterSignal : AnalyticSignal {
    GameChronicleEnterSignal(std::string chronicleId, OpenChronicleOrigin origin)
        : ChronicleId(std::move(chronicleId)), ScreenOrigin(origin) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("game_chronicle_enter",
            {{"chronicle_id", ChronicleId}, {"screen_origin", std::string(NameOf(ScreenOrigin))}});
    }
    std::string ChronicleId;
    OpenChronicleOrigin ScreenOrigin;
};
struct GameChronicleClaimRewardSignal : AnalyticSignal {
    explicit GameChronicleClaimRewardSignal(std::string chronicleId) : ChronicleID(std::move(chronicleId)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal("game_chronicle_claim_reward", {{"chronicle_id", ChronicleID}});
    }
    std::string ChronicleID;
};
struct MetaBattleChronicleSignal : AnalyticSignal {
    MetaBattleChronicleSignal(
        std::string chronicleId, std::string segmentId, std::vector<std::string> formation, std::string status)
        : ChronicleId(std::move(chronicleId)),
          SegmentId(std::move(segmentId)),
          Formation(std::move(formation)),
          Status(std::move(status)) {}
    TrackAnalyticSignal ToEvent() const override;
    std::string ChronicleId, SegmentId;
    std::vector<std::string> Formation;  // roster ids
    std::string Status;                  // "WIN" or "LOSE"
};

}  // namespace ZVK
