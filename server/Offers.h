#pragma once

#include "records/SpecialOffers.h"

namespace ZVK::HttpRequest {
struct BaseResponse;
}

namespace Server {

class Call;

// The special offers that were made to a player.
struct OfferBook {
    std::vector<std::shared_ptr<ZVK::Shared::SpecialOfferOffered>> Running;  // one of each session
    std::vector<ZVK::Shared::SpecialOfferPurchase> Purchases;
    Engine::Dictionary<std::string, std::string> Occasions;  // of the last offer that each session made
    RECORD(OfferBook, Running, Purchases, Occasions)
};

// Makes the player what is due by now, and tells him all that runs.
void TellOffers(const Call& call, const ZVK::Shared::PlayerDataModel& player, ZVK::HttpRequest::BaseResponse& reply);

}  // namespace Server
