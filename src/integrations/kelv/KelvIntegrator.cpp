#include "integrations/kelv/KelvIntegrator.h"

#include "engine/Log.h"
#include "foundation/StringExtensions.h"
#include "integrations/DebugManager.h"
#include "integrations/kelv/KelvSDK.h"
#include "records/UrlPresets.h"
#include "records/VersionSettings.h"

#include <charconv>

namespace QXT {

namespace {

template <class T>
Kelv::EventValue ParseNumber(const std::string& text) {
    T number{};
    const char* end = text.data() + text.size();
    auto [stopped, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stopped == end ? Kelv::EventValue(number) : Kelv::EventValue();
}

// Of an unreadable one there is none.
Kelv::EventValue ParseValue(KelvValueType type, const std::string& text) {
    switch (type) {
        case KelvValueType::Int: return ParseNumber<int32_t>(text);
        case KelvValueType::Long: return ParseNumber<int64_t>(text);
        case KelvValueType::Float: return ParseNumber<float>(text);
        case KelvValueType::Double: return ParseNumber<double>(text);
        case KelvValueType::Boolean: {
            std::string word = ZVK::ToLower(text);
            return word == "true" || word == "false" ? Kelv::EventValue(word == "true") : Kelv::EventValue();
        }
        default: return text;
    }
}

}  // namespace

Kelv::EventBody ConvertToDictionary(const std::vector<KelvKeyValue>& parameters) {
    Kelv::EventBody body;
    for (const auto& [key, type, text] : parameters) {
        Kelv::EventValue value = ParseValue(type, text);
        if (value.Json.empty() || body.AsDictionary().Contains(key))
            Log::Warning("The launch parameter {} is left out: {}", key, value.Json.empty() ? text : "it comes twice");
        else
            body.AddParam(key, value);
    }
    return body;
}

void KelvIntegrator::InitSDK() {
    auto config = LoadConfig<KelvConfig>(*_content, "Kelv");
    _config = config->android.Get(_app->ENVIRONMENT);
    if (_config.appToken.empty()) return Log::Warning("There is no Kelv/KelvConfig, so its service hears of nothing");
    if (_config.serverUrl.empty()) _config.serverUrl = _urls->AnalyticsUrl;
    _sdk->SetGameVersion(_version->ClientVersionFull());  // or the first events after an update name the one before
    _sdk->Init({.AppToken = _config.appToken,
        .HashKey = _config.hashKey,
        .AnalyticsUrl = _config.serverUrl,
        .HasIdentityConsent = config->hasIdentityConsent,
        .Environment = _config.environment == KelvEnvironment::Production ? "prod" : "dev",
        .ShowInfoLogs = config->showInfoLogs});
    InitDebug();
}

void KelvIntegrator::Launch(const std::optional<Kelv::EventBody>& launchBody) {
    _sdk->Launch(launchBody ? *launchBody : ConvertToDictionary(_config.customConfig.customLaunchParam));
}

void KelvIntegrator::InitDebug() {
    constexpr const char* tab = "QXT/Thirdparty/Kelv";
    _debug->AddInspector("Server Url", tab, [this] { return _config.serverUrl; });
    _debug->AddInspector("Environment", tab, [this] { return std::string(NameOf(_config.environment)); });
}

}  // namespace QXT
