#pragma once

#include "foundation/RecordRules.h"
#include "records/Summoning.h"

#include <optional>

// When a summon banner comes and goes, for the client that tells it and for the server that keeps to it.

namespace ZVK {

// Its limit of a kind, alone or as one of several that hold together. Null without one.
template <class T>
const T* TryGetLimit(const Shared::SummonDataModel& summon) {
    if (auto limit = dynamic_cast<const T*>(summon.Limit.get())) return limit;
    auto several = dynamic_cast<const Shared::MultipleLimits*>(summon.Limit.get());
    return several ? GetInfo<T>(several->Limits) : nullptr;
}

// Banners that take turns come back for `Duration` hours at a time: which time it is, from 0 on, and since when. The
// first time counts before its start, too.
int64_t GetPeriod(const Shared::RotatingTimeLimit& limit, DateTime now);
DateTime GetPeriodStart(const Shared::RotatingTimeLimit& limit, DateTime now);
// Whether it is there as far as dates and hours go. Hours are the game's.
bool IsInTime(const Shared::SummonLimitBase* limit, DateTime now);
// When the banner goes, or changes. Nothing for one that stays.
std::optional<DateTime> GetEndTime(const Shared::SummonDataModel& summon, DateTime now);
// When one of certain hours comes, if that is still ahead today.
std::optional<DateTime> GetOpening(const Shared::SummonDataModel& summon, DateTime now);

}  // namespace ZVK
