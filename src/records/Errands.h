#pragma once

#include "records/Settings.h"

// Errands: heroes are sent away for a time and bring rewards.

namespace ZVK::Shared {

struct ErrandRequirement {
    int32_t Amount = 0;  // of the heroes sent must match
    RECORD_FAMILY(ErrandRequirement, Amount)
};
struct ClassErrandRequirement : ErrandRequirement {
    Hero::HeroClassType Type = Hero::HeroClassType::None;
    RECORD_OF(ClassErrandRequirement, ErrandRequirement, Type)
};
struct FactionErrandRequirement : ErrandRequirement {
    Hero::FactionType Type = Hero::FactionType::None;
    RECORD_OF(FactionErrandRequirement, ErrandRequirement, Type)
};
struct RarityErrandRequirement : ErrandRequirement {
    int32_t Rarity = 0;
    RECORD_OF(RarityErrandRequirement, ErrandRequirement, Rarity)
};

struct ErrandDataModel : MongoModelWithFixSharding {
    std::string ErrandId, Title, Description;
    int32_t Tier = 0;  // stars
    int32_t Slot = 0;  // heroes to send
    int32_t Time = 0;  // in minutes
    RewardDataModel Rewards;
    std::vector<std::shared_ptr<ErrandRequirement>> Requirements;
    RECORD_OF(ErrandDataModel, MongoModelWithFixSharding, ErrandId, Title, Description, Tier, Slot, Time, Rewards,
        Requirements)
};

struct PlayerErrandDataModel {
    std::string PlayerId;
    std::vector<std::string> ErrandIds;
    RECORD(PlayerErrandDataModel, PlayerId, ErrandIds)
};

// How many errands a level offers, and the share of each tier.
struct ErrandAvailability {
    int32_t Level = 0, Amount = 0;
    Engine::Dictionary<int32_t, float> TierSpecification;
    RECORD(ErrandAvailability, Level, Amount, TierSpecification)
};
struct ErrandLevelUpRequirement {
    int32_t Level = 0;
    int32_t Solo = 0;  // completed errands that lead to the level
    int32_t Guild = 0;
    RECORD(ErrandLevelUpRequirement, Level, Solo, Guild)
};
struct ErrandSetting : GameSetting {
    std::vector<ErrandLevelUpRequirement> LevelUpRequirement;
    std::vector<ErrandAvailability> ErrandAvailabilities;
    RECORD_OF(ErrandSetting, GameSetting, LevelUpRequirement, ErrandAvailabilities)
};

}  // namespace ZVK::Shared
