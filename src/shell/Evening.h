#pragma once

#include "engine/Pilot.h"

#include <functional>
#include <memory>
#include <string>

namespace ZVK {

// A new player whom nobody helps: he does what the screen asks for, one tap at a time. Whoever loses a battle goes and
// takes what lies there for him, and trains his heroes.
class Newcomer {
public:
    // `touches` is told of each frame while he taps.
    explicit Newcomer(Engine::Application& client, std::function<void()> touches = {}) : _pilot(client) {
        _pilot.FramePassed = std::move(touches);
    }

    // What he tapped; empty when there was nothing to do yet.
    std::string GoOn();
    // The segment of the campaign at which he stands, such as "0-4".
    std::string Place();

private:
    std::string TapFirst(std::initializer_list<const char*> widgets);
    std::string MakeRound();
    std::string Train();
    std::string FormParty();

    Engine::Pilot _pilot;
    std::vector<const char*> _round;  // what he still means to tap, the next one last
    int _patience = 0;                // turns that he has waited for it
    int _lessonsLeft = 0;             // taps that he still spends on training
};

// Plays the first evening off-screen, from the title until the campaign has come to `goal`, and tells what happens.
// In the middle the client is closed, and started again with `makeClient`. Whether he came so far, or at least to
// chapter 1 before he lost ten times at one place.
bool PlayEvening(const std::function<std::unique_ptr<Engine::Application>()>& makeClient, const std::string& goal,
    const std::string& pictureFolder);

}  // namespace ZVK
