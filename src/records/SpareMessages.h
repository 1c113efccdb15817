#pragma once

#include "records/ModeMessages.h"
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

// Opponents in the older arena, once more.
PLAYER_MESSAGE(GetArenaOpponentMessage);
struct GetArenaOpponentResponse : BaseResponse {
    std::vector<std::shared_ptr<LeaderboardMemberViewModel>> Members;
    RECORD_OF(GetArenaOpponentResponse, BaseResponse, Members)
};

}  // namespace ZVK::HttpRequest
