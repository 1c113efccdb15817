#pragma once

#include "engine/Dictionary.h"
#include "records/Heroes.h"

// Rewards, prices and incomes. All are made of the same entries: a price lists what it takes as negative amounts.

namespace ZVK::Shared {

enum class CurrencyType { Gold, Soul, Premium, XP, PlayerXP, Seal };
ENUM_NAMES(CurrencyType, Gold, Soul, Premium, XP, PlayerXP, Seal)

enum class RewardItemType { None, Currency, Item, Exp, GetHero, RemoveHero, Progression };
ENUM_NAMES(RewardItemType, None, Currency, Item, Exp, GetHero, RemoveHero, Progression)

enum class ProgressionType { ExpProgressionMinutes, MoneyProgressionMinutes, PlayerExpProgressionMinutes };
ENUM_NAMES(ProgressionType, ExpProgressionMinutes, MoneyProgressionMinutes, PlayerExpProgressionMinutes)

struct RewardItem {
    int32_t Amount = 0;
    RewardItemType EnumType = RewardItemType::None;
    RECORD_FAMILY(RewardItem, Amount, EnumType)
};

struct CurrencyRewardItem : RewardItem {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CurrencyRewardItem, RewardItem, Type)

    CurrencyRewardItem() = default;
    CurrencyRewardItem(CurrencyType type, int32_t amount) : Type(type) {
        Amount = amount;
        EnumType = RewardItemType::Currency;
    }
};

struct GameItemRewardItem : RewardItem {
    std::string ItemId;
    RECORD_OF(GameItemRewardItem, RewardItem, ItemId)

    GameItemRewardItem() = default;
    GameItemRewardItem(std::string itemId, int32_t amount) : ItemId(std::move(itemId)) {
        Amount = amount;
        EnumType = RewardItemType::Item;
    }
};

RECORD_KIND(ExpRewardItem, RewardItem);  // the player's experience

struct SpiritPointRewardItem : RewardItem {
    float Point = 0;  // `Amount` is what counts
    RECORD_OF(SpiritPointRewardItem, RewardItem, Point)
};

// Minutes of passive income.
struct ProgressionRewardItem : RewardItem {
    ProgressionType Type = ProgressionType::ExpProgressionMinutes;
    RECORD_OF(ProgressionRewardItem, RewardItem, Type)
};

struct HeroRewardItem : RewardItem {
    std::shared_ptr<HeroRosterData> Hero;
    RECORD_OF(HeroRewardItem, RewardItem, Hero)
};

struct HeroRemoveRewardItem : RewardItem {
    std::string RosterId;
    RECORD_OF(HeroRemoveRewardItem, RewardItem, RosterId)
};

RECORD_KIND(ArenaTokenRewardItem, RewardItem);  // the item "ART"

// The ladder points of a won fight, which the client lists among its rewards.
struct FightClubLadderRewardItem : RewardItem {
    RECORD_OF(FightClubLadderRewardItem, RewardItem)
    explicit FightClubLadderRewardItem(int32_t amount = 0) { Amount = amount; }
};

// The bundle in which every reward, payment and price travels.
struct RewardDataModel {
    std::vector<std::shared_ptr<RewardItem>> Rewards;
    RECORD(RewardDataModel, Rewards)
};

// The price of raising heroes. `Level` is the level reached, or the level limit of the rank reached.
struct CostDataModel : MongoModelWithFixSharding {
    int32_t Level = 0;
    Engine::Dictionary<CurrencyType, int32_t> Price;
    RECORD_OF(CostDataModel, MongoModelWithFixSharding, Level, Price)
};
RECORD_KIND(LevelUpCostDataModel, CostDataModel);
RECORD_KIND(RankUpCostDataModel, CostDataModel);

struct RefillCost {
    std::shared_ptr<RewardItem> Cost, Reward;
    RECORD_FAMILY(RefillCost, Cost, Reward)
};
// Each earlier refill adds its modifier's share of the price, the last modifier standing for all that follow.
struct ProgressiveRefillCost : RefillCost {
    std::vector<float> Modifiers;
    std::optional<int32_t> Max;  // most refills that count
    RECORD_OF(ProgressiveRefillCost, RefillCost, Modifiers, Max)
};
// The price of the next refill after `refills` earlier ones; 0 without a cost.
int32_t GetCostAmount(const RefillCost* refill, int32_t refills);

struct FightCost {
    std::shared_ptr<RewardItem> Item;
    RECORD(FightCost, Item)
};

struct ChangePlayerNameCost {
    CurrencyType Type = CurrencyType::Gold;
    int32_t IncreaseAmount = 0;
    RECORD(ChangePlayerNameCost, Type, IncreaseAmount)
};

// What the player earns while away.
struct IncomeItem {
    int32_t Amount = 0;
    float Chance = 0;
    RECORD_FAMILY(IncomeItem, Amount, Chance)
};
struct ItemPassiveIncome : IncomeItem {
    std::string ItemId;
    RECORD_OF(ItemPassiveIncome, IncomeItem, ItemId)
};
struct CurrencyPassiveIncome : IncomeItem {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CurrencyPassiveIncome, IncomeItem, Type)
};
RECORD_KIND(ExpPassiveIncome, IncomeItem);

struct PassiveIncomeDataModel {
    std::vector<std::shared_ptr<IncomeItem>> Incomes;
    RECORD(PassiveIncomeDataModel, Incomes)
};

}  // namespace ZVK::Shared
