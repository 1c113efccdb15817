#pragma once

#include "engine/Format.h"

#include <functional>
#include <vector>

// The log of the application: `Log::Error("No layout {}", name)`. Tests listen to it, and fail on errors that they
// didn't announce.

namespace Engine::Log {

enum class Level : uint8_t { Info, Warning, Error };

void Write(Level level, std::string_view text);
// Told of every line. One listener at a time; null takes it away.
void Listen(std::function<void(Level, std::string_view)> listener);
// Lines below this level aren't written, but the listener hears them.
void SetLevel(Level lowest);
// The last lines, the newest at the end; those below that level, too.
std::vector<std::string> RecentLines();

template <class... T>
void Info(std::string_view pattern, const T&... values) {
    Write(Level::Info, sizeof...(T) ? Format(pattern, values...) : std::string(pattern));
}
template <class... T>
void Warning(std::string_view pattern, const T&... values) {
    Write(Level::Warning, sizeof...(T) ? Format(pattern, values...) : std::string(pattern));
}
template <class... T>
void Error(std::string_view pattern, const T&... values) {
    Write(Level::Error, sizeof...(T) ? Format(pattern, values...) : std::string(pattern));
}

}  // namespace Engine::Log
