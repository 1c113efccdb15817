#include "Figures.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>

// Names have neither digits nor blanks.
static constexpr struct {
    const char* Name;
    Figure (*Measure)();
} figures[] = {
    {"read-reply", ReadReply},
    {"write-reply", WriteReply},
    {"read-player", ReadPlayer},
    {"write-player", WritePlayer},
    {"quiet-frame", QuietFrame},
    {"full-battles", FullBattles},
    {"busy-battle", BusyBattle},
    {"swinging-tower", SwingingTower},
    {"second-start", SecondStart},
    {"open-main-menu", OpenMainMenu},
    {"tell-event", TellEvent},
};

// bench [WORD]: one figure a line, as name, value, unit, and ratio to a baseline; with a word, only those that have it
// in their names.
int main(int count, char** arguments) try {
    setenv("ALSOFT_DRIVERS", "null", 0);  // nobody listens, and where there is no card its library would complain
    bool hasAny = false;
    for (const auto& [name, measure] : figures) {
        if (count > 1 && !std::strstr(name, arguments[1])) continue;
        hasAny = true;
        Figure figure = measure();
        std::printf(
            "%-20s %10.3f %-4s %8.3f  %s\n", name, figure.Value, figure.Unit, figure.Ratio, figure.Note.c_str());
        std::fflush(stdout);
    }
    if (hasAny) return 0;
    std::fprintf(stderr, "No figure has \"%s\" in its name\n", arguments[1]);
    return 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
