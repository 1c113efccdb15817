#include "quests/errands/ErrandPages.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Clock.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "quests/errands/ErrandMenuUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

// On the first errand somebody is out, from the second they are back, and the third waits.
void ShowBoard(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    auto& player = client.Get<PlayerDataManager>();
    player.Player().Errand.Errands.clear();
    const auto& offered = client.Get<ErrandDataManager>().AvailableErrands();
    for (size_t i = 0; i < std::min<size_t>(2, offered.size()); ++i) {
        auto& record = *player.Player().Errand.Errands.emplace_back(std::make_shared<Shared::ErrandPerformed>());
        record.ErrandId = offered[i]->ErrandId;
        record.DurationInMinutes = offered[i]->Time;
        record.StartTime = client.Get<Clock>().UtcNow() - TimeSpan::FromMinutes(i == 0 ? 9 : offered[i]->Time + 20);
    }
    EnterMain(pilot, MainTabScreen::City);
    InScene<ErrandMenuUiHandler>(pilot).Open({});
    pilot.Wait(1);
}

void ShowErrand(Pilot& pilot, SceneObject& stage) {
    ShowBoard(pilot, stage);
    pilot.Tap("Offered/Go");
    pilot.Wait(0.5);
    pilot.Tap("Errand/Panel/Scroll/Cards/Card");
}
void ShowLevel(Pilot& pilot, SceneObject& stage) {
    ShowBoard(pilot, stage);
    pilot.Tap("Errands/Bar/Level");
}
void ShowSpending(Pilot& pilot, SceneObject& stage) {
    ShowBoard(pilot, stage);
    pilot.Tap("Running/Hurry");
}

constexpr GalleryPage errandPages[] = {
    {"errands", &ShowBoard},
    {"errands heroes", &ShowErrand},
    {"errands level", &ShowLevel},
    {"errands spending", &ShowSpending},
};

}  // namespace

GalleryPages ErrandPages() { return errandPages; }

}  // namespace ZVK
