#include "views/Countdown.h"

#include "engine/Format.h"
#include "engine/SceneObject.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(Countdown, FIELDS(_texts, _hasTwoDigits, _hasDays), EVENTS())

void Countdown::CountTo(DateTime moment, Callback<> then) {
    _moment = moment;
    _then = std::move(then);
    Show();
}

TimeSpan Countdown::Left() const { return std::max(_moment.value_or(DateTime()) - _clock->UtcNow(), TimeSpan()); }

void Countdown::Update() {
    if (!_moment) return;
    TimeSpan left = Left();
    if (left.Ticks / TimeSpan::PerSecond != _shownSeconds) Show();
    if (left == TimeSpan()) _then.RunOnce();
}

void Countdown::Show() {
    TimeSpan left = Left();
    _shownSeconds = left.Ticks / TimeSpan::PerSecond;
    auto write = [this](int number) { return _hasTwoDigits ? Format("{:02}", number) : std::to_string(number); };
    LocalizationObject& label = *Object().Get<LocalizationObject>();
    label.SetTagValue("[day]", std::to_string(left.Days()));
    label.SetTagValue("[hour]", write(left.Hours() + (_hasDays ? 0 : left.Days() * 24)));
    label.SetTagValue("[minute]", write(left.Minutes()));
    label.SetTagValue("[second]", write(left.Seconds()));
    auto reading = std::ranges::find_if(_texts, [left](const Reading& one) { return one.From <= left; });
    if (reading != _texts.end()) label.SetStringID(reading->Text);
}

}  // namespace ZVK
