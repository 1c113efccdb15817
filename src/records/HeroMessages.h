#pragma once

#include "records/Envelope.h"
#include "records/Player.h"
#include "records/Summoning.h"

// Heroes: raising, equipping and locking them, summoning, the altar and fusion.

namespace ZVK::HttpRequest {

struct GetAllHeroesResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::HeroDataModel>> Heroes;
    RECORD_OF(GetAllHeroesResponse, BaseZvkResponse, Heroes)
};
struct GetAllHeroVisualDataResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::HeroVisualDataModel>> VisualData;
    RECORD_OF(GetAllHeroVisualDataResponse, BaseZvkResponse, VisualData)
};
struct GetCostResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::CostDataModel>> Costs;
    RECORD_OF(GetCostResponse, BaseResponse, Costs)
};

PLAYER_MESSAGE(GetOwnedZiviMessage);
struct GetOwnedZiviResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::HeroRosterData>> Roster;
    RECORD_OF(GetOwnedZiviResponse, BaseResponse, Roster)
};

struct HeroLevelUpMessage {
    std::string RosterId, PlayerId;
    int32_t Times = 0;  // levels at once
    RECORD(HeroLevelUpMessage, RosterId, PlayerId, Times)
};
struct HeroLevelUpResponse : BaseResponse {
    std::shared_ptr<Shared::HeroRosterData> HeroRoster;
    std::optional<Shared::PlayerCurrency> PlayerCurrency;  // after the payment
    RECORD_OF(HeroLevelUpResponse, BaseResponse, HeroRoster, PlayerCurrency)
};
struct HeroRankUpMessage {
    std::string RosterId, PlayerId;
    RECORD(HeroRankUpMessage, RosterId, PlayerId)
};
struct HeroRankUpResponse : BaseResponse {
    std::shared_ptr<Shared::HeroRosterData> HeroRoster;
    std::optional<Shared::PlayerCurrency> PlayerCurrency;  // after the payment
    RECORD_OF(HeroRankUpResponse, BaseResponse, HeroRoster, PlayerCurrency)
};

PLAYER_MESSAGE(IncreaseHeroCapacityMessage);
struct IncreaseHeroCapacityResponse : BaseZvkResponse {
    int32_t Capacity = 0;
    RECORD_OF(IncreaseHeroCapacityResponse, BaseZvkResponse, Capacity)
};

struct SetHeroEquipmentMessage {
    std::string PlayerId, RosterId, ItemId;
    RECORD(SetHeroEquipmentMessage, PlayerId, RosterId, ItemId)
};
RECORD_KIND(SetHeroEquipmentResponse, BaseResponse);
struct UnequipHeroEquipmentMessage {
    std::string PlayerId, RosterId;
    Hero::EquipSlotType Slot = Hero::EquipSlotType::Weapon;
    RECORD(UnequipHeroEquipmentMessage, PlayerId, RosterId, Slot)
};
RECORD_KIND(UnequipHeroEquipmentResponse, BaseResponse);
struct BulkEquipMessage {
    std::string PlayerId, RosterId;
    std::vector<std::string> EquipList;  // item ids
    RECORD(BulkEquipMessage, PlayerId, RosterId, EquipList)
};
RECORD_KIND(BulkEquipResponse, BaseResponse);
struct BulkUnequipMessage {
    std::string PlayerId, RosterId;
    std::vector<Hero::EquipSlotType> Slots{
        Hero::EquipSlotType::Weapon, Hero::EquipSlotType::Body, Hero::EquipSlotType::Leg, Hero::EquipSlotType::Head};
    RECORD(BulkUnequipMessage, PlayerId, RosterId, Slots)
};
RECORD_KIND(BulkUnequipResponse, BaseResponse);

struct EquipHeroSkinMessage {
    std::string PlayerId, HeroRosterId, ItemSkinId;
    RECORD(EquipHeroSkinMessage, PlayerId, HeroRosterId, ItemSkinId)
};
struct UnequipHeroSkinMessage {
    std::string PlayerId, HeroRosterId;
    RECORD(UnequipHeroSkinMessage, PlayerId, HeroRosterId)
};

struct LockHeroMessage {
    std::string PlayerId, RosterId;
    RECORD(LockHeroMessage, PlayerId, RosterId)
};
RECORD_KIND(LockHeroResponse, BaseResponse);
struct UnlockHeroMessage {
    std::string PlayerId, RosterId;
    RECORD(UnlockHeroMessage, PlayerId, RosterId)
};
RECORD_KIND(UnlockHeroResponse, BaseResponse);
PLAYER_MESSAGE(GetLockedHeroMessage);
struct GetLockedHeroResponse : BaseResponse {
    std::vector<std::string> RosterIds;
    RECORD_OF(GetLockedHeroResponse, BaseResponse, RosterIds)
};

// Summoning

PLAYER_MESSAGE(GetAvailableSummonMessage);
RECORD_EMPTY(GetSummonMessage);
struct GetSummonResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::SummonDataModel>> Summons;
    RECORD_OF(GetSummonResponse, BaseZvkResponse, Summons)
};

struct SummoningRequestMessage {
    std::string PlayerId, SummonId;
    Shared::SummonDrawType DrawType = Shared::SummonDrawType::Free;
    RECORD(SummoningRequestMessage, PlayerId, SummonId, DrawType)
};
struct SummonHeroResult : BaseZvkResponse {
    std::string PlayerId;
    std::vector<std::shared_ptr<Shared::HeroRosterData>> HeroRoster;  // the heroes drawn
    std::optional<Shared::RewardDataModel> Updates;                   // the price and all gains
    int32_t Times = 0;
    bool ShouldRefresh = false;  // the banners have changed
    RECORD_OF(SummonHeroResult, BaseZvkResponse, PlayerId, HeroRoster, Updates, Times, ShouldRefresh)
};

struct GetSummonRatesMessage {
    std::string PlayerId, SummonId;
    RECORD(GetSummonRatesMessage, PlayerId, SummonId)
};
struct HeroRate {
    std::string HeroId, HeroName;
    int32_t Rarity = 0;
    float Rate = 0;  // as a fraction
    bool RateUp = false;
    RECORD(HeroRate, HeroId, HeroName, Rarity, Rate, RateUp)
};
struct GetSummonRateResponse : BaseZvkResponse {
    std::vector<HeroRate> Rates;
    std::vector<Shared::RarityChance> Chances;
    RECORD_OF(GetSummonRateResponse, BaseZvkResponse, Rates, Chances)
};

// The altar and fusion

struct AltarRewardResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::AltarRewardDataModel>> AltarRewards;
    RECORD_OF(AltarRewardResponse, BaseZvkResponse, AltarRewards)
};
struct SacrificeMessage {
    std::string PlayerId;
    std::vector<std::string> RosterIds;
    RECORD(SacrificeMessage, PlayerId, RosterIds)
};
struct SacrificeResponse : BaseZvkResponse {
    std::optional<Shared::RewardDataModel> Rewards;
    RECORD_OF(SacrificeResponse, BaseZvkResponse, Rewards)
};

RECORD_EMPTY(GetFusionMessage);
struct GetFusionResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FusionDataModel>> Recipes;
    RECORD_OF(GetFusionResponse, BaseZvkResponse, Recipes)
};
struct FusionMessage {
    std::string PlayerId;
    std::string HeroId;                    // the hero to make
    std::vector<std::string> Ingredients;  // roster ids
    RECORD(FusionMessage, PlayerId, HeroId, Ingredients)
};
RECORD_KIND(FusionResponse, BaseZvkResponse);

}  // namespace ZVK::HttpRequest
