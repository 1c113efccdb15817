/*
 * Builds the envelope around an event and the body of a launch. The constructor copies the state
 * of the SDK and the time, so that an event written later still tells what held when it was
 * recorded. AsJsonArray then writes the fixed fields and the custom headers as an array of one
 * object, drawing a new id at each call.
 */
#include "integrations/kelv/EventHeader.h"

#include "engine/Clock.h"
#include "engine/Digest.h"
#include "engine/Format.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/DeviceIdentity.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Settings.h"

namespace Kelv {

namespace {

// "+0700" at seven hours east.
std::string ToStringWithOffset(TimeSpan offset) {
    // The sign is taken from the whole offset, and the parts without theirs: half an hour west has
    // zero hours, which couldn't show it, and becomes "-0030".
    return Format("{}{:02}{:02}", offset.Ticks < 0 ? "-" : "+", std::abs(offset.Hours()), std::abs(offset.Minutes()));
}

// An empty text would be written as a pair of quotes; here it becomes null instead.
EventValue TextOrNull(const std::string& text) {
    EventValue value(text);
    if (text.empty()) value.Json = "null";
    return value;
}

}  // namespace

EventHeader::EventHeader(const KelvSDK& sdk, const Clock& clock, const std::string& name, const EventBody& body)
    : _time(clock.UtcNow()),
      _name(name),
      _playerId(sdk.PlayerId),
      _localSessionId(sdk.LocalSessionId),
      _serverSessionId(sdk.ServerSessionId),
      _environment(sdk.Environment),
      _appToken(sdk.AppToken),
      _gameVersion(sdk.GameVersion()),
      _deviceId(sdk.DeviceId),
      _platform(sdk.Platform),
      _body(body),
      _customHeaders(sdk.CustomHeaders()) {}

std::string EventHeader::AsJsonArray(const Clock& clock) const {
    // The offset is that of the recorded moment, not of the moment of writing, between which
    // daylight saving may change.
    TimeSpan offset = clock.LocalOffset(_time);
    const std::pair<std::string_view, EventValue> envelope[] = {
        {"name", _name},
        {"player_id", TextOrNull(_playerId)},
        {"c_session_id", _localSessionId},
        {"s_session_id", TextOrNull(_serverSessionId)},
        {"platform", ToLowercase(_platform)},
        {"env", _environment},
        {"app_token", _appToken},
        {"game_ver", _gameVersion},
        {"sdk_ver", std::string(Settings::SDK_NAME) + " " + std::string(Settings::SDK_VERSION)},
        {"uuid", NewGuid()},
        {"unixts", _time.UnixSeconds()},
        {"timezone", ToStringWithOffset(offset)},
        {"timestamp_utc", _time},
        {"device_id", TextOrNull(_deviceId)},
        {"ts", _time + offset},  // ends with "Z" all the same
        {"body", _body},
    };
    std::string json = "[{";
    auto add = [&json](const std::string& name, const EventValue& value) {
        // Only the opening "[{" is there before the first field, so a size above 2 means that a
        // comma is due.
        json += (json.size() > 2 ? "," : "") + name + ":" + value.Json;
    };
    for (const auto& [name, value] : envelope) add('"' + std::string(name) + '"', value);
    // A custom header with the name of an envelope field is left out, which keeps names unique.
    // Its name passes through EventValue to be quoted and escaped, while those of the envelope are
    // plain literals.
    for (const auto& [name, value] : _customHeaders.AsDictionary())
        if (std::ranges::none_of(envelope, [&name](const auto& known) { return known.first == name; }))
            add(EventValue(name).Json, value);
    return json + "}]";
}

bool EventHeader::HasOldSessionId(const KelvSDK& sdk) const { return _localSessionId != sdk.LocalSessionId; }

LaunchBody::LaunchBody(const DeviceIdentity& device, const DeepLink& launchUrl, const EventBody& extraParams) {
    AddParam("device", device.DeviceModel);
    AddParam("connection", device.ConnectionType);
    AddParam("lang", device.Lang);
    AddParam("os_version", device.OsVersion);
    AddParam("screen", Params{{"width", device.ScreenWidth}, {"height", device.ScreenHeight}});
    // Merge keeps what the device has set, so an extra "lang" is dropped. The parameters of the
    // address come after it and do replace an extra "query_string_params".
    Merge(extraParams);
    if (!launchUrl.UrlParameters.AsDictionary().empty()) AddParam("query_string_params", launchUrl.UrlParameters);
}

}  // namespace Kelv
