/*
 * Carries notifications both ways. Local ones go from the game to the device's integrator, and
 * their ids are saved so that they can be cancelled later. Pushed ones come from the vendor's
 * library through the push integrator to the manager, which may open a page and then hands the
 * data to the game's handler.
 */
#include "integrations/NotificationManager.h"

#include "engine/Device.h"
#include "engine/Log.h"
#include "integrations/FirebaseIntegrator.h"

namespace QXT {

void FirebasePushNotificationIntegrator::InitSDK() {
    if (!_sdk) return;
    // The subscription waits until Firebase is ready; if it already is and nothing else waits, it
    // happens at once.
    _integrator->CallWhenReady(On([this] {
        _sdk->MessageReceived.Add(
            On([this](const Dictionary<std::string, std::string>& data) { ProcessNotificationData(data); }));
    }));
}

void NotificationManager::Init(INotificationHandler* handler) {
    // The handler doubles as the mark that Init has run, so it should not be null.
    if (_handler) return;
    _handler = handler;
    if (_push) _push->Init(this);
    _setting.Load();
    // Must come before anything is scheduled: AddId appends to these values and saves the whole
    // list.
    _schedule.Load();
    Log::Info("Initializing Notification");
}

void NotificationManager::ScheduleLocalNotification(const std::vector<NotificationData>& notifications) {
    if (!IsLocalNotificationEnabled())
        return Log::Info("Notification not scheduled, because it is disabled from setting");
    std::vector<int32_t> ids;
    for (const NotificationData& data : notifications) {
        _local->ScheduleNotification(data);
        ids.push_back(data.Id);
        Log::Info("Scheduling Notification Id:{0} Delay:{1} Title:{2} Message:{3}", data.Id, data.Delay, data.Title,
            data.Message);
    }
    _schedule.AddId(ids);
}

void NotificationManager::ClearAllDisplayedNotification() {
    _local->ClearDisplayedNotification();
    Log::Info("Clear All Displayed Notification");
}

void NotificationManager::CancelAllPendingLocalNotification() {
    // Cancelling leaves the saved list as it is, which this loop relies on while it walks through
    // it. The ids are cancelled again by a later call.
    for (int32_t id : _schedule.Values.scheduledID) CancelPendingLocalNotification(id);
}

void NotificationManager::CancelPendingLocalNotification(int32_t id) {
    _local->CancelPendingNotification(id);
    Log::Info("Cancel pending notification. Canceled ID : {}", id);
}

void NotificationManager::EnableLocalNotification(bool isEnabled) {
    _setting.Values.enableLocalNotification = isEnabled;
    _setting.Save();
}

void NotificationManager::ProcessPushNotificationData(const Dictionary<std::string, std::string>& data) {
    if (std::string url = data.ValueOr("openURL", ""); url.starts_with("https://")) _device->OpenUrl(url);
    if (_handler) _handler->ProcessPushNotificationData(data);
}

}  // namespace QXT
