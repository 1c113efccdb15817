#pragma once

#include "engine/Owner.h"

#include <string>
#include <vector>

// What the heroes' screens need of others. Each is absent while its feature isn't there; where one is led there, the
// player is told.

namespace ZVK {

namespace Hero {
enum class EquipSlotType;
}

// The heroes that are with friends at the moment: they can't be given away.
struct ILentHeroes {
    virtual ~ILentHeroes() = default;
    virtual std::vector<std::string> LentRosterIds() const = 0;
};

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
