/*
 * Gathers what is known of the device and, on request, the identifier that its platform gives out.
 * Extract has to run first: it sets Platform, by which TakeAdvertisingId chooses the kind of
 * identifier, and running it later makes the identifier anonymous again. The phone answers through
 * a callback, and _isAnswered carries that answer to the waiting routine.
 */
#include "integrations/kelv/DeviceIdentity.h"

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Digest.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/Logger.h"

#include <sys/utsname.h>

namespace Kelv {

void DeviceIdentity::Extract() {
    IdType = DeviceIdentifier::ANONYMOUS;
    IdValue.clear();
    ExtractDeviceId();
    ExtractDeviceDetails();
}

void DeviceIdentity::ExtractDeviceId() {
    DeviceId = _prefs->GetText("device_id");
    if (!DeviceId.empty()) return;
    DeviceId = NewGuid();
    _prefs->SetText("device_id", DeviceId);
    _prefs->Flush();
    _log->LogDebug("Created new Device ID: " + DeviceId);
}

void DeviceIdentity::ExtractDeviceDetails() {
    utsname system{};
    if (uname(&system) == 0) {
        DeviceModel = system.machine;
        OsVersion = std::string(system.sysname) + " " + system.release;
    }
    Lang = _device->Language();
    Platform = _phone ? _phone->ToKelvPlatform() : Kelv::Platform::DESKTOP;
    // The network is asked first, so a phone without one is "unknown" even on a carrier; a device
    // without a phone can only be "wifi" or "unknown".
    ConnectionType = !_device->HasNetwork() ? "unknown" : _phone && _phone->IsOnCarrier() ? "carrier" : "wifi";
    Vector2 size = _graphics->Screen().Size();
    ScreenWidth = static_cast<int32_t>(size.X);
    ScreenHeight = static_cast<int32_t>(size.Y);
}

Routine DeviceIdentity::GetPlatformDeviceIdentifier() {
    if (!_phone) co_return;
    _isAnswered = false;  // it may answer within the call
    // A refused request brings no answer to wait for, so it counts as answered and the routine
    // ends without the timeout's error.
    if (!_phone->RequestAdvertisingId(On(&DeviceIdentity::TakeAdvertisingId))) _isAnswered = true;
    const double end = _clock->Seconds() + 3;
    co_await Until([this, end] { return _isAnswered || _clock->Seconds() >= end; });
    if (!_isAnswered) _log->LogError("DeviceIdentifiers for platform timed out");
}

// The deadline isn't looked at here: an answer that comes after it is still taken.
void DeviceIdentity::TakeAdvertisingId(const std::string& id) {
    _isAnswered = true;
    // An empty id, or one of only zeros and dashes such as "0000-00", tells nothing of the owner.
    bool isKnown = id.find_first_not_of("0-") != id.npos;
    switch (Platform) {
        case Kelv::Platform::IOS:
        case Kelv::Platform::TVOS:
            if (isKnown) SetDeviceIdentifier(DeviceIdentifier::IDFA, id);
            break;
        case Kelv::Platform::ANDROID:
        case Kelv::Platform::AMAZON:
            if (isKnown)
                SetDeviceIdentifier(DeviceIdentifier::GOOGLEID, id);
            else if (std::string own = _phone->AndroidId(); !own.empty())
                SetDeviceIdentifier(DeviceIdentifier::ANDROIDID, own);
            break;
        case Kelv::Platform::WINDOWS:
            SetDeviceIdentifier(DeviceIdentifier::WINDOWSID, isKnown ? id : _device->Id());
            break;
        default: break;
    }
}

void DeviceIdentity::SetDeviceIdentifier(DeviceIdentifier type, const std::string& identifier) {
    IdType = type;
    IdValue = identifier;
    // Kept under the type's name in lower case, such as "idfa".
    _prefs->SetText(ZVK::ToLower(NameOf(type)), identifier);
}

}  // namespace Kelv
