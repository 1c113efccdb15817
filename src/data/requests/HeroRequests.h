#pragma once

#include "data/requests/MasterData.h"
#include "records/HeroMessages.h"

namespace ZVK {

// The hero catalogue.
struct ZiviRequestManager : Service {
    Table<&GetAllHeroesResponse::Heroes> GetAllHeroes{"GetZivi", "game_hero"};
    Table<&GetAllHeroVisualDataResponse::VisualData> GetAllHeroVisualData{"GetZiviVisual", "game_hero_visuals"};
};

struct SummoningRequestManager : Service {
    Endpoint<GetSummonMessage, GetSummonResponse> GetSummons{"SummoningGet", GET};
    DualEndpoint<GetAvailableSummonMessage, GetSummonResponse> GetAvailableSummons{"SummoningGetAvail", ASK};
    Endpoint<GetSummonRatesMessage, GetSummonRateResponse> GetRates{"SummoningRates", ASK};
    Endpoint<SummoningRequestMessage, SummonHeroResult> Summon{"SummoningRequest", POST};
};

// Retiring heroes, and making one of several.
struct AltarRequestManager : Service {
    Endpoint<SacrificeMessage, SacrificeResponse> Sacrifice{"Sacrifice", POST};
    Endpoint<GetFusionMessage, GetFusionResponse> GetFusion{"GetFusion", GET, Initial | Needed};
    Endpoint<FusionMessage, FusionResponse> Fusion{"Fusion", POST};
    Table<&AltarRewardResponse::AltarRewards> SacrificeGain{"GetAltarRewards", "game_altar_rewards"};
};

}  // namespace ZVK
