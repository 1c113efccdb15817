#pragma once

#include "foundation/SignalManager.h"

// Notifications that the device shows while the game isn't running.

namespace ZVK {

enum class NotificationType { OfflineIncomeRewards, Errand, Labyrinth, FightClub, EventAnnouncement };

struct CancelScheduledNotificationsByTypeSignal : ISignal {
    explicit CancelScheduledNotificationsByTypeSignal(NotificationType type) : Type(type) {}
    NotificationType Type;
};
struct UpdateScheduledNotificationSignal : ISignal {};

}  // namespace ZVK
