#pragma once

#include "engine/Record.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Content;
}

namespace QXT {

// Vendors tell apart what players do and what we try out.
enum class Environment { Sandbox, Production };
ENUM_NAMES(Environment, Sandbox, Production)

// What a service needs to know, apart for each environment.
template <class T>
struct EnvironmentConfig {
    T sandbox, production;
    RECORD(EnvironmentConfig, sandbox, production)
    const T& Get(Environment environment) const {
        return environment == Environment::Production ? production : sandbox;
    }
};

enum class BuildMode { Development, Release, ReleaseTest, Showcase };
ENUM_NAMES(BuildMode, Development, Release, ReleaseTest, Showcase)

// The version of a build: five numbers, such as "0.12.1.0.3".
struct GameVersion {
    std::string buildVersion = "0.0.1.0.0";
    RECORD(GameVersion, buildVersion)

    // Empty for what is no version. Further numbers are allowed.
    static std::vector<int32_t> GetVersionNumber(std::string_view text);
    // Newer versions have higher codes. 0 for what is no version.
    static int64_t GetVersionCode(std::string_view text);
    // The first three numbers, as stores show them.
    static std::string GetAppVersion(std::string_view text);
    // The same of any text, as it stands there: all of it when it has fewer.
    static std::string GetBuildNumber(std::string_view text);
    static std::string GetBuildVersion(const std::vector<int32_t>& numbers);
};

// What all services to the outside go by, from "Core/AppConfig": `Inject<const AppConfig>`.
struct AppConfig {
    GameVersion version;      // always that of "presets/version"
    std::string packageName;  // by which the store knows the game
    Environment ENVIRONMENT = Environment::Production;
    BuildMode BUILD_MODE = BuildMode::Release;
    RECORD(AppConfig, version, packageName, ENVIRONMENT, BUILD_MODE)

    static AppConfig Load(Engine::Content& content);
};

}  // namespace QXT
