#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

// A long operation: while one runs, the loading overlay lies over everything. Each start needs its end.
struct StartLoadingSignal : ISignal {};
struct EndLoadingSignal : ISignal {};

// The same for assets: a view fires the first before a load that the player has to wait for, the second in its answer.
struct LoadAssetStartSignal : ISignal {};
struct LoadAssetEndSignal : ISignal {};

}  // namespace ZVK
