#pragma once

#include "foundation/AnalyticSignals.h"

// Events for the game's own analytics service that have no better place.

namespace ZVK {

#define KELV_SIGNAL(Signal, Event)                                                                                     \
    struct Signal : TrackKelvAnalyticSignal {                                                                          \
        explicit Signal(EventPayload payload) : TrackKelvAnalyticSignal(Event, std::move(payload)) {}                  \
    }
KELV_SIGNAL(UserSignedUpSignal, "userSignedUp");  // an account was bound to the player
KELV_SIGNAL(ScreenViewedSignal, "screenViewed");  // a scene was loaded
KELV_SIGNAL(BattleStartedAnalyticSignal, "battleStarted");
KELV_SIGNAL(BattleFinishedAnalyticSignal, "battleFinished");
// Nothing tells these yet.
KELV_SIGNAL(KelvAppLaunchSignal, "appLaunched");
KELV_SIGNAL(BattleLoadingStartedSignal, "battleLoadingStarted");
KELV_SIGNAL(AssetDownloadProgressedSignal, "assetDownloadProgressed");
KELV_SIGNAL(BonusClaimedSignal, "bonusClaimedKelv");
KELV_SIGNAL(HeroUpgradedSignal, "heroUpgraded");
#undef KELV_SIGNAL

}  // namespace ZVK
