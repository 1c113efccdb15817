#include "data/player/PlayerOffers.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "foundation/GameState.h"

#include <algorithm>
#include <cctype>

namespace ZVK {

using namespace Shared;

namespace {

// Whether a recorded id ends with the whole of this one: "offer.x1" is a purchase of "x1". "x10" is another deal, and
// "x1-again" the second portion of one that was bought before.
bool Names(std::string_view recorded, std::string_view id) {
    if (!recorded.ends_with(id)) return false;
    std::string_view before = recorded.substr(0, recorded.size() - id.size());
    return before.empty() || !std::isalnum(static_cast<unsigned char>(before.back()));
}

}  // namespace

void PlayerOffers::Forget() {
    _offered.clear();
    PendingSpecialOffer = nullptr;
}

bool PlayerOffers::IsEligibleToPremiumShop() const {
    return _purchasing && _purchasing->IsReadyToPurchase() && _progress->IsInFreePlay();
}

void PlayerOffers::AddStorePurchased(PlayerPurchasetDataModel purchase) {
    _player->Player().Store.PurchaseList.push_back(std::move(purchase));
}

int PlayerOffers::PurchaseCount(std::string_view storeItemId) const {
    if (!_player->IsPlayerDataAvailable() || storeItemId.empty()) return 0;
    return static_cast<int>(std::ranges::count_if(_player->Player().Store.PurchaseList,
        [&](const auto& purchase) { return Names(purchase.StoreItemId, storeItemId); }));
}

void PlayerOffers::Eligible(const std::vector<std::shared_ptr<SpecialOfferOffered>>& offers, bool replace) {
    if (replace) _offered.clear();
    _offered.insert(_offered.end(), offers.begin(), offers.end());
    _signalManager->Fire(SpecialOfferOfferedUpdate());
}

void PlayerOffers::NotEligible(std::string_view specialOfferId) {
    std::erase_if(_offered, [&](const auto& offer) { return offer->SpecialOfferId == specialOfferId; });
}

std::shared_ptr<SpecialOfferOffered> PlayerOffers::GetSpecialOfferOffered(std::string_view specialOfferId) const {
    for (const auto& offer : _offered)
        if (offer->SpecialOfferId == specialOfferId) return offer;
    return nullptr;
}

}  // namespace ZVK
