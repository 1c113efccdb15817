#pragma once

#include "data/requests/MasterData.h"
#include "records/ItemMessages.h"

namespace ZVK {

// The item catalogue.
struct ItemRequestManager : Service {
    Table<&GetItemResponse::Items> GetItems{"GetItem", "game_item"};
    Table<&GetEquipmentSetsResponse::Sets> GetEquipSet{"GetEquipmentSets", "game_equipset"};
};

struct MudraRequestManager : Service {
    Endpoint<GetMudrasMessage, GetMudrasResponse> GetMudras{"GetMudras", GET, Needed};
    Endpoint<GetPlayerMudrasMessage, GetPlayerMudrasResponse> GetPlayerMudra{"GetPlayerMudras", ASK, Needed};
    Endpoint<UnlockMudraMessage, UnlockMudraResponse> Unlock{"UnlockMudra", POST};
    Endpoint<LevelupMudraMessage, LevelupMudraResponse> LevelUp{"IncreaseMudraLevel", POST};
    Endpoint<RankupMudraMessage, RankupMudraResponse> RankUp{"IncreaseMudraRank", POST};
    Endpoint<RerollMudraMessage, RerollMudraResponse> Reroll{"RerollMudra", POST};
    Endpoint<UnlockHighMudraMessage, UnlockHighMudraResponse> HighMudra{"IncreaseMudraPower", POST};
};

struct BlacksmithRequestManager : Service {
    Table<&BlacksmithGetAllTierCostResponse::Costs> GetAllTierCost{"BlacksmithGetAllTierCost", "game_blacksmith"};
    Endpoint<BlacksmithGetEquipmentByTierMessage, BlacksmithGetEquipmentByTierResponse> GetEquipmentByTier{
        "BlacksmithGetEquipmentByTier", ASK};
    Endpoint<BlacksmithCraftMessage, BlacksmithCraftResponse> Craft{"BlacksmithCraft", POST};
};

}  // namespace ZVK
