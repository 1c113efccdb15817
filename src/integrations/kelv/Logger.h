#pragma once

#include "engine/Container.h"
#include "engine/Log.h"

namespace Kelv {

using namespace Engine;

// The client's lines in the log. The app token is no reader's business, so it is blotted out wherever it stands.
class Logger : public Service {
public:
    enum class Level { DEBUG, INFO, WARNING, ERROR };

    void SetLogLevel(Level lowest) { _lowest = lowest; }
    void SetSecret(const std::string& secret) { _secret = secret; }

    void LogDebug(std::string text) { Write(std::move(text), Level::DEBUG); }
    void LogInfo(std::string text) { Write(std::move(text), Level::INFO); }
    void LogWarning(std::string text) { Write(std::move(text), Level::WARNING); }
    void LogError(std::string text) { Write(std::move(text), Level::ERROR); }

private:
    void Write(std::string text, Level level) {
        if (level < _lowest) return;
        if (!_secret.empty())
            for (size_t at = 0; (at = text.find(_secret, at)) != text.npos;) text.replace(at, _secret.size(), "***");
        Log::Write(level == Level::ERROR     ? Log::Level::Error
                   : level == Level::WARNING ? Log::Level::Warning
                                             : Log::Level::Info,
            "[KELV] " + text);
    }

    Level _lowest = Level::WARNING;
    std::string _secret;
};

}  // namespace Kelv
