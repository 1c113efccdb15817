#include "Figures.h"
#include "engine/Log.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>

// Names have neither digits nor blanks.
static constexpr struct {
    const char* Name;
    Figure (*Measure)();
    const char* Baseline;
} figures[] = {
    {"read-reply", ReadReply, "nlohmann's parser"},
    {"write-reply", WriteReply, "nlohmann's writer"},
    {"read-player", ReadPlayer, "nlohmann's parser"},
    {"write-player", WritePlayer, "nlohmann's writer"},
    {"quiet-frame", QuietFrame, "a visit to its objects"},
    {"full-battles", FullBattles, "a random number"},
    {"busy-battle", BusyBattle, "the middle frame"},
    {"swinging-tower", SwingingTower, "a column at rest"},
    {"second-start", SecondStart, "a client without a game"},
    {"open-main-menu", OpenMainMenu, "a frame of it"},
    {"tell-event", TellEvent, "a frame without one"},
};

// bench [WORD]: one figure a line, as name, value, unit, and ratio to a baseline; with a word, only those that have it
// in their names.
int main(int count, char** arguments) try {
    setenv("ALSOFT_DRIVERS", "null", 0);  // nobody listens, and where there is no card its library would complain
    Engine::Log::SetLevel(Engine::Log::Level::Error);
    bool hasAny = false;
    for (const auto& [name, measure, baseline] : figures) {
        if (count > 1 && !std::strstr(name, arguments[1])) continue;
        hasAny = true;
        Figure figure = measure();
        std::printf("%-20s %10.3f %-4s %9.3f x %-24s %s\n", name, figure.Value, figure.Unit, figure.Ratio, baseline,
            figure.Note.c_str());
        std::fflush(stdout);
    }
    if (hasAny) return 0;
    std::fprintf(stderr, "No figure has \"%s\" in its name\n", arguments[1]);
    return 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
