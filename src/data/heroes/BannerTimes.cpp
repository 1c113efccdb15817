#include "data/heroes/BannerTimes.h"

namespace ZVK {

using namespace Shared;

int64_t GetPeriod(const RotatingTimeLimit& limit, DateTime now) {
    return limit.Duration > 0 ? static_cast<int64_t>((now - limit.Start).TotalHours() / limit.Duration) : 0;
}

DateTime GetPeriodStart(const RotatingTimeLimit& limit, DateTime now) {
    return limit.Start + TimeSpan::FromHours(static_cast<double>(GetPeriod(limit, now)) * limit.Duration);
}

std::optional<DateTime> GetEndTime(const SummonDataModel& summon, DateTime now) {
    if (auto window = TryGetLimit<OpenCloseLimited>(summon)) return window->End;
    auto rotating = TryGetLimit<RotatingTimeLimit>(summon);
    if (!rotating) return {};
    return GetPeriodStart(*rotating, now) + TimeSpan::FromHours(rotating->Duration);
}

}  // namespace ZVK
