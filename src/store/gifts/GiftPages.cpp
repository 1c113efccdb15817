#include "store/gifts/GiftPages.h"

#include "engine/Clock.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "store/gifts/GiftMenuUIHandler.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Engine;

namespace {

// The player has had the first one for a while.
void ShowGifts(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    EnterMain(pilot, MainTabScreen::Campaign);
    pilot.WaitUntil([&] { return client.Get<PremiumStoreManager>().Ready(); });
    auto& menu = InScene<GiftMenuUIHandler>(pilot);
    menu.Open({});
    pilot.Wait(0.5);
    WaitForServer(pilot);
    auto held = std::make_shared<Shared::PlayerSubscriptionModel>();
    held->ItemId = client.Get<SubscriptionDataManager>().Subscriptions().at(0)->ItemId;
    held->ExpireAt = client.Get<Clock>().UtcNow() + TimeSpan::FromDays(12.5);
    client.Get<SubscriptionDataManager>().SetPlayerSubscription({held});
    client.Get<SignalManager>().Fire(PremiumStoreDataUpdatedSignal());
}

constexpr GalleryPage giftPages[] = {{"gifts", &ShowGifts}};

}  // namespace

GalleryPages GiftPages() { return giftPages; }

}  // namespace ZVK
