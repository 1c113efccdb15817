#pragma once

#include "engine/Dictionary.h"
#include "integrations/Framework.h"

#include <algorithm>

// Notifications that the device shows while the game isn't running, and messages that are pushed to it.

namespace QXT {

struct NotificationData {
    int32_t Id = 0;  // scheduling it again replaces what was scheduled
    std::string Title, Message;
    int64_t Delay = 0;  // in seconds from now
};

// Whether the player wants any.
struct NotificationSetting {
    static constexpr auto KEYWORD = "_Notification_Setting_";
    bool enableLocalNotification = true;
    RECORD(NotificationSetting, enableLocalNotification)
};

// Every id that was ever scheduled, so that all can be cancelled.
struct NotificationIds {
    static constexpr auto KEYWORD = "_NOTIF_";
    std::vector<int32_t> scheduledID;
    RECORD(NotificationIds, scheduledID)
};
class NotificationSchedule : public Progress<NotificationIds> {
public:
    void AddId(const std::vector<int32_t>& ids) {
        auto& all = Values.scheduledID;
        for (int32_t id : ids)
            if (!std::ranges::count(all, id)) all.push_back(id);
        Save();
    }
};

// The device's own notifications.
class LocalNotificationIntegrator : public Service {
public:
    virtual void ScheduleNotification(const NotificationData& data) = 0;
    virtual void ClearDisplayedNotification() = 0;
    virtual void CancelPendingNotification(int32_t id) = 0;
};

struct INotificationHandler {
    virtual ~INotificationHandler() = default;
    virtual void ProcessPushNotificationData(const Dictionary<std::string, std::string>& data) = 0;
};

// The service that pushes messages. It hands on what each of them carries.
class PushNotificationIntegrator : public Service {
public:
    void Init(INotificationHandler* handler) {
        _handler = handler;
        InitSDK();
    }

protected:
    virtual void InitSDK() = 0;
    void ProcessNotificationData(const Dictionary<std::string, std::string>& data) {
        if (_handler) _handler->ProcessPushNotificationData(data);
    }

private:
    INotificationHandler* _handler = nullptr;
};

}  // namespace QXT
