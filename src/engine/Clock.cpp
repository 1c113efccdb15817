#include "engine/Clock.h"

#include <chrono>
#include <ctime>

namespace Engine {

DateTime Clock::UtcNow() const {
    using Steps = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::PerSecond>>;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return {DateTime::UnixEpoch().Ticks + std::chrono::duration_cast<Steps>(now).count()};
}

TimeSpan Clock::LocalOffset(DateTime utc) const {
    time_t seconds = utc.UnixSeconds();
    tm local{};
    tzset();  // notices that the device has moved to another time zone
    return TimeSpan::FromSeconds(localtime_r(&seconds, &local) ? static_cast<double>(local.tm_gmtoff) : 0);
}

double Clock::Seconds() const {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace Engine
