#pragma once

#include <memory>
#include <vector>

namespace ZVK {

namespace Shared {
struct RewardItem;
}  // namespace Shared

// Adds rewards to others that are told together, each currency in one sum. Whatever else there is stays by itself.
void AddUp(std::vector<std::shared_ptr<Shared::RewardItem>>& sum,
    const std::vector<std::shared_ptr<Shared::RewardItem>>& more);

}  // namespace ZVK
