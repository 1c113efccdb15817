#include "integrations/AppConfig.h"

#include "integrations/Framework.h"
#include "records/VersionSettings.h"

#include <charconv>

namespace QXT {

std::vector<int32_t> GameVersion::GetVersionNumber(std::string_view text) {
    std::vector<int32_t> numbers;
    const char* end = text.data() + text.size();
    for (const char* at = text.data(); at <= end; ++at) {
        int32_t number = 0;
        auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc() || number < 0 || (next != end && *next != '.')) return {};
        numbers.push_back(number);
        at = next;
    }
    if (numbers.size() < 5) numbers.clear();
    return numbers;
}

int64_t GameVersion::GetVersionCode(std::string_view text) {
    constexpr int64_t weights[] = {100'000'000, 1'000'000, 10'000, 100, 10};
    auto numbers = GetVersionNumber(text);
    int64_t code = 0;
    for (size_t i = 0; i < std::min(numbers.size(), std::size(weights)); ++i) code += numbers[i] * weights[i];
    return code;
}

std::string GameVersion::GetAppVersion(std::string_view text) {
    auto numbers = GetVersionNumber(text);
    if (numbers.empty()) return {};
    return std::to_string(numbers[0]) + "." + std::to_string(numbers[1]) + "." + std::to_string(numbers[2]);
}

std::string GameVersion::GetBuildNumber(std::string_view text) {
    size_t end = 0;
    for (int dots = 0; end < text.size(); ++end)
        if (text[end] == '.' && ++dots == 3) break;
    return std::string(text.substr(0, end));
}

std::string GameVersion::GetBuildVersion(const std::vector<int32_t>& numbers) {
    std::string text;
    for (int32_t number : numbers) text += (text.empty() ? "" : ".") + std::to_string(number);
    return text;
}

AppConfig AppConfig::Load(Content& content) {
    AppConfig config = *LoadConfig<AppConfig>(content, "Core", "AppConfig");
    if (!content.Read("presets/version.json")) return config;
    auto version = content.Load<ZVK::VersionSettings>("presets/version");
    if (!version) return config;
    // The time of a build says nothing of its order, and would outweigh all other numbers.
    config.version.buildVersion = version->clientVersionMajor + "." + version->clientVersionMedium + "." +
                                  version->clientVersionMinor + ".0." + std::to_string(version->clientVersionNumber);
    return config;
}

}  // namespace QXT
