#pragma once

#include "engine/Routine.h"
#include "integrations/kelv/APIManager.h"
#include "integrations/kelv/EventHeader.h"

namespace Kelv {

class Logger;

// What the answers to events mean.
enum class EventApiStatusCode {
    Unknown = 0,
    Ok = 200,
    BadRequest = 400,
    NotFound = 404,
    ServerUnavailable = 500,
    NoInternetConnection = 1000,
};
ENUM_NAMES(EventApiStatusCode, Unknown, Ok, BadRequest, NotFound, ServerUnavailable, NoInternetConnection)

using ApiResponseCallback = Callback<const APIResponse&>;

// Posts single events, some more than once until they arrive. They arrive in their order as long as the service answers
// in time. What still waits when its session ends is dropped.
class RecordEvent : public Service {
public:
    // Quiet ones leave no lines in the log.
    Routine Send(EventHeader event, bool isVerbose, ApiResponseCallback callback = {});
    // Once their routines have been stopped, nobody waits for them.
    void ForgetWaiting() { _tried = _begun; }
    // Whether there is one that has yet to be tried.
    bool IsBusy() const { return _tried < _begun; }

private:
    Inject<APIManager> _api;
    Inject<Clock> _clock;
    Inject<KelvSDK> _sdk;
    Inject<Settings> _settings;
    Inject<Logger> _log;
    int64_t _begun = 0, _tried = 0;  // the last event, and the last that has been tried once
};

}  // namespace Kelv
