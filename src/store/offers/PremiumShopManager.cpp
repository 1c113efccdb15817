#include "store/offers/PremiumShopManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "data/requests/StoreRequests.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "store/offers/SpecialOfferManager.h"
#include "store/offers/SpecialOfferPopups.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

void PremiumShopManager::Initialize() {
    _signalManager->Subscribe<DisplaySpecialOfferPopup>(this, &PremiumShopManager::Display);
    _signalManager->Subscribe<TryBuySpecialOfferSignal>(this, &PremiumShopManager::PurchaseSpecialOffer);
}

void PremiumShopManager::Display(const DisplaySpecialOfferPopup& signal) {
    OfferPtr offer = signal.SpecialOfferData;
    if (signal.IsWanted) {
        Open(offer, signal.IsGroup, {});
        return;
    }
    // By then, something else may have begun, or the offer may be over.
    Callback<Callback<>> show = On([this, offer, isGroup = signal.IsGroup](Callback<> done) {
        if (_offers->IsSafeToShowOffer() && Open(offer, isGroup, done)) return;
        _playerOffers->PendingSpecialOffer = offer;
        done();
    });
    _signalManager->Fire(SetGlobalFadeInCallbackSignal(
        On([this, show] { _signalManager->Fire(RegisterActionQueueSignal(show)); }), 0.5f));
}

bool PremiumShopManager::Open(const OfferPtr& offer, bool isGroup, const Callback<>& done) {
    if (!_offers->FindRunning(offer->SpecialOfferId)) return false;
    SpecialOfferPopup& popup = isGroup ? static_cast<SpecialOfferPopup&>(*_multipleGateway) : *_gateWay;
    if (popup.IsActiveAndEnabled()) return false;
    popup.Init(offer);
    popup.Show();
    if (!popup.IsActiveAndEnabled()) return false;
    popup.SetDone(done);
    return true;
}

void PremiumShopManager::PurchaseSpecialOffer(const TryBuySpecialOfferSignal& wish) {
    Callback<> retry = On([this, wish] { _signalManager->Fire(wish); });
    if (!_premiumStoreManager->CanBegin("deals", retry)) return _signalManager->Fire(PurchaseEndedSignal());
    _requests->CouldBuySpecialOffer(
        {_player->PlayerId(), wish.StoreId}, On([this, wish](std::shared_ptr<BaseResponse> reply) {
            if (reply->IsSuccess) return Pay(wish);
            _signalManager->Fire(PurchaseEndedSignal());
            _premiumStoreManager->TellNotSold("deals", *reply);
        }));
}

void PremiumShopManager::Pay(const TryBuySpecialOfferSignal& wish) {
    Callback<> pay = On([this, product = wish.ProductId] { _premiumStoreManager->Purchase(product); });
    Callback<> leave = On([this] { _signalManager->Fire(PurchaseEndedSignal()); });
    for (const auto& offer : _premiumStoreManager->SpecialOffers())
        if (offer->SpecialOfferId == wish.StoreId)
            return _premiumStoreManager->AskAboutSkins(offer->Reward, pay, leave);
    pay();
}

}  // namespace ZVK
