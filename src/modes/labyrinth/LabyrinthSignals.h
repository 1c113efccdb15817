#pragma once

#include "engine/Owner.h"
#include "foundation/SignalManager.h"

namespace ZVK {

// Both are there for their sounds.
struct LabyrinthOpenDoorSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_LabOpenDoor"; }
};
struct LabyrinthStartBattleSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_LabOpenDoor"; }
};

// Shows the way through a door, then runs what it was given.
using OnDoorAnimationDone = Engine::Callback<Engine::Callback<>>;

}  // namespace ZVK
