#pragma once

#include "foundation/SignalManager.h"
#include "records/Notifications.h"

// Notifications that the device shows while the game isn't running. They are asked for by their names in
// assets/presets/notifications.json.

namespace ZVK {

struct ScheduleNotificationsSignal : ISignal {
    ScheduleNotificationsSignal(std::string name, int delayTime, std::vector<std::string> personalizedZiviIds = {})
        : Name(std::move(name)), DelayTime(delayTime), PersonalizedZiviIds(std::move(personalizedZiviIds)) {}
    std::string Name;
    int DelayTime;  // in seconds
    std::vector<std::string> PersonalizedZiviIds;
};
struct CancelScheduledNotificationSignal : ISignal {
    explicit CancelScheduledNotificationSignal(std::string name) : Name(std::move(name)) {}
    std::string Name;
};
struct CancelScheduledNotificationsByTypeSignal : ISignal {
    explicit CancelScheduledNotificationsByTypeSignal(NotificationType type) : Type(type) {}
    NotificationType Type;
};
struct CancelScheduledNotificationsSignal : ISignal {};  // all of them
struct ClearDisplayedNotificationsSignal : ISignal {};   // those that the device still shows
// Tells all that is scheduled anew, since texts or switches have changed.
struct UpdateScheduledNotificationSignal : ISignal {};
struct SetEnableNotificationSignal : ISignal {
    explicit SetEnableNotificationSignal(bool value) : Value(value) {}
    bool Value;
};

}  // namespace ZVK
