#pragma once

#include "engine/DateTime.h"

#include <string>
#include <string_view>

namespace QXT {

using namespace Engine;

// Vendors count time in milliseconds since 1970.
int64_t ConvertToUnixTimeStamp(DateTime moment);
bool IsSameDay(int64_t time1, int64_t time2);                 // in UTC
TimeSpan ConvertMillisecondToTimeSpan(int64_t milliseconds);  // to the nearest second, halves to the even one
// "31/12/2024 23:59:59", also without the seconds, the time, or the century. 0 for anything else.
DateTime ConvertStringToDateTime(std::string_view text);

// CRC-32 as eight digits.
std::string GetHash(std::string_view bytes);
// An MD5 digest over the names and the contents of all files in a folder and below it.
std::string GetDirectoryHash(const std::string& folder);

// Tells that a service or a vendor's library isn't part of this build.
void LogIntegratorNotFound(std::string_view vendor);
void LogMissingDependency(std::string_view package, std::string_view requiredPackage);

}  // namespace QXT
