#pragma once

#include "integrations/NotificationManager.h"

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace QXT {

// One on its way, by the device's clock.
struct DueNotification {
    int32_t Id = 0;
    std::string Title, Message;
    int64_t DueAt = 0;  // seconds since 1970
    RECORD(DueNotification, Id, Title, Message, DueAt)
};

// Has the desktop show what falls due while the game runs, also while its window is minimised: no frame comes then, so
// a thread waits for it. What is on its way is kept, and goes on when the client is started again; what fell due
// meanwhile is over, since the player is here. On a desktop without the program, nothing is shown.
class ShownNotifications : public DesktopNotifications {
public:
    // Gets two arguments more: title and message.
    explicit ShownNotifications(std::vector<std::string> program);
    ~ShownNotifications() override;

    void ScheduleNotification(const NotificationData& data) override;
    void CancelPendingNotification(int32_t id) override;

private:
    void Replace(int32_t id, std::vector<DueNotification> next);
    void ShowInTime();
    int Show(const DueNotification& due) const;  // the process that does; 0 when there is none

    std::vector<std::string> _program;
    Inject<Settings> _settings;

    std::mutex _lock;  // for what follows
    std::condition_variable _changed;
    std::vector<DueNotification> _due;
    bool _isEnding = false;
    std::thread _thread;
};

}  // namespace QXT
