#include "integrations/kelv/RecordEvent.h"

#include "engine/Clock.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Logger.h"
#include "integrations/kelv/Settings.h"

namespace Kelv {

namespace {

constexpr double LongestWait = 2;  // for the event before, in seconds

}  // namespace

Routine RecordEvent::Send(EventHeader event, bool isVerbose, ApiResponseCallback callback) {
    const int64_t turn = ++_begun;
    // Telling, writing and posting an event have a frame each, so that none of them is long.
    co_await NextFrame();
    const std::string text = event.AsJsonArray(*_clock);
    co_await NextFrame();
    APIResponse response;
    const int retries = std::max(0, _settings->RETRIES_AMOUNT);
    auto warn = [&](std::string_view what) {
        if (isVerbose)
            _log->LogWarning(Format("Post Event {} failed - Server Error Code {} - {}", event.Name(),
                DescribeCode<EventApiStatusCode>(response.Code), what));
    };
    const double latest = _clock->Seconds() + LongestWait;
    if (_tried < turn - 1) {
        co_await Until([this, turn, latest] { return _tried >= turn - 1 || _clock->Seconds() >= latest; });
    }
    for (int i = 0; i <= retries; ++i) {
        if (event.HasOldSessionId(*_sdk)) {
            _tried = std::max(_tried, turn);
            _log->LogInfo("Stopped Old Session Event. \n " + text + " ");
            co_return;
        }
        co_await _api->Post("events", text, &response);
        _tried = std::max(_tried, turn);
        if (response.Code == 200) break;
        if (i == 0 && retries > 0)
            warn(Format("Added event to retry queue. Next try in: {} seconds", _settings->RETRIES_SLEEP));
        else if (i < retries)
            warn(Format("Retry Attempt: {}/{}", i, retries));
        co_await RealSeconds(static_cast<float>(_settings->RETRIES_SLEEP));
    }
    if (response.Code != 200)
        warn(Format("Retry Attempt: {}/{}", retries, retries));
    else if (isVerbose)
        _log->LogInfo("Post Event " + event.Name() + " \n" + text);
    // For the caller, no answer is the same as a service that can't answer.
    if (response.State == APIResponse::States::Error) response.Code = 500;
    callback(response);
}

}  // namespace Kelv
