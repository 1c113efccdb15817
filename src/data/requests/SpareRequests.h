#pragma once

#include "data/requests/Endpoint.h"
#include "records/SpareMessages.h"

namespace ZVK {

// Asks for all that belongs to a player anew. Nobody does yet.
struct TriggerDataReloadSignal : ISignal {
    explicit TriggerDataReloadSignal(std::string playerId) : PlayerId(std::move(playerId)) {}
    std::string PlayerId;
};

// What the server can do, and no screen asks for so yet.
struct SpareRequestManager : Service {
    Endpoint<GetPlayerPassiveIncomeMessage, GetPlayerPassiveIncomeResponse> GetPlayerPassiveIncome{
        "PlayerPassiveIncome", ASK};
    Endpoint<GetArenaOpponentMessage, GetArenaOpponentResponse> GetArenaOpponent{"GetArenaOpponent", ASK};
    Endpoint<FeaturedGachaMessage, FeaturedGachaResponse> FeaturedGacha{"", POST};  // has no address of its own
};

// The older way to summon. It isn't bound, since `SummoningRequestManager` has taken its place.
struct GachaRequestManager : Service {
    Endpoint<SummonHeroMessage, SummonHeroResponse> SummonHero{"SummonHero", POST};
    Endpoint<OpenGachaPackMessage, OpenGachaPackResponse> OpenGachaPack{"OpenGachaPack", POST};
    Endpoint<GachaCostMessage, GachaCostResponse> GachaCost{"GachaCost", ASK};
    Endpoint<GetGachaMessage, GetGachaResponse> GetGacha{"GetGacha", GET};
    Endpoint<GachaRateMessage, GachaRateResponse> GachaRate{"GachaRate", ASK};
};

}  // namespace ZVK
