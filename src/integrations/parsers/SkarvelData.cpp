#include "integrations/parsers/SkarvelData.h"

#include "engine/Format.h"
#include "integrations/Framework.h"

namespace QXT {

namespace {
struct SkarvelEnvironmentConfig {
    std::string environment;
    RECORD(SkarvelEnvironmentConfig, environment)
};
}  // namespace

std::string SkarvelData::GetSkarvelVersion() const {
    std::string version = Format("{0}.{1}.{2}", majorVersion, minorVersion, patchVersion);
    if (showProgress && !progressVersion.empty()) version += Format("-{0}.{1}", progressVersion, progressIteration);
    if (!showMetadata) return version;
    version += Format("+Build{0}", buildID);
    return extraMetadata.empty() ? version : version + "." + extraMetadata;
}

SkarvelData SkarvelData::Load(Content& content) { return *LoadConfig<SkarvelData>(content, "Core", "SkarvelData"); }

std::string SkarvelData::GetSkarvelEnvironment(Content& content) {
    auto config = ReadJson<SkarvelEnvironmentConfig>(content.Read("Config/config.json").value_or(""));
    return config ? config->environment : "";
}

}  // namespace QXT
