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

// Milliseconds of the fastest of ten runs.
template <class F>
double Fastest(F run) {
    using Clock = std::chrono::steady_clock;
    auto fastest = Clock::duration::max();
    for (int i = 0; i < 10; ++i) {
        auto start = Clock::now();
        run();
        fastest = std::min(fastest, Clock::now() - start);
    }
    return std::chrono::duration<double, std::milli>(fastest).count();
}
