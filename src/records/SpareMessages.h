#pragma once

#include "records/Player.h"
#include "records/PlayerMessages.h"

// Of actions that no screen asks for yet.

namespace ZVK::HttpRequest {

PLAYER_MESSAGE(FeaturedGachaMessage);
struct FeaturedGachaResponse : BaseResponse {
    std::shared_ptr<Shared::HeroRosterData> Hero;
    std::optional<Shared::PlayerCurrency> PlayerCurrency;
    RECORD_OF(FeaturedGachaResponse, BaseResponse, Hero, PlayerCurrency)
};

}  // namespace ZVK::HttpRequest
