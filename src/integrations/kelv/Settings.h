#pragma once

#include "engine/Routine.h"
#include "integrations/kelv/Platform.h"

namespace ZVK {
struct ServerUrlPreset;
}

namespace Kelv {

using namespace Engine;

class APIManager;
class FileLocalPrefs;
class Logger;

// What the answers of the service's settings and configurations mean.
enum class SettingsApiCode {
    Unknown = 0,
    Ok = 200,
    InvalidArguments = 400,
    Forbidden = 403,
    NotFound = 404,
    ServerUnavailable = 500,
    NoInternetConnection = 1000,
};
ENUM_NAMES(SettingsApiCode, Unknown, Ok, InvalidArguments, Forbidden, NotFound, ServerUnavailable, NoInternetConnection)

// How the service wants the client to behave. It is asked at each start; until it has answered, its last answer counts.
class Settings : public Service {
public:
    static constexpr std::string_view SDK_VERSION = "1.5", SDK_NAME = "Engine Kelv SDK";

    bool SDK_ENABLED = true, BEACON_ENABLED = true;
    int32_t BEACON_FREQ = 60;            // in seconds, as all of these
    int32_t RETRIES_AMOUNT = 3;          // after the first try
    int32_t RETRIES_SLEEP = 10;          // between two tries
    int32_t REQUEST_TIMEOUT_SEC = 5;     // until a request is given up
    int32_t SESSION_LIFETIME_SEC = 0;    // in the background, after which a new session begins; 0: never
    std::string ANALYTICS_URL, API_URL;  // empty until the service sends others than those of the configuration

    void LoadLocalSettings();
    void SaveLocalSettings();
    Routine GetServerSettings(std::string appToken, Kelv::Platform platform);

private:
    template <class F>
    void ForEach(F visit);
    void Take(const std::string& document, Kelv::Platform platform);

    Inject<APIManager> _api;
    Inject<FileLocalPrefs> _prefs;
    Inject<Logger> _log;
    Inject<const ZVK::ServerUrlPreset> _urls;
};

}  // namespace Kelv
