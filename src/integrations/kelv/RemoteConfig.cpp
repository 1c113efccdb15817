#include "integrations/kelv/RemoteConfig.h"

#include "engine/Json.h"
#include "integrations/kelv/APIManager.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Logger.h"
#include "integrations/kelv/Settings.h"

namespace Kelv {

namespace {

constexpr const char* LastResponseKey = "remote_config_json";

struct RemoteConfigEntry {
    std::string key;
    AnyValue value;
    RECORD(RemoteConfigEntry, key, value)
};
struct RemoteConfigDocument {
    AnyValue config_version;
    std::optional<std::vector<RemoteConfigEntry>> remote_config;
    std::optional<std::vector<MetadataExperiment>> metadata_experiments;
    RECORD(RemoteConfigDocument, config_version, remote_config, metadata_experiments)
};

// Texts without their quotation marks, everything else as it stands.
std::string ReadAsText(const AnyValue& value) {
    JsonValue read = JsonValue::Parse(value.Json);
    return read.What == JsonValue::Kind::Text ? read.Text : value.Json;
}

}  // namespace

Routine RemoteConfig::GetRemoteConfig(
    std::string playerId, Callback<const GetRemoteConfigResponse&> onSuccess, Callback<const std::string&> onFailure) {
    if (_isLoading) {
        _log->LogWarning(
            "Remote Config is already loading, wait for a response before calling KelvSDK.GetRemoteConfig() again.");
        onFailure("403 - Remote Config was called while the previous call was running.");
        co_return;
    }
    if (_response) {
        auto known = *_response;
        onSuccess(known);
        co_return;
    }
    _isLoading = true;
    Dictionary<std::string, std::string> who{{"api_key", _sdk->AppToken}, {"player_id", playerId}};
    APIResponse answer;
    for (int left = std::max(1, _settings->RETRIES_AMOUNT); left > 0 && answer.Code != 200; --left) {
        co_await _api->Get(_sdk->ApiURL, "remoteConfig/player", who, &answer);
        if (answer.Code != 200) {
            co_await RealSeconds(0.15f);
        }
    }

    bool isAnswered = answer.Code == 200;
    GetRemoteConfigResponse response;
    response.HasErrors = true;
    if (isAnswered) response = ParseRemoteConfigResponseJson(answer.Body);
    if (!response.HasErrors) {
        SaveRemoteConfigResponse(answer.Body);
    } else {
        if (isAnswered)
            _log->LogWarning("Remote Config response was malformed. Using last downloaded response as fallback.");
        response = ParseLastValidResponse();
    }
    _isLoading = false;
    if (response.HasErrors) {
        std::string failure = isAnswered ? "Remote Config failed and does not have a stored response to fall back."
                                         : Format("Unable to reach RemoteConfig Server. Error Code {} - {}",
                                               DescribeCode<SettingsApiCode>(answer.Code), answer.Body);
        _log->LogWarning(failure);
        onFailure(failure);
        co_return;
    }
    _response = response;
    onSuccess(response);
}

GetRemoteConfigResponse RemoteConfig::ParseRemoteConfigResponseJson(const std::string& text) {
    GetRemoteConfigResponse response;
    auto document =
        ReadJson<RemoteConfigDocument>(text, {.Warn = [&response](std::string_view) { response.HasErrors = true; }});
    if (!document || document->config_version.Json.empty() || !document->remote_config ||
        !document->metadata_experiments)
        response.HasErrors = true;
    if (response.HasErrors) return response;

    for (const auto& [key, value] : *document->remote_config) {
        if (response.RemoteConfig.Contains(key)) response.HasErrors = true;
        response.RemoteConfig[key] = ReadAsText(value);
    }
    if (response.HasErrors) return response;
    response.ConfigVersion = document->config_version.Json;
    response.MetadataExperiments = *document->metadata_experiments;

    std::vector<EventValue> experiments;
    for (const MetadataExperiment& experiment : response.MetadataExperiments)
        experiments.push_back(Params{{"experiment_id", experiment.experiment_id}, {"variant_id", experiment.variant_id},
            {"provider", experiment.provider}});
    _sdk->SetCustomHeaderParam("config_version", response.ConfigVersion);
    _sdk->SetCustomHeaderParam("metadata_experiments", experiments);
    _log->LogInfo(Format("Remote Config complete with a total of: {} entries.", response.RemoteConfig.size()));
    return response;
}

GetRemoteConfigResponse RemoteConfig::ParseLastValidResponse() {
    return ParseRemoteConfigResponseJson(_prefs->GetText(LastResponseKey));
}

void RemoteConfig::SaveRemoteConfigResponse(const std::string& text) {
    _prefs->SetText(LastResponseKey, text);
    _prefs->Flush();
    _log->LogInfo("Save Remote Config to disk");
}

void RemoteConfig::Clear() {
    _isLoading = false;
    _response.reset();
}

}  // namespace Kelv
