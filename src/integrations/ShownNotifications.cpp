/*
 * Keeps a list of notifications with their due times and shows each by starting a desktop program.
 * Scheduling and cancelling change the list under the lock, save it as JSON and wake the thread,
 * which sleeps until the earliest one is due. The constructor restores the list before it starts
 * the thread; the destructor stops the thread and joins it.
 */
#include "integrations/ShownNotifications.h"

#include "engine/Json.h"
#include "engine/Settings.h"

#include <algorithm>
#include <chrono>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

namespace QXT {

using DeviceTime = std::chrono::system_clock;

static int64_t Now() {
    return std::chrono::duration_cast<std::chrono::seconds>(DeviceTime::now().time_since_epoch()).count();
}

static constexpr const char* Key = "notifications on their way";

ShownNotifications::ShownNotifications(std::vector<std::string> program) : _program(std::move(program)) {
    if (auto kept = ReadJson<std::vector<DueNotification>>(_settings->GetText(Key))) _due = std::move(*kept);
    std::erase_if(_due, [](const DueNotification& due) { return due.DueAt <= Now(); });
    _thread = std::thread([this] { ShowInTime(); });
}

ShownNotifications::~ShownNotifications() {
    {
        // Setting the flag under the lock keeps the thread from missing the wake-up between its
        // check and its wait.
        std::lock_guard lock(_lock);
        _isEnding = true;
    }
    _changed.notify_all();
    _thread.join();
}

void ShownNotifications::ScheduleNotification(const NotificationData& data) {
    DesktopNotifications::ScheduleNotification(data);
    // A due time is absolute, so it survives a restart: at 1'700'000'000 a delay of 3600 gives
    // 1'700'003'600. A delay of 0 is due at once.
    Replace(data.Id, {{data.Id, data.Title, data.Message, Now() + data.Delay}});
}

void ShownNotifications::CancelPendingNotification(int32_t id) {
    DesktopNotifications::CancelPendingNotification(id);
    Replace(id, {});
}

// Puts the given entries in place of those with this id; an empty list just removes them.
void ShownNotifications::Replace(int32_t id, std::vector<DueNotification> next) {
    std::lock_guard lock(_lock);
    std::erase_if(_due, [id](const DueNotification& due) { return due.Id == id; });
    std::ranges::move(next, std::back_inserter(_due));
    _settings->SetText(Key, WriteJson(_due));
    _changed.notify_all();
}

void ShownNotifications::ShowInTime() {
    std::unique_lock lock(_lock);
    while (!_isEnding) {
        // Searched anew after every wake-up, since the list may have changed while the wait had
        // released the lock.
        auto next = std::ranges::min_element(_due, {}, &DueNotification::DueAt);
        if (next == _due.end()) {
            _changed.wait(lock);
        } else if (next->DueAt > Now()) {
            _changed.wait_until(lock, DeviceTime::time_point(std::chrono::seconds(next->DueAt)));
        } else {
            int process = Show(*next);
            // Erased before the wait below, which releases the lock and would let Replace
            // invalidate the iterator. The saved text isn't rewritten here; the constructor drops
            // such an entry because its time has passed.
            _due.erase(next);
            // Nobody waits for a desktop that doesn't answer.
            while (process && !_isEnding && waitpid(process, nullptr, WNOHANG) == 0)
                _changed.wait_for(lock, std::chrono::milliseconds(100));
        }
    }
}

int ShownNotifications::Show(const DueNotification& due) const {
    std::vector<std::string> command = _program;
    command.insert(command.end(), {due.Title, due.Message});
    std::vector<char*> arguments;
    // These pointers lead into the strings of the command, which must not change until the program
    // is started. Its first entry is the program, so _program must not be empty.
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    // Sends the program's standard output and error to nowhere, so they don't mix with the game's.
    for (int output : {1, 2}) posix_spawn_file_actions_addopen(&quiet, output, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    int error = posix_spawnp(&process, arguments[0], &quiet, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&quiet);
    return error ? 0 : process;
}

}  // namespace QXT
