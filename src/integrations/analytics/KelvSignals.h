#pragma once

#include "foundation/AnalyticSignals.h"

// Events for the game's own analytics service that have no better place.

namespace ZVK {

#define KELV_SIGNAL(Signal, Event)                                                                                     \
    struct Signal : TrackKelvAnalyticSignal {                                                                          \
        explicit Signal(EventPayload payload) : TrackKelvAnalyticSignal(Event, std::move(payload)) {}                  \
    }
KELV_SIGNAL(UserSignedUpSignal, "userSignedUp");  // an account was bound to the player
// Nothing tells these yet.
KELV_SIGNAL(KelvAppLaunchSignal, "appLaunched");
KELV_SIGNAL(BattleLoadingStartedSignal, "battleLoadingStarted");
KELV_SIGNAL(AssetDownloadProgressedSignal, "assetDownloadProgressed");
KELV_SIGNAL(BonusClaimedSignal, "bonusClaimedKelv");
KELV_SIGNAL(HeroUpgradedSignal, "heroUpgraded");
#undef KELV_SIGNAL

}  // namespace ZVK
