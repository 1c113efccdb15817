#include "Figures.h"
#include "Visitor.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "modes/tower/TowerController.h"

#include <stdexcept>
#include <vector>

// Our own part of a frame while a finger swings the tower's column up and down, with all the floors that may live at
// once. The middle frame counts. The baseline is the middle one of a column at rest.

using namespace ZVK;

Figure SwingingTower() {
    Visitor visitor;
    auto& client = visitor.Client;
    client->Get<TowerController>().OpenTower("Main", {});
    Pilot pilot(*client);
    if (!pilot.WaitFor("Menu/Standard/Action")) throw std::runtime_error("the tower didn't open");
    pilot.Wait(1);
    for (int i = 0; i < 4; ++i) pilot.Drag({360, 300}, {360, 1000}, 0.3);
    pilot.Wait(2);

    std::vector<double> frames;
    auto last = SteadyClock::now();
    pilot.FramePassed = [&] {
        frames.push_back(MillisecondsSince(last));
        last = SteadyClock::now();
    };
    auto middle = [&frames] {
        auto sorted = std::exchange(frames, {});
        std::ranges::sort(sorted);
        return sorted[sorted.size() / 2];
    };
    pilot.Wait(5);
    double rest = middle();
    size_t pictures = static_cast<size_t>(visitor.Canvas.Pictures);
    for (int i = 0; i < 5; ++i) {
        pilot.Drag({360, 900}, {360, 300}, 0.5);
        pilot.Drag({360, 300}, {360, 900}, 0.5);
    }
    size_t count = frames.size();
    double swing = middle();
    return {swing, "ms", swing / rest,
        std::to_string((static_cast<size_t>(visitor.Canvas.Pictures) - pictures) / count) + " pictures a frame"};
}
