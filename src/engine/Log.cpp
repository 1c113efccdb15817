#include "engine/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace Engine::Log {

namespace {

std::function<void(Level, std::string_view)> listener;

spdlog::logger& Output() {
    static auto output = [] {
        auto logger = std::make_shared<spdlog::logger>("game", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());
        logger->set_pattern("%H:%M:%S.%e %^%l%$ %v");
        return logger;
    }();
    return *output;
}

spdlog::level::level_enum Convert(Level level) {
    return level == Level::Error     ? spdlog::level::err
           : level == Level::Warning ? spdlog::level::warn
                                     : spdlog::level::info;
}

}  // namespace

void Write(Level level, std::string_view text) {
    Output().log(Convert(level), "{}", std::string_view(text));
    if (listener) listener(level, text);
}

void Listen(std::function<void(Level, std::string_view)> next) { listener = std::move(next); }
void SetLevel(Level lowest) { Output().set_level(Convert(lowest)); }

}  // namespace Engine::Log
