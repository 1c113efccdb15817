#include "quests/events/EventPages.h"

#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "quests/events/EventOfferView.h"
#include "quests/events/MultipleEventView.h"

namespace ZVK {

using namespace Engine;

namespace {

template <bool IsForBeginners>
void ShowEvents(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::Campaign);
    auto& events = InScene<MultipleEventView>(pilot);
    IsForBeginners ? events.ShowBeginnerScreen() : events.ShowEventScreen();
}

void ShowOffer(Pilot& pilot, SceneObject& stage) {
    ShowEvents<false>(pilot, stage);
    pilot.Tap("Events/Back");
    pilot.Wait(0.5);
    InScene<EventOfferView>(pilot).ShowEventBanner({});
}

constexpr GalleryPage eventPages[] = {
    {"events", &ShowEvents<false>},
    {"events first weeks", &ShowEvents<true>},
    {"events on offer", &ShowOffer},
};

}  // namespace

GalleryPages EventPages() { return eventPages; }

}  // namespace ZVK
