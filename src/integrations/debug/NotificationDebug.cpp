#include "integrations/debug/NotificationDebug.h"

#include "integrations/DebugManager.h"
#include "integrations/NotificationManager.h"

#include <cstdlib>

namespace QXT {

void NotificationDebug::Initialize() {
    AddLocal();
    AddPush();
}

void NotificationDebug::AddLocal() {
    const char* tab = "QXT/Package/Notification/Local";
    auto addNumber = [&](const char* caption, int32_t& number) {
        _debug->AddInput(
            caption, tab, [&number] { return std::to_string(number); },
            [&number](const std::string& text) { number = std::atoi(text.c_str()); }, InputContent::IntegerNumber);
    };
    auto addText = [&](const char* caption, std::string& text) {
        _debug->AddInput(caption, tab, [&text] { return text; }, [&text](const std::string& typed) { text = typed; });
    };
    _debug->AddToggle(
        "Is Enabled", tab, [this] { return _notifications->IsLocalNotificationEnabled(); },
        [this](bool isOn) { _notifications->EnableLocalNotification(isOn); });
    addNumber("Set ID", _id);
    addText("Title", _title);
    addText("Message", _message);
    addNumber("Delay", _delay);
    _debug->AddButton("Schedule Local Notif", tab,
        [this] { _notifications->ScheduleLocalNotification({_id, _title, _message, _delay}); });
    _debug->AddButton("Cancel All", tab, [this] { _notifications->CancelAllPendingLocalNotification(); });
    _debug->AddButton("Clear All", tab, [this] { _notifications->ClearAllDisplayedNotification(); });
}

void NotificationDebug::AddPush() {
    const char* tab = "QXT/Package/Notification/Push";
    constexpr const char* places[] = {"1", "2", "3", "4", "5"};
    _debug->AddDropdown("Push Data Index", tab, [this] { return _index; }, [this](size_t i) { _index = i; }, places);
    _debug->AddInput(
        "Key", tab, [this] { return _keys[_index]; }, [this](const std::string& text) { _keys[_index] = text; });
    _debug->AddInput(
        "Value", tab, [this] { return _vals[_index]; }, [this](const std::string& text) { _vals[_index] = text; });
    _debug->AddButton("Test Push Notif", tab, [this] { Push(); });
}

void NotificationDebug::Push() {
    Dictionary<std::string, std::string> data;
    for (size_t i = 0; i < _keys.size(); ++i)
        if (!_keys[i].empty() && !_vals[i].empty()) data[_keys[i]] = _vals[i];
    _notifications->ProcessPushNotificationData(data);
}

}  // namespace QXT
