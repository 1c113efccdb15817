/*
 * A panel for trying the analytics SDK by hand, where each button makes a call or two with fixed
 * sample values. Start fills the input fields from the configuration and connects the buttons;
 * InitExample passes on what the fields hold when it is pressed. Remote configuration is read in
 * two ways: GetRemoteConfigExample keeps the pairs in _values for the list on screen, and
 * CodeFlowExample, which runs a whole session in order, has ReadRemoteConfig log them with
 * fallbacks.
 */
#include "integrations/kelv/KelvImplementationExample.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Toggle.h"
#include "integrations/Framework.h"
#include "integrations/kelv/KelvConfig.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/RemoteConfig.h"
#include "records/UrlPresets.h"

#include <charconv>

namespace Kelv {

namespace {

// The same player is set on the SDK and named in the requests for remote configuration, so both
// speak of one player.
constexpr const char *SamplePlayer = "34223465454", *SampleSession = "6f1c0a52-3f0e-4a52-9d55-0c1f6d1f7a10";

using Example = KelvImplementationExample;
// Names of the buttons in the scene, each with what it calls. Start looks every name up below
// _buttons and uses the result unchecked, so a new entry needs a button of exactly that name, and
// a renamed button needs its entry changed.
constexpr std::pair<const char*, void (Example::*)()> operations[] = {
    {"InitExample", &Example::InitExample},
    {"SetPlayerIdExample", &Example::SetPlayerIdExample},
    {"SetGameVerExample", &Example::SetGameVerExample},
    {"SetServerSessionIdExample", &Example::SetServerSessionIdExample},
    {"SetPlayerLevelExample", &Example::SetPlayerLevelExample},
    {"SetPlayerXpExample", &Example::SetPlayerXpExample},
    {"SetCustomHeaderExample", &Example::SetCustomHeaderExample},
    {"LaunchExample", &Example::LaunchExample},
    {"EventExample1", &Example::EventExample1},
    {"EventExample2", &Example::EventExample2},
    {"EventExample3", &Example::EventExample3},
    {"ScreenViewedExample", &Example::ScreenViewedExample},
    {"RecordErrorExample", &Example::RecordErrorExample},
    {"StartCheckpointExample", &Example::StartCheckpointExample},
    {"EndCheckpointExample", &Example::EndCheckpointExample},
    {"GetRemoteConfigExample", &Example::GetRemoteConfigExample},
    {"CodeFlowExample", &Example::CodeFlowExample},
};

using ConfigValues = Dictionary<std::string, std::string>;

// The type of the fallback decides how the text is read. The whole text must be a number: with an
// int fallback of 5, "12" gives 12, but "12px" and "7.5" stop early and give 5, as do a missing
// key and a number too large for the type.
template <class T>
T GetNumberOrDefault(const ConfigValues& values, std::string_view key, T fallback) {
    const std::string* text = values.Find(key);
    if (!text) return fallback;
    T number{};
    const char* end = text->data() + text->size();
    auto [stopped, error] = std::from_chars(text->data(), end, number);
    return error == std::errc() && stopped == end ? number : fallback;
}

// Only "true" and "false" count, in upper or lower case. Anything else gives the fallback, be it a
// missing key or "1".
bool GetBoolOrDefault(const ConfigValues& values, std::string_view key, bool fallback) {
    std::string text = ZVK::ToLower(values.ValueOr(key, ""));
    return text == "true" || (text != "false" && fallback);
}

}  // namespace

DEFINE_COMPONENT(KelvImplementationExample,
    FIELDS(_buttons, _optOutPanel, _optOut, _hasIdentityConsent, _appToken, _hashKey, _analyticsUrl, _apiUrl,
        _remoteConfig),
    EVENTS())

void KelvImplementationExample::Start() {
    auto config = QXT::LoadConfig<QXT::KelvConfig>(*_content, "Kelv");
    _appToken->SetValue(config->android.sandbox.appToken);
    _hashKey->SetValue(config->android.sandbox.hashKey);
    _analyticsUrl->SetValue(_urls->AnalyticsUrl);
    _apiUrl->SetValue(_urls->AnalyticsUrl + "/api");
    for (auto [name, press] : operations) _buttons->Find(name)->Get<Button>()->Clicked.Add(On(press));
    // The toggle takes over the SDK's state before its handler is added, so that showing the state
    // doesn't reach SetOptOut as if it were a choice.
    _optOut->SetOnQuietly(_sdk->HasOptedOut());
    _optOut->Changed.Add(On(&KelvImplementationExample::SetOptOut));
    _optOutPanel->SetActive(_sdk->HasOptedOut());
    _remoteConfig->SetFill(On(&KelvImplementationExample::ShowValue));
}

void KelvImplementationExample::InitExample() {
    _sdk->Init({.AppToken = _appToken->Value(),
        .HashKey = _hashKey->Value(),
        .AnalyticsUrl = _analyticsUrl->Value(),
        .ApiUrl = _apiUrl->Value(),
        .HasIdentityConsent = _hasIdentityConsent->IsOn(),
        .Environment = "dev",
        .ShowInfoLogs = true});
    // Start set the panel by the state before Init, so it is asked for anew.
    _optOutPanel->SetActive(_sdk->HasOptedOut());
}

void KelvImplementationExample::SetPlayerIdExample() { _sdk->SetPlayerId(SamplePlayer); }
void KelvImplementationExample::SetGameVerExample() { _sdk->SetGameVersion("0.3"); }
void KelvImplementationExample::SetServerSessionIdExample() { _sdk->SetServerSessionId(SampleSession); }
void KelvImplementationExample::SetPlayerLevelExample() { _sdk->SetPlayerLevel(3); }
void KelvImplementationExample::SetPlayerXpExample() { _sdk->SetPlayerXp(94000); }
void KelvImplementationExample::SetCustomHeaderExample() {
    _sdk->SetCustomHeaderParam("custom_header_name", "header value");
}
void KelvImplementationExample::LaunchExample() { _sdk->Launch(); }
// The inner braces are one pair of name and value; the outer ones make the list. As JSON the body
// is {"id":1}.
void KelvImplementationExample::EventExample1() { _sdk->RecordEvent("tutorialStarted", {{"id", 1}}); }
void KelvImplementationExample::EventExample2() {
    _sdk->RecordEvent("userLoggedIn", {{"login_type", "guest"}, {"coins", 2000}, {"gems", 120}});
}
void KelvImplementationExample::EventExample3() { _sdk->RecordEvent("tutorialCompleted"); }
void KelvImplementationExample::ScreenViewedExample() { _sdk->ScreenViewed("store"); }
void KelvImplementationExample::RecordErrorExample() {
    _sdk->RecordError("400", "Failed to verify Store Receipt. Invalid Token");
}
void KelvImplementationExample::StartCheckpointExample() { _sdk->StartCheckpoint("load_assets", true); }
void KelvImplementationExample::EndCheckpointExample() { _sdk->EndCheckpoint("load_assets"); }
void KelvImplementationExample::SetOptOut(bool isOptedOut) { _sdk->SetOptOut(isOptedOut); }

void KelvImplementationExample::GetRemoteConfigExample() {
    // The old pairs and their rows go before the request is made, so that the list is empty while
    // it waits, and stays so if the request fails.
    _values.clear();
    _remoteConfig->SetCount(0);
    auto show = [this](const GetRemoteConfigResponse& response) {
        // Copied into a sequence because ShowValue needs the pairs by index, long after this call
        // has ended. The count follows the copy, since rows may be filled as soon as it is set.
        _values.assign(response.RemoteConfig.begin(), response.RemoteConfig.end());
        _remoteConfig->SetCount(_values.size());
    };
    // The handler for failures captures nothing, so it doesn't depend on this component still
    // being there.
    _sdk->GetRemoteConfig(SamplePlayer, On(show), [](const std::string& failure) { Log::Error("{}", failure); });
}

// The index has no check of its own: it is valid because the count of the list is set to the size
// of _values whenever that changes.
void KelvImplementationExample::ShowValue(SceneObject& row, size_t index) {
    row.Find("Key")->Get<Text>()->SetValue(_values[index].first);
    row.Find("Value")->Get<Text>()->SetValue(_values[index].second);
}

// The order matters: an EventHeader copies version, player, server session and custom headers when
// it is made, so these are set before the launch and the events. Setting them afterwards would
// leave the earlier events without them.
void KelvImplementationExample::CodeFlowExample() {
    _sdk->SetGameVersion("0.5");
    InitExample();
    SetPlayerIdExample();
    SetServerSessionIdExample();
    SetPlayerLevelExample();
    SetPlayerXpExample();
    SetCustomHeaderExample();
    _sdk->Launch({{"c_id", 1903839193}, {"is_refreshed", false}, {"extra_raw_params", "json string"}});
    EventExample1();
    EventExample2();
    _sdk->ScreenViewed("lobby");
    // The answer goes to the log here, and neither _values nor the list is touched.
    _sdk->GetRemoteConfig(SamplePlayer, On(&KelvImplementationExample::ReadRemoteConfig),
        [](const std::string& failure) { Log::Error("{}", failure); });
}

void KelvImplementationExample::ReadRemoteConfig(const GetRemoteConfigResponse& response) {
    const ConfigValues& values = response.RemoteConfig;
    Log::Info(">wheelsValue: {0}", GetNumberOrDefault(values, "wheels", 5));
    // The "f" makes this a float; with 99 as the fallback, a price such as "4.50" would be read as
    // an int and refused.
    Log::Info(">storePriceValue: {0}", GetNumberOrDefault(values, "store_price", 99.99f));
    Log::Info(">popupEnabledValue: {0}", GetBoolOrDefault(values, "is_popup_enabled", true));
    Log::Info(">menu_localization_text: {}", values.ValueOr("menu_localization_text", "Main Menu"));
    // A text that can't be read as a date gives the current local date.
    Log::Info(">offer_end_time: {0}",
        DateTime::Parse(values.ValueOr("offer_end_time", "")).value_or(Clock().LocalNow().Date()).ToText());
    Log::Info(">My pet is: {}", values.ValueOr("pet", "cat"));
    std::string all = ">RemoteConfig Keys: ";
    for (const auto& [key, value] : values) all += "\n>KEY: " + key + " >VALUE: " + value;
    // The text holds values from the service. Given to Log::Info as its format, braces in them
    // would be taken for places to fill.
    Log::Write(Log::Level::Info, all);
}

}  // namespace Kelv
