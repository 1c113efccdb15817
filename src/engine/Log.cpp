#include "engine/Log.h"

#include <spdlog/sinks/ringbuffer_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace Engine::Log {

namespace {

std::function<void(Level, std::string_view)> listener;

const auto& Memory() {
    static const auto memory = std::make_shared<spdlog::sinks::ringbuffer_sink_mt>(200);
    return memory;
}

spdlog::logger& Output() {
    static auto output = [] {
        auto logger = std::make_shared<spdlog::logger>(
            "game", spdlog::sinks_init_list{std::make_shared<spdlog::sinks::stderr_color_sink_mt>(), Memory()});
        logger->set_pattern("%Y-%m-%d %T.%e %^%l%$ %v");
        Memory()->set_pattern("%T.%e %l %v");  // it is read on the phone, where lines are short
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
void SetLevel(Level lowest) { Output().sinks().front()->set_level(Convert(lowest)); }

std::vector<std::string> RecentLines() {
    std::vector<std::string> lines = Memory()->last_formatted();
    for (std::string& line : lines) line.resize(line.find_last_not_of('\n') + 1);
    return lines;
}

}  // namespace Engine::Log
