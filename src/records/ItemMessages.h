#pragma once

#include "records/Envelope.h"
#include "records/Items.h"
#include "records/Mudras.h"

// Items, mudras and the blacksmith.

namespace ZVK::HttpRequest {

struct GetItemResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::ItemDataModel>> Items;
    RECORD_OF(GetItemResponse, BaseZvkResponse, Items)
};
struct GetEquipmentSetsResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::EquipmentSetDataModel>> Sets;
    RECORD_OF(GetEquipmentSetsResponse, BaseZvkResponse, Sets)
};

struct SellBagMessage {
    std::string PlayerId, ItemId;
    int32_t Amount = 0;
    RECORD(SellBagMessage, PlayerId, ItemId, Amount)
};
struct SellBagResponse : BaseResponse {
    Engine::Dictionary<Shared::CurrencyType, int32_t> Profit;
    RECORD_OF(SellBagResponse, BaseResponse, Profit)
};

struct UseItemMessage {
    std::string PlayerId, ItemId;
    int32_t Amount = 0;
    RECORD(UseItemMessage, PlayerId, ItemId, Amount)
};
RECORD_KIND(UseItemResponse, BaseZvkResponse);

struct OpenLootboxMessage {
    std::string PlayerId, ItemId;
    int32_t Amount = 0;
    RECORD(OpenLootboxMessage, PlayerId, ItemId, Amount)
};
RECORD_KIND(OpenLootboxResponse, BaseZvkResponse);

struct ReadItemRequestMessage {
    std::string PlayerId, Identifier;
    RECORD(ReadItemRequestMessage, PlayerId, Identifier)
};
RECORD_KIND(SetItemReadStatusResponse, BaseZvkResponse);

// Mudras

RECORD_EMPTY(GetMudrasMessage);
struct GetMudrasResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::MudraDataModel>> Mudras;
    RECORD_OF(GetMudrasResponse, BaseZvkResponse, Mudras)
};
PLAYER_MESSAGE(GetPlayerMudrasMessage);
struct GetPlayerMudrasResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::PlayerMudraModel>> Mudras;
    RECORD_OF(GetPlayerMudrasResponse, BaseZvkResponse, Mudras)
};

struct UnlockMudraMessage {
    std::string PlayerId, HeroRosterId;
    RECORD(UnlockMudraMessage, PlayerId, HeroRosterId)
};
struct UnlockMudraResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMudraModel> PlayerMudra;
    RECORD_OF(UnlockMudraResponse, BaseZvkResponse, PlayerMudra)
};
struct LevelupMudraMessage {
    std::string PlayerId, HeroRosterId;
    bool KeepStatus = false;  // the status slots, for an extra price
    RECORD(LevelupMudraMessage, PlayerId, HeroRosterId, KeepStatus)
};
struct LevelupMudraResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMudraModel> PlayerMudra;
    RECORD_OF(LevelupMudraResponse, BaseZvkResponse, PlayerMudra)
};
struct RankupMudraMessage {
    std::string PlayerId, HeroRosterId;
    RECORD(RankupMudraMessage, PlayerId, HeroRosterId)
};
struct RankupMudraResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMudraModel> PlayerMudra;
    RECORD_OF(RankupMudraResponse, BaseZvkResponse, PlayerMudra)
};
struct RerollMudraMessage {
    std::string PlayerId, HeroRosterId;
    RECORD(RerollMudraMessage, PlayerId, HeroRosterId)
};
struct RerollMudraResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMudraModel> PlayerMudra;
    RECORD_OF(RerollMudraResponse, BaseZvkResponse, PlayerMudra)
};
struct UnlockHighMudraMessage {
    std::string PlayerId, HeroRosterId;
    RECORD(UnlockHighMudraMessage, PlayerId, HeroRosterId)
};
struct UnlockHighMudraResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerMudraModel> PlayerMudra;
    RECORD_OF(UnlockHighMudraResponse, BaseZvkResponse, PlayerMudra)
};

// The blacksmith

struct BlacksmithGetAllTierCostResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::BlacksmithModel>> Costs;
    RECORD_OF(BlacksmithGetAllTierCostResponse, BaseZvkResponse, Costs)
};
struct BlacksmithGetEquipmentByTierMessage {
    std::string PlayerId;
    int32_t Tier = 0;
    RECORD(BlacksmithGetEquipmentByTierMessage, PlayerId, Tier)
};
struct BlacksmithGetEquipmentByTierResponse : BaseZvkResponse {
    int32_t GoldCostUpgrade = 0;  // for one piece
    std::vector<std::shared_ptr<Shared::ItemEquipment>> Items;
    RECORD_OF(BlacksmithGetEquipmentByTierResponse, BaseZvkResponse, GoldCostUpgrade, Items)
};

struct BlacksmithCraftMessage {
    std::string PlayerId, CraftItemId;
    int32_t Amount = 0;
    RECORD(BlacksmithCraftMessage, PlayerId, CraftItemId, Amount)
};
struct IngredientGenerate {
    std::shared_ptr<Shared::ItemEquipment> ItemId;  // the whole item
    int32_t Amount = 0;
    RECORD(IngredientGenerate, ItemId, Amount)
};
struct BlacksmithCraftResponse : BaseZvkResponse {
    int32_t GoldCost = 0;
    std::shared_ptr<Shared::ItemEquipment> ReceivedItem;
    int32_t Amount = 0;
    std::vector<IngredientGenerate> Ingredients;
    RECORD_OF(BlacksmithCraftResponse, BaseZvkResponse, GoldCost, ReceivedItem, Amount, Ingredients)
};

}  // namespace ZVK::HttpRequest
