#include "data/heroes/BannerTimes.h"

#include "foundation/DateTimeUtility.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

int64_t GetPeriod(const RotatingTimeLimit& limit, DateTime now) {
    return limit.Duration > 0 ? static_cast<int64_t>((now - limit.Start).TotalHours() / limit.Duration) : 0;
}

DateTime GetPeriodStart(const RotatingTimeLimit& limit, DateTime now) {
    return limit.Start + TimeSpan::FromHours(static_cast<double>(GetPeriod(limit, now)) * limit.Duration);
}

bool IsInTime(const SummonLimitBase* limit, DateTime now) {
    if (auto window = dynamic_cast<const OpenCloseLimited*>(limit)) return window->Start < now && now <= window->End;
    if (auto hours = dynamic_cast<const TimeOfDayLimited*>(limit)) {
        TimeSpan time = ToZVKLocalTime(now).TimeOfDay();
        return hours->Start <= time && time < hours->End;
    }
    auto several = dynamic_cast<const MultipleLimits*>(limit);
    return !several ||
           std::ranges::all_of(several->Limits, [now](const auto& each) { return IsInTime(each.get(), now); });
}

std::optional<DateTime> GetOpening(const SummonDataModel& summon, DateTime now) {
    auto hours = TryGetLimit<TimeOfDayLimited>(summon);
    TimeSpan time = ToZVKLocalTime(now).TimeOfDay();
    return hours && time < hours->Start ? std::optional(now - time + hours->Start) : std::nullopt;
}

std::optional<DateTime> GetEndTime(const SummonDataModel& summon, DateTime now) {
    if (auto hours = TryGetLimit<TimeOfDayLimited>(summon)) return now - ToZVKLocalTime(now).TimeOfDay() + hours->End;
    if (auto window = TryGetLimit<OpenCloseLimited>(summon)) return window->End;
    auto rotating = TryGetLimit<RotatingTimeLimit>(summon);
    if (!rotating) return {};
    return GetPeriodStart(*rotating, now) + TimeSpan::FromHours(rotating->Duration);
}

}  // namespace ZVK
