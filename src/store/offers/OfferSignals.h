#pragma once

#include "foundation/AnalyticSignals.h"
#include "records/SpecialOffers.h"

#include <memory>
#include <string>
#include <vector>

// What is told of special offers, between whoever opens one, their popups and the shop.

namespace ZVK {

using OfferPtr = std::shared_ptr<const Shared::SpecialOfferDataModel>;

// Asks for the popup of an offer, or of the group that it belongs to.
struct DisplaySpecialOfferPopup : ISignal {
    DisplaySpecialOfferPopup(OfferPtr offer, bool isGroup, bool isWanted = false)
        : SpecialOfferData(std::move(offer)), IsGroup(isGroup), IsWanted(isWanted) {}
    // For a whole group.
    explicit DisplaySpecialOfferPopup(std::vector<OfferPtr> offers)
        : SpecialOfferData(offers.at(0)), SpecialOffers(std::move(offers)), IsGroup(true), IsWanted(false) {}
    OfferPtr SpecialOfferData;
    std::vector<OfferPtr> SpecialOffers;  // those of the group, if they were named
    bool IsGroup;
    bool IsWanted;  // by the player, who doesn't want to wait. Otherwise it takes its turn among the greetings
};
struct SpecialOfferPopUpSeenSignal : ISignal {
    explicit SpecialOfferPopUpSeenSignal(std::vector<OfferPtr> offers) : SpecialOfferDataModels(std::move(offers)) {}
    std::vector<OfferPtr> SpecialOfferDataModels;
};
// The offers have changed, for the buttons on the main menu.
struct UpdateSpecialOfferHomeButtonSignal : ISignal {};
struct TryBuySpecialOfferSignal : ISignal {
    TryBuySpecialOfferSignal(std::string offerId, std::string productId)
        : StoreId(std::move(offerId)), ProductId(std::move(productId)) {}
    std::string StoreId, ProductId;
};

// An offer was shown for the first time on this device.
struct KelvRevealSpecialOfferSignal : TrackKelvAnalyticSignal {
    explicit KelvRevealSpecialOfferSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("specialOfferReveal", std::move(payload)) {}
};

}  // namespace ZVK
