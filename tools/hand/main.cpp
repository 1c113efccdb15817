// Plays the client without a display, by commands on standard input, or by itself: docs/hand.md tells more.

#include "Hand.h"
#include "engine/Log.h"

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <unistd.h>

int main(int count, char** arguments) {
    // The log's lines stand between the answers, where they belong.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    dup2(STDOUT_FILENO, STDERR_FILENO);
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    setenv("ALSOFT_DRIVERS", "null", 0);
    Engine::Log::SetLevel(Engine::Log::Level::Error);

    auto build = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
    std::string passing = std::filesystem::temp_directory_path() / ("hand-" + std::to_string(getpid()));
    Hand::Setup setup{.Assets = build.parent_path() / "assets",
        .Content = build / "content",
        .Bundles = std::filesystem::exists(build / "bundles") ? build / "bundles" : "",
        .Data = passing,
        .Say = [](const std::string& line) { std::printf("%s\n", line.c_str()); }};
    std::string monkey;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(arguments[i], "--all"))
            setup.HasAll = true;
        else if (!std::strcmp(arguments[i], "--debug"))
            setup.HasDebugPanel = true;
        else if (!std::strcmp(arguments[i], "--log"))
            Engine::Log::SetLevel(Engine::Log::Level::Info);
        else if (!std::strcmp(arguments[i], "--monkey") && i + 2 < count)
            monkey = std::string("monkey ") + arguments[i + 1] + " " + arguments[i + 2], i += 2;
        else if (!std::strcmp(arguments[i], "--data") && i + 1 < count)
            setup.Data = arguments[++i], setup.SendsEvents = true;
        else if (!std::strcmp(arguments[i], "--server") && i + 1 < count)
            setup.Server = arguments[++i];
        else if (!std::strcmp(arguments[i], "--from") && i + 1 < count)
            setup.From = arguments[++i];
        else if (std::sscanf(arguments[i], "%dx%d", &setup.Width, &setup.Height) != 2) {
            std::printf(
                "no: hand [--all] [--debug] [--log] [--data DIR] [--from 4-8] [--server ADDRESS] "
                "[--monkey SEED SECONDS] [WIDTHxHEIGHT]; docs/hand.md tells more\n");
            return 1;
        }
    }
    int result = 0;
    try {
        Hand hand(setup);
        std::printf("ok\n");
        if (!monkey.empty()) result = !hand.Do(monkey);
        for (std::string line; monkey.empty() && !hand.HasEnded() && std::getline(std::cin, line);)
            if (!line.empty() && line[0] != '#' && !hand.Do(line)) result = 1;
    } catch (const std::exception& failure) {
        std::printf("no: %s\n", failure.what());
        result = 1;
    }
    std::filesystem::remove_all(passing);
    return result;
}
