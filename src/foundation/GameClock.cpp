#include "foundation/GameClock.h"

#include <algorithm>

namespace ZVK {

void GameClock::Hear(DateTime date, DateTime asked) {
    _answeredAt = date;
    Range heard{date - _device->UtcNow(), date + TimeSpan::FromSeconds(1) - asked};
    if (heard.Most < heard.Least) return;  // somebody has set the device's clock meanwhile
    if (_known) {
        Range both{std::max(heard.Least, _known->Least), std::min(heard.Most, _known->Most)};
        if (both.Least <= both.Most) heard = both;  // else one of the two clocks was set
    }
    _known = heard;
    bool isDeviceRight = heard.Least <= TimeSpan() && TimeSpan() <= heard.Most;
    _ahead = isDeviceRight ? TimeSpan() : TimeSpan{(heard.Least.Ticks + heard.Most.Ticks) / 2};
}

}  // namespace ZVK
