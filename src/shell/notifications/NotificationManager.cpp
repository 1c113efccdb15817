#include "shell/notifications/NotificationManager.h"

#include "data/player/PlayerMemory.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "foundation/LocalizationManager.h"
#include "integrations/NotificationManager.h"

#include <algorithm>

namespace ZVK::Notification {

// ---- The catalogue

const NotificationModel* NotificationCollection::GetNotification(std::string_view name) const {
    auto found = std::ranges::find(_preset->Notifications, name, &NotificationModel::Name);
    if (found != _preset->Notifications.end()) return &*found;
    Log::Error("There is no notification {}", name);
    return nullptr;
}

std::vector<const NotificationModel*> NotificationCollection::GetNotifications(NotificationType type) const {
    std::vector<const NotificationModel*> all;
    for (const auto& notification : _preset->Notifications)
        if (notification.Type == type) all.push_back(&notification);
    return all;
}

template <class T>
static T* AnyOf(std::vector<T*> choices) {
    if (choices.empty()) return nullptr;
    auto place = static_cast<size_t>(RandomBetween(0, static_cast<float>(choices.size())));
    return choices[std::min(place, choices.size() - 1)];
}

const NotificationContentModel* NotificationCollection::GetContent(
    const NotificationModel& notification, const std::vector<std::string>& heroIds) const {
    std::vector<const NotificationContentModel*> choices;
    switch (notification.NotificationContentType) {
        case NotificationContentType::Fixed: return &notification.FixedContent;
        case NotificationContentType::Random:
            for (const auto& content : notification.RandomContents) choices.push_back(&content);
            break;
        case NotificationContentType::PersonalizedZivi:  // the more of its heroes he has, the likelier
            for (const std::string& id : heroIds)
                for (const auto& personal : notification.PersonalizedZiviContents)
                    if (std::ranges::count(personal.ZiviIds, id)) choices.push_back(&personal.Content);
            break;
    }
    return AnyOf(std::move(choices));
}

// ---- Scheduling

void NotificationManager::Initialize() {
    _device->Init(this);
    _signalManager->Subscribe<ScheduleNotificationsSignal>(this, &NotificationManager::Schedule, Retroactive);
    _signalManager->Subscribe<CancelScheduledNotificationSignal>(
        this, [this](const CancelScheduledNotificationSignal& signal) {
            if (auto notification = _notificationCollection->GetNotification(signal.Name)) Cancel(*notification);
        });
    _signalManager->Subscribe<CancelScheduledNotificationsByTypeSignal>(
        this, &NotificationManager::CancelByType, Retroactive);
    _signalManager->Subscribe<UpdateScheduledNotificationSignal>(this, &NotificationManager::TellAllAnew, Retroactive);
    _signalManager->Subscribe<SetEnableNotificationSignal>(
        this, [this](const SetEnableNotificationSignal& signal) { _device->EnableLocalNotification(signal.Value); },
        Retroactive);
    _signalManager->Subscribe<CancelScheduledNotificationsSignal>(
        this,
        [this] {
            _device->CancelAllPendingLocalNotification();
            _scheduledNotificationModels.clear();
        },
        Retroactive);
    _signalManager->Subscribe<ClearDisplayedNotificationsSignal>(
        this, [this] { _device->ClearAllDisplayedNotification(); }, Retroactive);
}

void NotificationManager::Schedule(const ScheduleNotificationsSignal& signal) {
    const NotificationModel* notification = _notificationCollection->GetNotification(signal.Name);
    if (!notification || !notification->Enabled || !_playerMemory->Setting.Wants(notification->Type)) return;
    if (signal.DelayTime <= 0) return Cancel(*notification);  // its moment has passed
    const auto* content = _notificationCollection->GetContent(*notification, signal.PersonalizedZiviIds);
    if (!content) return Cancel(*notification);  // the hero who would have told it is gone
    Tell(notification->Id, *content, signal.DelayTime);
    // What is told anew when the settings change keeps the words of the first time.
    auto kept = _scheduledNotificationModels.try_emplace(notification->Id, ScheduledNotificationModel{*content}).first;
    kept->second.ScheduleTime = _clock->UtcNow() + TimeSpan::FromSeconds(signal.DelayTime);
}

void NotificationManager::Tell(int32_t id, const NotificationContentModel& content, int delay) {
    auto text = [&](const char* part, const std::string& otherwise) {
        return Localize(content.StringType, part, otherwise);
    };
    _device->ScheduleLocalNotification({id, text("TITLE", content.Title), text("MESSAGE", content.Message), delay});
}

void NotificationManager::Cancel(const NotificationModel& notification) {
    _device->CancelPendingLocalNotification(notification.Id);
    _scheduledNotificationModels.erase(notification.Id);
}

void NotificationManager::CancelByType(const CancelScheduledNotificationsByTypeSignal& signal) {
    for (const auto* notification : _notificationCollection->GetNotifications(signal.Type)) Cancel(*notification);
}

void NotificationManager::TellAllAnew() {
    std::erase_if(_scheduledNotificationModels,
        [this](const auto& entry) { return entry.second.DelayTime(_clock->UtcNow()) <= 0; });
    for (const auto& [id, kept] : _scheduledNotificationModels)
        Tell(id, kept.Content, kept.DelayTime(_clock->UtcNow()));
}

}  // namespace ZVK::Notification
