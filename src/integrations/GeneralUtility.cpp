/*
 * Small helpers for the vendor integrations: they convert times and dates, build digests of bytes
 * and folders, read facts about the device, and write the error lines for integrators or packages
 * that are absent. The functions share no state, so they can be called in any order. The time
 * helpers work on milliseconds since 1970, while text dates are first brought into year-month-day
 * order and then parsed.
 */
#include "integrations/GeneralUtility.h"

#include "engine/Digest.h"
#include "engine/Log.h"
#include "foundation/StringExtensions.h"
#include "integrations/analytics/AnalyticManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <vector>

namespace QXT {

// Dividing the ticks of a second by 1000 gives the ticks of a millisecond, so the quotient counts
// milliseconds; what is left below one is cut off.
int64_t ConvertToUnixTimeStamp(DateTime moment) {
    return (moment.Ticks - DateTime::UnixEpoch().Ticks) / (TimeSpan::PerSecond / 1000);
}

// Integer division turns a time into the number of its day since 1970: 86'399'999 gives day 0 and
// 86'400'000 gives day 1.
bool IsSameDay(int64_t time1, int64_t time2) { return time1 / 86'400'000 == time2 / 86'400'000; }

TimeSpan ConvertMillisecondToTimeSpan(int64_t milliseconds) {
    return TimeSpan::FromSeconds(std::nearbyint(static_cast<double>(milliseconds) / 1000));
}

DateTime ConvertStringToDateTime(std::string_view text) {
    // Each length has its own form.
    std::string date(text);
    // Only a date with a two-digit year has eight characters: "31/12/24" becomes "31/12/2024".
    // Other texts of that length get the digits too, but fail the check below.
    if (date.size() == 8) date.insert(6, "20");
    std::string_view form = "00/00/0000 00:00:00";
    bool isKnown = date.size() == 10 || date.size() == 16 || date.size() == 19;
    // A '0' in the form stands for any digit, other characters must match exactly. The three
    // lengths let through are at most the 19 characters of the form, so the index stays inside it.
    for (size_t i = 0; isKnown && i < date.size(); ++i)
        isKnown = form[i] == '0' ? date[i] >= '0' && date[i] <= '9' : date[i] == form[i];
    if (!isKnown) return {};
    // Day and month change places with the year, and the time follows with its leading space:
    // "31/12/2024 23:59" becomes "2024-12-31 23:59".
    std::string iso = date.substr(6, 4) + "-" + date.substr(3, 2) + "-" + date.substr(0, 2) + date.substr(10);
    return DateTime::Parse(iso).value_or(DateTime());
}

std::string GetHash(std::string_view bytes) {
    // Starts with all bits set and inverts them again at the end, as CRC-32 demands. Empty input
    // therefore gives "00000000".
    uint32_t crc = ~0u;
    for (unsigned char byte : bytes) {
        crc ^= byte;
        for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1 ? 0xEDB88320 : 0);
    }
    char text[9];
    std::snprintf(text, sizeof text, "%08X", ~crc);
    return text;
}

std::string GetDirectoryHash(const std::string& folder) {
    std::vector<std::string> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file()) files.push_back(std::filesystem::relative(file.path(), folder));
    // A directory iterator promises no order, so without sorting the same files could give
    // different digests.
    std::sort(files.begin(), files.end());
    std::string all;
    for (const std::string& file : files) {
        std::ifstream content(folder + "/" + file, std::ios::binary);
        all += ZVK::ToLower(file);
        all.append(std::istreambuf_iterator<char>(content), {});
    }
    return ToHex(Md5(all));
}

// Dividing the pages by 1024 first keeps the product small: 2'097'152 pages of 4096 bytes give
// 2048 * 4096 / 1024 = 8192.
int64_t GetSystemMemorySize() { return sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGE_SIZE) / 1024; }

Orientation GetDeviceCurrentOrientation(Vector2 display) {
    return display.X < display.Y ? Orientation::Portrait : Orientation::Landscape;
}

void LogIntegratorNotFound(Vendor vendor) {
    Log::Error(
        "Integrator Not Found. You are using {0} without including its Integrator. Please include Integrator to "
        "Initialize SDK correctly",
        NameOf(vendor));
}
void LogMissingDependency(Vendor vendor, Vendor required) {
    Log::Error("Missing Dependency : {0} Integrator require {1} to work correctly. Otherwise it might cause crash",
        NameOf(vendor), NameOf(required));
}
void LogMissingDependency(PackageType package, PackageType required) {
    Log::Error(
        "Missing Dependency : {0} Package require {1} to work correctly. Otherwise some feature cannot work correctly, "
        "or it might not work at all",
        NameOf(package), NameOf(required));
}
void LogMissingDependency(PackageType package, Vendor required) {
    Log::Error("Missing Dependency : {0} Package require {1} Plugin to work correctly. Otherwise it cannot work at all",
        NameOf(package), NameOf(required));
}

}  // namespace QXT
