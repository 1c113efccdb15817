#pragma once

#include <string>
#include <vector>

// What the heroes' screens need of other features.

namespace ZVK {

// The heroes that are with friends at the moment: they can't be given away.
struct ILentHeroes {
    virtual ~ILentHeroes() = default;
    virtual std::vector<std::string> LentRosterIds() const = 0;
};

}  // namespace ZVK
