#pragma once

#include "engine/Record.h"
#include "engine/Routine.h"

namespace Kelv {

using namespace Engine;

class APIManager;
class FileLocalPrefs;
class KelvSDK;
class Logger;
class Settings;

// An experiment that a player takes part in. Fields are named as they travel.
struct MetadataExperiment {
    std::string experiment_id, variant_id, provider;
    RECORD(MetadataExperiment, experiment_id, variant_id, provider)
};

struct GetRemoteConfigResponse {
    std::string ConfigVersion;  // JSON: a text keeps its quotation marks
    Dictionary<std::string, std::string> RemoteConfig;
    std::vector<MetadataExperiment> MetadataExperiments;
    bool HasErrors = false;
};

// What the service has set for a player. It is asked until it has answered once in a session; when it doesn't, its last
// answer of any session counts. Every later event says which configuration the player has.
class RemoteConfig : public Service {
public:
    // Either callback is told, once.
    Routine GetRemoteConfig(std::string playerId, Callback<const GetRemoteConfigResponse&> onSuccess,
        Callback<const std::string&> onFailure);
    GetRemoteConfigResponse ParseRemoteConfigResponseJson(const std::string& text);
    void Clear();
    bool IsLoading() const { return _isLoading; }
    bool HasValidResponse() const { return _response.has_value(); }

private:
    GetRemoteConfigResponse ParseLastValidResponse();
    void SaveRemoteConfigResponse(const std::string& text);

    Inject<APIManager> _api;
    Inject<FileLocalPrefs> _prefs;
    Inject<KelvSDK> _sdk;
    Inject<Logger> _log;
    Inject<Settings> _settings;
    bool _isLoading = false;
    std::optional<GetRemoteConfigResponse> _response;
};

}  // namespace Kelv
