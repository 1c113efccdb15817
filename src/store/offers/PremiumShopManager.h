#pragma once

#include "store/offers/OfferSignals.h"

namespace ZVK {

class MultipleSpecialOfferPopUpUIHandler;
class PlayerDataManager;
class PlayerOffers;
class PremiumStoreManager;
class SpecialOfferManager;
class SpecialOfferPopupUIHandler;
struct StoreRequestManager;

// Not the shop: opens the popups of special offers when their turn among the greetings of the main menu comes, and
// begins to buy what somebody asks for by `TryBuySpecialOfferSignal`.
class PremiumShopManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void Display(const DisplaySpecialOfferPopup& signal);
    bool Open(const OfferPtr& offer, bool isGroup, const Callback<>& done);
    void PurchaseSpecialOffer(const TryBuySpecialOfferSignal& wish);
    void Pay(const TryBuySpecialOfferSignal& wish);

    Inject<SignalManager> _signalManager;
    Inject<SpecialOfferPopupUIHandler> _gateWay;
    Inject<MultipleSpecialOfferPopUpUIHandler> _multipleGateway;
    Inject<SpecialOfferManager> _offers;
    Inject<PremiumStoreManager> _premiumStoreManager;
    Inject<StoreRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerOffers> _playerOffers;
};

}  // namespace ZVK
