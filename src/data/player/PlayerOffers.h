#pragma once

#include "engine/Container.h"
#include "records/Player.h"
#include "records/SpecialOffers.h"

namespace ZVK {

using namespace Engine;

struct IPurchasing;
class PlayerDataManager;
class PlayerProgress;
class SignalManager;

// What the player has bought, and the special offers made to him.
class PlayerOffers : public Service {
public:
    void Forget();  // another player's offers

    bool IsEligibleToPremiumShop() const;
    void AddStorePurchased(Shared::PlayerPurchasetDataModel purchase);
    bool IsStorePurchased(std::string_view storeItemId) const { return PurchaseCount(storeItemId) > 0; }
    int PurchaseCount(std::string_view storeItemId) const;

    const std::vector<std::shared_ptr<Shared::SpecialOfferOffered>>& Offered() const { return _offered; }
    void Eligible(const std::vector<std::shared_ptr<Shared::SpecialOfferOffered>>& offers, bool replace);
    void NotEligible(std::string_view specialOfferId);
    std::shared_ptr<Shared::SpecialOfferOffered> GetSpecialOfferOffered(std::string_view specialOfferId) const;
    std::shared_ptr<const Shared::SpecialOfferDataModel> PendingSpecialOffer;  // couldn't be shown at once

private:
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _progress;
    Inject<IPurchasing, Maybe> _purchasing;
    Inject<SignalManager> _signalManager;

    std::vector<std::shared_ptr<Shared::SpecialOfferOffered>> _offered;
};

}  // namespace ZVK
