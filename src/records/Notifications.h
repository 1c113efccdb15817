#pragma once

#include "engine/DateTime.h"
#include "engine/Record.h"

// The notifications that there are, and what is kept of those on their way.

namespace ZVK {

// What the player can switch off.
enum class NotificationType { OfflineIncomeRewards, Errand, Labyrinth, FightClub, EventAnnouncement };
ENUM_NAMES(NotificationType, OfflineIncomeRewards, Errand, Labyrinth, FightClub, EventAnnouncement)

enum class NotificationContentType { Fixed, Random, PersonalizedZivi };
ENUM_NAMES(NotificationContentType, Fixed, Random, PersonalizedZivi)

// "TITLE" and "MESSAGE" of a string type, or else the texts here.
struct NotificationContentModel {
    std::string StringType, Title, Message;
    RECORD(NotificationContentModel, StringType, Title, Message)
};
struct NotificationPersonalizedZiviContentModel {
    std::string Name;
    std::vector<std::string> ZiviIds;
    NotificationContentModel Content;
    RECORD(NotificationPersonalizedZiviContentModel, Name, ZiviIds, Content)
};
struct NotificationModel {
    std::string Name;  // by which features ask for it
    int32_t Id = 0;    // by which the device knows it
    bool Enabled = true;
    NotificationType Type{};
    ZVK::NotificationContentType NotificationContentType{};
    NotificationContentModel FixedContent;
    std::vector<NotificationContentModel> RandomContents;
    std::vector<NotificationPersonalizedZiviContentModel> PersonalizedZiviContents;
    RECORD(NotificationModel, Name, Id, Enabled, Type, NotificationContentType, FixedContent, RandomContents,
        PersonalizedZiviContents)
};
struct NotificationPreset {
    std::vector<NotificationModel> Notifications;
    RECORD(NotificationPreset, Notifications)
};

// What is scheduled. It keeps no localised texts, so that it can be told again in another language.
struct ScheduledNotificationModel {
    NotificationContentModel Content;
    Engine::DateTime ScheduleTime;
    // Seconds from now, less than 0 once it is due.
    int DelayTime(Engine::DateTime now) const { return static_cast<int>((ScheduleTime - now).TotalSeconds()); }
};

}  // namespace ZVK
