#include "integrations/kelv/Settings.h"

#include "engine/Json.h"
#include "integrations/kelv/APIManager.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/Logger.h"
#include "records/UrlPresets.h"

#include <limits>
#include <stdexcept>

namespace Kelv {

namespace {

[[noreturn]] void RefuseSetting(const char* key) {
    throw std::invalid_argument(std::string("A setting is of the wrong kind: ") + key);
}

void TakeSetting(const char* key, const JsonValue& value, bool& setting) {
    if (value.What != JsonValue::Kind::Bool) RefuseSetting(key);
    setting = value.Number != 0;
}
void TakeSetting(const char* key, const JsonValue& value, int32_t& setting) {
    bool fits = value.What == JsonValue::Kind::Number && std::abs(value.Number) <= std::numeric_limits<int32_t>::max();
    if (!fits) RefuseSetting(key);
    setting = static_cast<int32_t>(value.Number);
}
void TakeSetting(const char* key, const JsonValue& value, std::string& setting) {
    if (value.What != JsonValue::Kind::Text) RefuseSetting(key);
    setting = value.Text;
}

}  // namespace

template <class F>
void Settings::ForEach(F visit) {
    visit("is_sdk_enabled", SDK_ENABLED);
    visit("is_beacon_enabled", BEACON_ENABLED);
    visit("beacon_freq_sec", BEACON_FREQ);
    visit("tracking_url", ANALYTICS_URL);
    visit("api_url", API_URL);
    visit("retries_sleep_sec", RETRIES_SLEEP);
    visit("retries_no", RETRIES_AMOUNT);
    visit("request_timeout_sec", REQUEST_TIMEOUT_SEC);
    visit("session_lifetime_sec", SESSION_LIFETIME_SEC);
}

void Settings::LoadLocalSettings() {
    SDK_ENABLED = BEACON_ENABLED = true;
    BEACON_FREQ = 60;
    RETRIES_AMOUNT = 3;
    RETRIES_SLEEP = 10;
    REQUEST_TIMEOUT_SEC = 5;
    SESSION_LIFETIME_SEC = 0;
    ANALYTICS_URL = API_URL = "";
    ForEach([this]<class T>(const char* key, T& setting) {
        if constexpr (std::is_same_v<T, std::string>)
            setting = _prefs->GetText(key);
        else
            setting = static_cast<T>(_prefs->GetInt(key, setting));
    });
    _log->LogInfo("Load Local Settings");
}

void Settings::SaveLocalSettings() {
    ForEach([this]<class T>(const char* key, const T& setting) {
        if constexpr (std::is_same_v<T, std::string>)
            _prefs->SetText(key, setting);  // also an empty one, by which the service takes its address back
        else
            _prefs->SetInt(key, setting);
    });
    _prefs->Flush();
    _log->LogInfo("Save Remote Settings to disk");
}

Routine Settings::GetServerSettings(std::string appToken, Kelv::Platform platform) {
    const std::string server = _urls->AnalyticsUrl + "/sdk", file = EscapeUrl(appToken) + ".json";
    const Dictionary<std::string, std::string> nothing;
    APIResponse response;
    for (int left = std::max(1, RETRIES_AMOUNT); left > 0 && response.Code != 200; --left) {
        co_await _api->Get(server, file, nothing, &response);
        if (response.Code != 200) {
            co_await RealSeconds(static_cast<float>(RETRIES_SLEEP));
        }
    }
    if (response.Code == 200) {
        Take(response.Body, platform);
    } else {
        _log->LogWarning(
            Format("Setting Server Error Code {} - {}", DescribeCode<SettingsApiCode>(response.Code), response.Body));
        LoadLocalSettings();
    }
}

void Settings::Take(const std::string& document, Kelv::Platform platform) {
    try {
        std::string problem, name = ToLowercase(platform);
        JsonValue all = JsonValue::Parse(document, &problem);
        const JsonValue* own = all.Find(name);
        if (!own && (own = all.Find("default")))
            _log->LogInfo("Remote settings for platform [" + name + "] not found, using [default] \n " + own->ToJson());
        if (!own) throw std::invalid_argument(problem.empty() ? "The remote settings are for others" : problem);
        ForEach([own](const char* key, auto& setting) {
            if (const JsonValue* value = own->Find(key)) TakeSetting(key, *value, setting);
        });
        SaveLocalSettings();
    } catch (const std::exception& failure) {
        _log->LogError(failure.what());
        LoadLocalSettings();
    }
}

}  // namespace Kelv
