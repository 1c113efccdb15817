#pragma once

#include "foundation/SignalManager.h"

#include <string>
#include <string_view>
#include <vector>

// What the heroes' screens need of other features.

namespace ZVK {

// The heroes that are with friends at the moment: they can't be given away.
struct ILentHeroes {
    virtual ~ILentHeroes() = default;
    virtual std::vector<std::string> LentRosterIds() const = 0;
};
struct HeroLendingUpdatedSignal : ISignal {};  // others are, or nobody

// The skins that are sold.
struct ISkinShop {
    virtual ~ISkinShop() = default;
    virtual std::string ProductOfSkin(std::string_view skinItemId) const = 0;  // empty when it isn't for sale
};

}  // namespace ZVK
