#pragma once

#include "data/heroes/BannerTimes.h"

// What a summon banner says: whether it is shown, its texts and art, and what a draw costs.

namespace ZVK {

namespace Shared {
struct PlayerDataModel;
}  // namespace Shared

// By its times, and whether it is meant to be hidden. All other limits are the server's to keep.
bool IsHidden(const Shared::SummonDataModel& summon, DateTime now);
bool IsHidden(const Shared::SummonLimitBase* limit, DateTime now);

// Empty where the banner says nothing.
std::string GetName(const Shared::SummonDataModel& summon);
std::string GetDesc(const Shared::SummonDataModel& summon);
std::string GetHighlight(const Shared::SummonDataModel& summon);
std::string GetBanner(const Shared::SummonDataModel& summon);  // its art, in the bundle of `GetBundle`
std::string GetBundle(const Shared::SummonDataModel& summon);

template <class T>
const T* GetSummonPipeline(const Shared::SummonDataModel& summon) {
    return GetInfo<T>(summon.PipelineActions);
}

// When it is there, as its thumbnail says.
std::string GetAvailability(const Shared::SummonDataModel& summon, DateTime now);

struct SummonCostData {
    const Shared::SummonCost* Cost = nullptr;  // null when there is no such draw
    bool CouldAfford = false;
};
// Of the prices that the player can pay the one of the highest priority, or else the one of priority 1.
SummonCostData GetSummonCost(const Shared::PlayerDataModel& player, Shared::SummonDrawType drawType,
    const std::vector<Shared::SummonCost>& costs);
bool IsPaidWithSpirit(const Shared::SummonCost* cost);
std::string GetSummonCostItemId(const Shared::SummonDataModel& summon);  // of the first ticket that it takes

}  // namespace ZVK
