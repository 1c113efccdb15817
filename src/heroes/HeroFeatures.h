#pragma once

#include "engine/Owner.h"

#include <string>

// What the hero's screen leads to. Each is absent while its feature isn't there; the screen then tells the player.

namespace ZVK {

namespace Hero {
enum class EquipSlotType;
}

struct IEquipmentScreens {
    virtual ~IEquipmentScreens() = default;
    // What the hero could wear there.
    virtual void ShowEquippableMenu(const std::string& rosterId, Hero::EquipSlotType slot) = 0;
    // What it wears, to be changed or taken off.
    virtual void ShowEquippableActionDetail(const std::string& rosterId, const std::string& itemId) = 0;
};

struct IMudraScreens {
    virtual ~IMudraScreens() = default;
    virtual void ShowMudraDetail(const std::string& rosterId) = 0;
    // Asks whether to unlock a hero's mudra.
    virtual void AskToUnlock(Engine::Callback<> okAction) = 0;
};

}  // namespace ZVK
