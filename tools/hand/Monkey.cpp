#include "Hand.h"
#include "engine/Format.h"
#include "engine/Input.h"
#include "engine/Log.h"

#include <csignal>
#include <cstdio>
#include <deque>
#include <map>
#include <random>
#include <unistd.h>

using namespace Engine;

namespace {

constexpr double Patience = 30;  // seconds without anything to tap
constexpr size_t Remembered = 40;

// What it did last, also for when the client dies.
class Deeds {
public:
    Deeds() {
        for (int signal : Signals) std::signal(signal, Tell);
    }
    ~Deeds() {
        for (int signal : Signals) std::signal(signal, SIG_DFL);
        _lines.clear();
    }
    void Add(std::string line) {
        _lines.push_back("  " + std::move(line) + "\n");
        if (_lines.size() > Remembered) _lines.pop_front();
    }
    static const std::deque<std::string>& Lines() { return _lines; }

private:
    static void Tell(int signal) {
        std::signal(signal, SIG_DFL);
        Write("The client died. Before that:\n");
        for (const std::string& line : _lines) Write(line);
        std::raise(signal);
    }
    static void Write(std::string_view text) {
        if (write(STDOUT_FILENO, text.data(), text.size()) < 0) return;
    }
    static constexpr int Signals[] = {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL};
    static inline std::deque<std::string> _lines;
};

}  // namespace

std::string Hand::Monkey(const std::string& rest) {
    unsigned seed = 0;
    double seconds = 0;
    if (std::sscanf(rest.c_str(), "%u %lf", &seed, &seconds) != 2) return "no: it wants a seed and seconds";

    std::mt19937 chance(seed);
    auto below = [&](size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(chance); };
    auto between = [&](double from, double to) { return std::uniform_real_distribution<>(from, to)(chance); };
    Deeds deeds;
    std::map<std::string, int> taps;  // by widget: what it knows well bores it
    int errors = 0, all = 0;
    auto tell = [&](const std::string& what) {
        _setup.Say(what + " Before that:");
        for (const std::string& line : deeds.Lines()) _setup.Say(line.substr(0, line.size() - 1));
    };
    Log::Listen([&](Log::Level level, std::string_view text) {
        if (level != Log::Level::Error) return;
        ++errors;
        tell("An error: " + std::string(text));
    });

    std::string end;
    DateTime start = _now;
    for (double idle = 0; end.empty() && (_now - start).TotalSeconds() < seconds;) {
        if (HasClientEnded()) {
            deeds.Add("(the client ended itself, and was started again)");
            Start();
        }
        auto targets = _pilot->Targets();
        if (targets.empty()) {
            _pilot->Wait(0.25);
            idle += 0.25;
            if (idle > Patience) {
                tell("Nothing can be tapped for half a minute.");
                end = "no: stuck after " + std::to_string(all) + " deeds";
            }
            continue;
        }
        idle = 0;
        ++all;
        auto names = Names(targets);
        std::vector<double> interest;
        for (const std::string& name : names) interest.push_back(1.0 / (1 + taps[name] * taps[name]));
        size_t chosen = std::discrete_distribution<size_t>(interest.begin(), interest.end())(chance);
        ++taps[names[chosen]];
        Vector2 place = targets[chosen].Place;
        std::string when = Format("{:.1f} s: ", (_now - start).TotalSeconds());
        size_t mood = below(100);
        if (mood < 6) {
            deeds.Add(when + "back");
            _pilot->PressBack();
        } else if (mood < 14 || !targets[chosen].IsTapped) {
            Vector2 to = targets[below(targets.size())].Place;
            if (below(3))
                to = place + Vector2{static_cast<float>(between(-250, 250)), static_cast<float>(between(-250, 250))};
            deeds.Add(when + Format("drag {} to {:.0f},{:.0f}", names[chosen], to.X, to.Y));
            _pilot->Drag(place, to, between(0.05, 0.6));
        } else {
            bool isTwice = mood < 22;
            deeds.Add(when + (isTwice ? "tap-twice " : "tap ") + names[chosen]);
            _pilot->TapAt(place);
            if (isTwice) _pilot->TapAt(place);
            if (_client->Get<Input>().TypingInto && below(2)) {
                deeds.Add(when + "type Ayu 7");
                _pilot->Type("Ayu 7");
            }
        }
        _pilot->Wait(mood % 3 ? between(0, 0.4) : between(0.4, 2.5));
    }
    Log::Listen(nullptr);
    if (!end.empty()) return end;
    std::string sum = Format("{} deeds, {} widgets, {} errors", all, taps.size(), errors);
    return errors ? "no: " + sum : sum;
}
