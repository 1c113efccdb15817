#pragma once

#include "engine/DateTime.h"
#include "engine/Geometry.h"
#include "engine/Record.h"

#include <string>
#include <string_view>

namespace QXT {

using namespace Engine;

enum class Vendor;

// Vendors count time in milliseconds since 1970.
int64_t ConvertToUnixTimeStamp(DateTime moment);
bool IsSameDay(int64_t time1, int64_t time2);                 // in UTC
TimeSpan ConvertMillisecondToTimeSpan(int64_t milliseconds);  // to the nearest second, halves to the even one
// "31/12/2024 23:59:59", also without the seconds, the time, or the century. 0 for anything else.
DateTime ConvertStringToDateTime(std::string_view text);

int64_t GetSystemMemorySize();  // of the device, in megabytes

// CRC-32 as eight digits.
std::string GetHash(std::string_view bytes);
// An MD5 digest over the names and the contents of all files in a folder and below it.
std::string GetDirectoryHash(const std::string& folder);

// How a display of that size is held. A square one counts as landscape.
enum class Orientation { Landscape, Portrait };
ENUM_NAMES(Orientation, Landscape, Portrait)
Orientation GetDeviceCurrentOrientation(Vector2 display);

// The services to the outside, those that there may be one day included.
enum class PackageType {
    Account,
    Achievement,
    Advertisement,
    Analytic,
    Audio,
    AutoBuild,
    AutoTest,
    Asset,
    AssetBundle,
    CloudSave,
    Connectivity,
    Database,
    Device,
    Debug,
    Error,
    Hub,
    Inbox,
    Leaderboard,
    LiveOp,
    Localization,
    News,
    Notification,
    Parser,
    Particle,
    Permission,
    Prefab,
    Purchasing,
    Recording,
    Referral,
    RemoteData,
    Scheduler,
    Security,
    Share,
    Shop,
    Storage,
    Support,
    Time,
    Tween,
    UI,
    Utility,
    UserData,
    Video,
    Web
};
ENUM_NAMES(PackageType, Account, Achievement, Advertisement, Analytic, Audio, AutoBuild, AutoTest, Asset, AssetBundle,
    CloudSave, Connectivity, Database, Device, Debug, Error, Hub, Inbox, Leaderboard, LiveOp, Localization, News,
    Notification, Parser, Particle, Permission, Prefab, Purchasing, Recording, Referral, RemoteData, Scheduler,
    Security, Share, Shop, Storage, Support, Time, Tween, UI, Utility, UserData, Video, Web)

// Error lines: a service or a vendor's library isn't part of this build, though it is used or another needs it.
void LogIntegratorNotFound(Vendor vendor);
void LogMissingDependency(Vendor vendor, Vendor required);
void LogMissingDependency(PackageType package, PackageType required);
void LogMissingDependency(PackageType package, Vendor required);

}  // namespace QXT
