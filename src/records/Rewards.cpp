#include "records/Rewards.h"

#include "records/Records.h"

namespace ZVK::Shared {

int32_t GetCostAmount(const RefillCost* refill, int32_t refills) {
    if (!refill || !refill->Cost) return 0;
    int32_t base = refill->Cost->Amount, price = base;
    auto progressive = dynamic_cast<const ProgressiveRefillCost*>(refill);
    if (!progressive || progressive->Modifiers.empty()) return price;
    auto& modifiers = progressive->Modifiers;
    if (progressive->Max) refills = std::min(refills, *progressive->Max);
    for (int32_t i = 0; i < refills; ++i) {
        float modifier = modifiers[std::min(static_cast<size_t>(i), modifiers.size() - 1)];
        price += static_cast<int32_t>(modifier * static_cast<float>(base));
    }
    return price;
}

RECORD_TABLE(RewardRecords, RewardItem, CurrencyRewardItem, GameItemRewardItem, ExpRewardItem, SpiritPointRewardItem,
    ProgressionRewardItem, HeroRewardItem, HeroRemoveRewardItem, ArenaTokenRewardItem, FightClubLadderRewardItem,
    RewardDataModel, CostDataModel, LevelUpCostDataModel, RankUpCostDataModel, RefillCost, ProgressiveRefillCost,
    FightCost, ChangePlayerNameCost, IncomeItem, ItemPassiveIncome, CurrencyPassiveIncome, ExpPassiveIncome,
    PassiveIncomeDataModel)

}  // namespace ZVK::Shared
