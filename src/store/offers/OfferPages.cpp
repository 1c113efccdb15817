#include "store/offers/OfferPages.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "engine/Clock.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "store/offers/OfferSignals.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Engine;

namespace {

// The player is offered all that there is, each from the next day on that it runs.
void OfferAll(Pilot& pilot) {
    Application& client = pilot.Client();
    auto& store = client.Get<PremiumStoreManager>();
    client.Get<PlayerDataManager>().Player().Campaign.SegmentId = 8;
    EnterMain(pilot, MainTabScreen::Campaign);
    pilot.WaitUntil([&] { return store.Ready(); });
    pilot.Wait(2);  // the last replies still say that there are none
    std::vector<std::shared_ptr<Shared::SpecialOfferOffered>> offered;
    for (const auto& offer : store.SpecialOffers()) {
        auto made = std::make_shared<Shared::SpecialOfferOffered>();
        made->OfferedId = made->SpecialOfferId = offer->SpecialOfferId;
        made->OfferedAt = client.Get<Clock>().UtcNow() - TimeSpan::FromMinutes(10);
        for (int day = 0; day < 1500 && store.GetSpecialOfferDuration(*made) <= TimeSpan(); ++day)
            made->OfferedAt = made->OfferedAt + TimeSpan::FromDays(1);
        if (offer->SpecialOfferId != "SPOG0011") offered.push_back(made);  // that one is instead of another
    }
    client.Get<PlayerOffers>().Eligible(offered, true);
    client.Get<SignalManager>().Fire(UpdateSpecialOfferHomeButtonSignal());
}

template <int Place>
void ShowSpecialOffer(Pilot& pilot, SceneObject&) {
    OfferAll(pilot);
    auto& store = pilot.Client().Get<PremiumStoreManager>();
    const auto& offer = store.SpecialOffers().at(Place);
    pilot.Client().Get<SignalManager>().Fire(
        DisplaySpecialOfferPopup(offer, store.IsSpecialOfferIsOnGroup(*offer), true));
}

void ShowHomeOffers(Pilot& pilot, SceneObject&) { OfferAll(pilot); }

void ShowRunningOffers(Pilot& pilot, SceneObject&) {
    OfferAll(pilot);
    pilot.Wait(0.3);
    pilot.Tap("Offers/All");
}

constexpr GalleryPage offerPages[] = {
    {"offer of welcome", &ShowSpecialOffer<0>},
    {"offer of provisions", &ShowSpecialOffer<2>},
    {"offer of a step up", &ShowSpecialOffer<3>},
    {"offer to a friend", &ShowSpecialOffer<4>},
    {"offers of a market night", &ShowSpecialOffer<5>},
    {"offers of skins", &ShowSpecialOffer<8>},
    {"offers on the main menu", &ShowHomeOffers},
    {"offers that run", &ShowRunningOffers},
};

}  // namespace

GalleryPages OfferPages() { return offerPages; }

}  // namespace ZVK
