#pragma once

#include "engine/Container.h"

#include <array>
#include <string>

namespace QXT {

using namespace Engine;

class DebugManager;
class NotificationManager;

// Lets developers schedule a notification, and pretend that a message was pushed to the game.
class NotificationDebug : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void AddLocal();
    void AddPush();
    void Push();

    Inject<DebugManager> _debug;
    Inject<NotificationManager> _notifications;
    int32_t _id = 0, _delay = 60;
    std::string _title = "Tes Title", _message = "Tes Message";
    // What the pushed message carries.
    size_t _index = 0;
    std::array<std::string, 5> _keys, _vals;
};

}  // namespace QXT
