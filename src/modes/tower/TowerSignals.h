#pragma once

#include "integrations/analytics/Economy.h"

namespace ZVK {

struct OpenTowerSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ScreenLab"; }
};
// The player looks at the battle of a floor.
struct OpenTowerChallengeSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_SummonSwipe"; }
};

EARNED_SIGNAL(TowerRewardAnalyticSignal, "Tower");

}  // namespace ZVK
