#pragma once

#include "integrations/NotificationRecords.h"

#include <map>

namespace Engine {
class Device;
}  // namespace Engine

namespace QXT {

class FirebaseIntegrator;
struct IVendorSdk;

// What would be told, on a device where nobody plays. Players have `ShownNotifications`.
class DesktopNotifications : public LocalNotificationIntegrator {
public:
    std::map<int32_t, NotificationData> Pending;

    void ScheduleNotification(const NotificationData& data) override { Pending[data.Id] = data; }
    void ClearDisplayedNotification() override {}
    void CancelPendingNotification(int32_t id) override { Pending.erase(id); }
};

// Messages that the app services push.
class FirebasePushNotificationIntegrator : public PushNotificationIntegrator {
protected:
    void InitSDK() override;

private:
    Inject<FirebaseIntegrator> _integrator;
    Inject<IVendorSdk, Maybe> _sdk;
};

// Schedules what the device shall tell while the game isn't running, as long as the player wants that, and remembers
// every id for `CancelAllPendingLocalNotification`. What was scheduled before he switched it off still comes. A pushed
// message may open a page.
class NotificationManager : public Service, public INotificationHandler {
public:
    void Init(INotificationHandler* handler);  // the first one stays; it lives as long as this

    void ScheduleLocalNotification(const std::vector<NotificationData>& notifications);
    void ScheduleLocalNotification(const NotificationData& notification) {
        ScheduleLocalNotification(std::vector{notification});
    }
    void ClearAllDisplayedNotification();
    void CancelAllPendingLocalNotification();
    void CancelPendingLocalNotification(int32_t id);
    bool IsLocalNotificationEnabled() const { return _setting.Values.enableLocalNotification; }
    void EnableLocalNotification(bool isEnabled);

    void ProcessPushNotificationData(const Dictionary<std::string, std::string>& data) override;

private:
    INotificationHandler* _handler = nullptr;
    Progress<NotificationSetting> _setting;
    NotificationSchedule _schedule;
    Inject<LocalNotificationIntegrator> _local;
    Inject<PushNotificationIntegrator, Maybe> _push;
    Inject<Device> _device;
};

}  // namespace QXT
