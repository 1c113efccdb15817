/*
 * Pairs requests with their replies for summoning, gacha information and arena opponents. Replies
 * build on BaseResponse and add their own payload, while the requests that need more than a player
 * carry ids and options. Heroes, costs and banners travel as shared pointers, so copying a reply
 * shares those objects instead of duplicating them.
 */
#pragma once

#include "records/ModeMessages.h"
#include "records/Player.h"
#include "records/PlayerMessages.h"
#include "records/Summoning.h"

// Of actions that no screen asks for yet.

namespace ZVK::HttpRequest {

PLAYER_MESSAGE(FeaturedGachaMessage);
struct FeaturedGachaResponse : BaseResponse {
    // A single hero, unlike the lists in the other summoning replies; the pointer is null until it
    // is filled.
    std::shared_ptr<Shared::HeroRosterData> Hero;
    // Optional, so a reply without a currency state differs from one whose amounts are zero.
    std::optional<Shared::PlayerCurrency> PlayerCurrency;
    RECORD_OF(FeaturedGachaResponse, BaseResponse, Hero, PlayerCurrency)
};

// The older banners
struct SummonHeroMessage {
    std::string PlayerId, GachaId;
    bool IsTenTimes = false;
    RECORD(SummonHeroMessage, PlayerId, GachaId, IsTenTimes)
};
struct SummonHeroResponse : BaseResponse {
    // A list, so one reply type can hold the result of a single or a tenfold summon.
    std::vector<std::shared_ptr<Shared::HeroRosterData>> HeroRoster;
    std::vector<std::shared_ptr<Shared::GachaCost>> Costs;
    RECORD_OF(SummonHeroResponse, BaseResponse, HeroRoster, Costs)
};
struct OpenGachaPackMessage {
    std::string PlayerId, GachaPackId;
    int32_t Roll = 0;
    RECORD(OpenGachaPackMessage, PlayerId, GachaPackId, Roll)
};
struct OpenGachaPackResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::HeroRosterData>> HeroRoster;
    std::optional<Shared::PlayerCurrency> PlayerCurrency;
    RECORD_OF(OpenGachaPackResponse, BaseResponse, HeroRoster, PlayerCurrency)
};
RECORD_EMPTY(GachaCostMessage);
struct GachaCostResponse : BaseResponse {  // of one draw
    // An unfilled reply reads as 0 Gold, which looks the same as a real cost of zero.
    Shared::CurrencyType Type = Shared::CurrencyType::Gold;
    int32_t Amount = 0;
    RECORD_OF(GachaCostResponse, BaseResponse, Type, Amount)
};
RECORD_EMPTY(GetGachaMessage);
struct GetGachaResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::GachaDataModel>> Gachas;
    RECORD_OF(GetGachaResponse, BaseResponse, Gachas)
};
struct GachaRateMessage {
    std::string GachaId;
    RECORD(GachaRateMessage, GachaId)
};
struct GachaRateResponse : BaseResponse {
    // One float per string key, with no field here that states its scale or a total.
    Engine::Dictionary<std::string, float> Rates;
    RECORD_OF(GachaRateResponse, BaseResponse, Rates)
};

// Opponents in the older arena, once more.
PLAYER_MESSAGE(GetArenaOpponentMessage);
struct GetArenaOpponentResponse : BaseResponse {
    std::vector<std::shared_ptr<LeaderboardMemberViewModel>> Members;
    RECORD_OF(GetArenaOpponentResponse, BaseResponse, Members)
};

}  // namespace ZVK::HttpRequest
