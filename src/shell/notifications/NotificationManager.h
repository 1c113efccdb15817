#pragma once

#include "foundation/NotificationSignals.h"
#include "integrations/NotificationRecords.h"
#include "records/Notifications.h"

#include <map>

namespace Engine {
class Clock;
}  // namespace Engine
namespace QXT {
class NotificationManager;
}  // namespace QXT
namespace ZVK {
class PlayerMemory;
}  // namespace ZVK

namespace ZVK::Notification {

// The notifications that there are, from assets/presets/notifications.json. What isn't there is an error line.
class NotificationCollection : public Service {
public:
    const NotificationModel* GetNotification(std::string_view name) const;
    std::vector<const NotificationModel*> GetNotifications(NotificationType type) const;
    // What the notification says this time; null when it has nothing to say. Some speak of a hero that the player has.
    const NotificationContentModel* GetContent(
        const NotificationModel& notification, const std::vector<std::string>& heroIds) const;

private:
    Inject<const NotificationPreset> _preset;
};

// Features ask for a notification by its name with `ScheduleNotificationsSignal`. This looks whether the player wants
// such, finds the words in his language, and has the device tell them in time. When he changes his settings, all that
// is on its way is told anew or cancelled.
class NotificationManager : public Service, public IInitializable, public QXT::INotificationHandler {
public:
    void Initialize() override;
    void ProcessPushNotificationData(const Dictionary<std::string, std::string>&) override {}

private:
    void Schedule(const ScheduleNotificationsSignal& signal);
    void Tell(int32_t id, const NotificationContentModel& content, int delay);
    void Cancel(const NotificationModel& notification);
    void CancelByType(const CancelScheduledNotificationsByTypeSignal& signal);
    void TellAllAnew();

    std::map<int32_t, ScheduledNotificationModel> _scheduledNotificationModels;
    Inject<SignalManager> _signalManager;
    Inject<PlayerMemory> _playerMemory;
    Inject<NotificationCollection> _notificationCollection;
    Inject<QXT::NotificationManager> _device;
    Inject<Clock> _clock;
};

}  // namespace ZVK::Notification
