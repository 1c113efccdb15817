#pragma once

#include "engine/Pilot.h"

#include <functional>
#include <memory>
#include <string>

namespace ZVK {

// A new player whom nobody helps: he does what the screen asks for, one tap at a time. Whoever loses a battle goes and
// trains his heroes.
class Newcomer {
public:
    explicit Newcomer(Engine::Application& client) : _pilot(client) {}

    // What he tapped; empty when there was nothing to do yet.
    std::string GoOn();
    // The segment of the campaign at which he stands, such as "0-4".
    std::string Place();

private:
    std::string TapFirst(std::initializer_list<const char*> widgets);
    std::string Train();
    std::string FormParty();

    Engine::Pilot _pilot;
    int _lessonsLeft = 0;  // taps that he still spends on training
};

// Plays the first evening off-screen, from the title until the campaign has come to `goal`, and tells what happens.
// In the middle the client is closed, and started again with `makeClient`. Whether he came so far.
bool PlayEvening(const std::function<std::unique_ptr<Engine::Application>()>& makeClient, const std::string& goal,
    const std::string& pictureFolder);

}  // namespace ZVK
