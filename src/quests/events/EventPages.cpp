#include "quests/events/EventPages.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "engine/Scenes.h"
#include "hub/HubSignals.h"
#include "quests/events/EventOfferView.h"
#include "quests/events/MultipleEventView.h"

namespace ZVK {

using namespace Engine;

namespace {

template <bool IsForBeginners>
void ShowEvents(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    client.Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    client.Get<Landing>().FooterIdx = MainTabScreen::Campaign;
    client.Get<Scenes>().Load("Main");
    pilot.Wait(0.5);
    auto& events = *client.Get<Scenes>().Active()->GetAll<MultipleEventView>().at(0);
    IsForBeginners ? events.ShowBeginnerScreen() : events.ShowEventScreen();
}

void ShowOffer(Pilot& pilot, SceneObject& stage) {
    ShowEvents<false>(pilot, stage);
    pilot.Tap("Events/Back");
    pilot.Wait(0.5);
    pilot.Client().Get<Scenes>().Active()->GetAll<EventOfferView>().at(0)->ShowEventBanner({});
}

constexpr GalleryPage eventPages[] = {
    {"events", &ShowEvents<false>},
    {"events first weeks", &ShowEvents<true>},
    {"events on offer", &ShowOffer},
};

}  // namespace

GalleryPages EventPages() { return eventPages; }

}  // namespace ZVK
