#pragma once

#include "foundation/SignalManager.h"

// The player's opinion of the game.

namespace ZVK {

// The server would like to hear it.
struct ShowPopupRatingSignal : ISignal {};

struct RatingSignalSubmitted : ISignal {
    explicit RatingSignalSubmitted(int rating) : Rating(rating) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }
    int Rating;  // one to five stars
};

}  // namespace ZVK
