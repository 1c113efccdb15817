#pragma once

#include "engine/Record.h"

#include <string>

namespace Engine {
class Content;
}

namespace QXT {

// Which build of the services to the outside this is, from "Core/SkarvelData".
struct SkarvelData {
    int32_t majorVersion = 0, minorVersion = 0, patchVersion = 0;
    bool showProgress = true;
    std::string progressVersion;  // "rc"
    int32_t progressIteration = 0;
    bool showMetadata = true;
    int32_t buildID = 0;
    std::string extraMetadata;
    RECORD(SkarvelData, majorVersion, minorVersion, patchVersion, showProgress, progressVersion, progressIteration,
        showMetadata, buildID, extraMetadata)

    std::string GetSkarvelVersion() const;  // "1.2.3-rc.4+Build56.x"

    static SkarvelData Load(Engine::Content& content);
    // Where it was built to run, from "Config/config"; empty when nobody says.
    static std::string GetSkarvelEnvironment(Engine::Content& content);
};

}  // namespace QXT
