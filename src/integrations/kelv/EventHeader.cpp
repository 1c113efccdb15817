#include "integrations/kelv/EventHeader.h"

#include "engine/Clock.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/DeviceIdentity.h"
#include "integrations/kelv/Guid.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Settings.h"

namespace Kelv {

namespace {

// "+0700" at seven hours east.
std::string ToStringWithOffset(TimeSpan offset) {
    return Format("{}{:02}{:02}", offset.Ticks < 0 ? "-" : "+", std::abs(offset.Hours()), std::abs(offset.Minutes()));
}

EventValue TextOrNull(const std::string& text) {
    EventValue value(text);
    if (text.empty()) value.Json = "null";
    return value;
}

}  // namespace

EventHeader::EventHeader(const KelvSDK& sdk, const Clock& clock, const std::string& name, const EventBody& body)
    : _name(name), _localSessionId(sdk.LocalSessionId) {
    DateTime now = clock.UtcNow();
    AddParam("name", name);
    AddParam("player_id", TextOrNull(sdk.PlayerId));
    AddParam("c_session_id", sdk.LocalSessionId);
    AddParam("s_session_id", TextOrNull(sdk.ServerSessionId));
    AddParam("platform", ToLowercase(sdk.Platform));
    AddParam("env", sdk.Environment);
    AddParam("app_token", sdk.AppToken);
    AddParam("game_ver", sdk.GameVersion());
    AddParam("sdk_ver", std::string(Settings::SDK_NAME) + " " + std::string(Settings::SDK_VERSION));
    AddParam("uuid", NewGuid());
    AddParam("unixts", now.UnixSeconds());
    AddParam("timezone", ToStringWithOffset(clock.LocalOffset(now)));
    AddParam("timestamp_utc", now);
    AddParam("device_id", TextOrNull(sdk.DeviceId));
    AddParam("ts", clock.ToLocal(now));  // ends with "Z" all the same
    AddParam("body", body);
    Merge(sdk.CustomHeaders());
}

bool EventHeader::HasOldSessionId(const KelvSDK& sdk) const { return _localSessionId != sdk.LocalSessionId; }

LaunchBody::LaunchBody(const DeviceIdentity& device, const DeepLink& launchUrl, const EventBody& extraParams) {
    AddParam("device", device.DeviceModel);
    AddParam("connection", device.ConnectionType);
    AddParam("lang", device.Lang);
    AddParam("os_version", device.OsVersion);
    AddParam("screen", Params{{"width", device.ScreenWidth}, {"height", device.ScreenHeight}});
    Merge(extraParams);
    if (!launchUrl.UrlParameters.AsDictionary().empty()) AddParam("query_string_params", launchUrl.UrlParameters);
}

}  // namespace Kelv
