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

// Posts single events, some more than once until they arrive. What still waits when its session ends is dropped.
class RecordEvent : public Service {
public:
    // Quiet ones leave no lines in the log.
    Routine Send(EventHeader event, bool isVerbose, ApiResponseCallback callback = {});

private:
    Inject<APIManager> _api;
    Inject<KelvSDK> _sdk;
    Inject<Settings> _settings;
    Inject<Logger> _log;
};

}  // namespace Kelv
