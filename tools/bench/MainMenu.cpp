#include "Figures.h"
#include "Visitor.h"
#include "engine/Scenes.h"

// How long the player waits for the main menu: building its scene, and its first frame. The baseline is a frame later
// on, of which the note tells more.

using namespace Engine;
using namespace ZVK;

Figure OpenMainMenu() {
    Visitor visitor;
    auto& client = visitor.Client;
    double opening = Fastest([&] {
        client->Get<Scenes>().Load("Main");
        client->Frame(1 / 60.0);
    });
    client->Run(0.2);
    constexpr int frames = 100;
    double frame = Fastest([&] { client->Run(frames / 60.0); }) / frames;
    return {opening, "ms", opening / frame, std::to_string(frame).substr(0, 5) + " ms a frame"};
}
