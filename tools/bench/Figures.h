#pragma once

#include <algorithm>
#include <chrono>
#include <string>

// What `./bench` measures. A figure is a function in a file of its own, and a line in main.cpp's table.

struct Figure {
    double Value;
    const char* Unit;
    double Ratio;  // to a baseline measured in the same run
    std::string Note = {};
};

Figure ReadReply();
Figure WriteReply();
Figure ReadPlayer();
Figure WritePlayer();
Figure QuietFrame();
Figure FullBattles();
Figure BusyBattle();
Figure SwingingTower();
Figure SecondStart();
Figure OpenMainMenu();
Figure TellEvent();

using SteadyClock = std::chrono::steady_clock;
inline double MillisecondsSince(SteadyClock::time_point start) {
    return std::chrono::duration<double, std::milli>(SteadyClock::now() - start).count();
}

// Milliseconds of the fastest of ten runs.
template <class F>
double Fastest(F run) {
    double fastest = 1e9;
    for (int i = 0; i < 10; ++i) {
        auto start = SteadyClock::now();
        run();
        fastest = std::min(fastest, MillisecondsSince(start));
    }
    return fastest;
}
