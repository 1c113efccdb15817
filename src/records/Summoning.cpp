#include "records/Summoning.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(SummoningRecords, RarityChance, SummonInfo, SummonName, SummonDescription, SummonBannerInfo,
    SummonBundleInfo, SummonOrderInfo, SummonShowPityRateInfo, SummonHighlightInfo, SummonLimitBase, NoLimit,
    AlwaysHideLimit, OneTimeOnlyLimit, CostAffordabilityLimit, MultipleLimits, BaseTimeLimited, OpenTimeLimited,
    OpenCloseLimited, RotatingTimeLimit, SelectDayLimited, TimeOfDayLimited, PlayerDataLimited,
    PlayerDataMinChapterProgression, PlayerDataMaxChapterProgression, SummonPipelineAction, BaseFilter, EmptyFilter,
    GuarantedRaritiesOnCertainAmount, EnemyHeroFilter, FocusBannerFilter, GuarantedRarityForDeveloper, HeroExcluder,
    HeroIncluder, HeroFactionFilter, HeroInclusionFilter, RarityFilter, BonusOnCertainAmount, BonusDrawOnCertainAmount,
    BonusSingleDrawOnTenDraw, BonusOnDrawCountOnType, GuarantedRaritiesOnCertainType, GuarantedRaritiesOnFirstSummon,
    IncreaseRateOnCertainCondition, PityRateAction, SpiritPointRewardAction, SummonCost, SummonDataModel, GachaRate,
    FactionGachaRate, HeroGachaRate, RarityGachaRate, GachaCost, CurrencyGachaCost, ItemGachaCost, SpiritPointGachaCost,
    FriendPointGachaCost, GachaDataModel, AltarRewardDataModel, AltarReward, AltarSetting, FusionMaterial,
    RarityMaterial, SpecificMaterial, FusionDataModel)

}  // namespace ZVK::Shared
