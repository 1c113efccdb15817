#pragma once

#include "records/Settings.h"

// Ways to gain and give up heroes: summon banners, fusion and the altar. The draw itself is the server's.

namespace ZVK::Shared {

enum class SummonDrawType { Free = 0, Single = 1, Tenfold = 10 };
ENUM_NAMES(SummonDrawType, Free, Single, Tenfold)

struct RarityChance {
    int32_t Value = 0;  // the rarity
    float Chance = 0;   // as a fraction
    RECORD(RarityChance, Value, Chance)
};

// What a banner shows.
RECORD_ROOT(SummonInfo);
struct SummonName : SummonInfo {
    std::string Name;
    RECORD_OF(SummonName, SummonInfo, Name)
};
struct SummonDescription : SummonInfo {
    std::string Description;
    RECORD_OF(SummonDescription, SummonInfo, Description)
};
struct SummonBannerInfo : SummonInfo {
    std::string BannerName;
    RECORD_OF(SummonBannerInfo, SummonInfo, BannerName)
};
struct SummonBundleInfo : SummonInfo {
    std::string BundleName;
    RECORD_OF(SummonBundleInfo, SummonInfo, BundleName)
};
struct SummonOrderInfo : SummonInfo {
    int32_t Order = 0;
    RECORD_OF(SummonOrderInfo, SummonInfo, Order)
};
struct SummonShowPityRateInfo : SummonInfo {
    bool Show = false;
    RECORD_OF(SummonShowPityRateInfo, SummonInfo, Show)
};
struct SummonHighlightInfo : SummonInfo {
    std::string HighlightText;
    RECORD_OF(SummonHighlightInfo, SummonInfo, HighlightText)
};

// When a banner is open.
RECORD_ROOT(SummonLimitBase);
RECORD_KIND(NoLimit, SummonLimitBase);
RECORD_KIND(AlwaysHideLimit, SummonLimitBase);
RECORD_KIND(OneTimeOnlyLimit, SummonLimitBase);
RECORD_KIND(CostAffordabilityLimit, SummonLimitBase);
struct MultipleLimits : SummonLimitBase {
    std::vector<std::shared_ptr<SummonLimitBase>> Limits;  // all of them hold
    RECORD_OF(MultipleLimits, SummonLimitBase, Limits)
};
RECORD_KIND(BaseTimeLimited, SummonLimitBase);
struct OpenTimeLimited : BaseTimeLimited {
    Engine::DateTime Start;
    RECORD_OF(OpenTimeLimited, BaseTimeLimited, Start)
};
struct OpenCloseLimited : OpenTimeLimited {
    Engine::DateTime End;
    RECORD_OF(OpenCloseLimited, OpenTimeLimited, End)
};
struct RotatingTimeLimit : OpenTimeLimited {
    float Duration = 0;
    int32_t Index = 0, Rotation = 0;
    RECORD_OF(RotatingTimeLimit, OpenTimeLimited, Duration, Index, Rotation)
};
struct SelectDayLimited : BaseTimeLimited {
    std::vector<DayOfWeek> Days;
    RECORD_OF(SelectDayLimited, BaseTimeLimited, Days)
};
struct TimeOfDayLimited : BaseTimeLimited {
    Engine::TimeSpan Start, End;
    RECORD_OF(TimeOfDayLimited, BaseTimeLimited, Start, End)
};
RECORD_KIND(PlayerDataLimited, SummonLimitBase);
struct PlayerDataMinChapterProgression : PlayerDataLimited {
    std::string ChapterId, SegmentId;
    RECORD_OF(PlayerDataMinChapterProgression, PlayerDataLimited, ChapterId, SegmentId)
};
struct PlayerDataMaxChapterProgression : PlayerDataLimited {
    std::string ChapterId, SegmentId;
    RECORD_OF(PlayerDataMaxChapterProgression, PlayerDataLimited, ChapterId, SegmentId)
};

// The steps by which the server draws.
RECORD_ROOT(SummonPipelineAction);
RECORD_KIND(BaseFilter, SummonPipelineAction);
RECORD_KIND(EmptyFilter, BaseFilter);
RECORD_KIND(GuarantedRaritiesOnCertainAmount, EmptyFilter);
RECORD_KIND(EnemyHeroFilter, BaseFilter);
struct FocusBannerFilter : BaseFilter {
    int32_t Rarity = 0;
    float FocusChance = 0;
    std::vector<std::string> Contents;  // hero ids
    RECORD_OF(FocusBannerFilter, BaseFilter, Rarity, FocusChance, Contents)
};
struct GuarantedRarityForDeveloper : BaseFilter {
    int32_t Rarity = 0;
    bool Enabled = false;
    RECORD_OF(GuarantedRarityForDeveloper, BaseFilter, Rarity, Enabled)
};
struct HeroExcluder : BaseFilter {
    std::vector<std::string> ExcludedHero;
    RECORD_OF(HeroExcluder, BaseFilter, ExcludedHero)
};
struct HeroIncluder : BaseFilter {
    std::vector<std::string> IncludedHero;
    RECORD_OF(HeroIncluder, BaseFilter, IncludedHero)
};
struct HeroFactionFilter : BaseFilter {
    Hero::FactionType Faction = Hero::FactionType::None;
    RECORD_OF(HeroFactionFilter, BaseFilter, Faction)
};
struct HeroInclusionFilter : BaseFilter {
    HeroInclusion Inclusion = HeroInclusion::PartyGenerator;
    RECORD_OF(HeroInclusionFilter, BaseFilter, Inclusion)
};
struct RarityFilter : BaseFilter {
    std::vector<RarityChance> Chances;
    RECORD_OF(RarityFilter, BaseFilter, Chances)
};
struct BonusOnCertainAmount : SummonPipelineAction {
    int32_t TargetAmount = 0;
    RECORD_OF(BonusOnCertainAmount, SummonPipelineAction, TargetAmount)
};
struct BonusDrawOnCertainAmount : BonusOnCertainAmount {
    int32_t BonusCount = 0;
    RECORD_OF(BonusDrawOnCertainAmount, BonusOnCertainAmount, BonusCount)
};
RECORD_KIND(BonusSingleDrawOnTenDraw, BonusDrawOnCertainAmount);
struct BonusOnDrawCountOnType : SummonPipelineAction {
    SummonDrawType Type = SummonDrawType::Free;
    int32_t BonusCount = 0;
    RECORD_OF(BonusOnDrawCountOnType, SummonPipelineAction, Type, BonusCount)
};
struct GuarantedRaritiesOnCertainType : SummonPipelineAction {
    SummonDrawType Type = SummonDrawType::Free;
    std::vector<int32_t> Rarities;
    int32_t RarityInc = 0, RarityTaken = 0;
    RECORD_OF(GuarantedRaritiesOnCertainType, SummonPipelineAction, Type, Rarities, RarityInc, RarityTaken)
};
struct GuarantedRaritiesOnFirstSummon : SummonPipelineAction {
    int32_t Rarity = 0;
    SummonDrawType DrawType = SummonDrawType::Free;
    bool Valid = false;
    RECORD_OF(GuarantedRaritiesOnFirstSummon, SummonPipelineAction, Rarity, DrawType, Valid)
};
struct IncreaseRateOnCertainCondition : SummonPipelineAction {
    float RateIncrease = 0;
    int32_t Rarity = 0;
    std::shared_ptr<ConditionalActionBase> Condition;
    RECORD_OF(IncreaseRateOnCertainCondition, SummonPipelineAction, RateIncrease, Rarity, Condition)
};
struct PityRateAction : SummonPipelineAction {
    int32_t IncreaseEvery = 0;  // draws
    float RateIncrease = 0;
    int32_t Rarity = 0;
    RECORD_OF(PityRateAction, SummonPipelineAction, IncreaseEvery, RateIncrease, Rarity)
};
struct SpiritPointRewardAction : SummonPipelineAction {
    float Point = 0;  // for each draw
    RECORD_OF(SpiritPointRewardAction, SummonPipelineAction, Point)
};

struct SummonCost {
    int32_t Priority = 0;  // the highest that the player can afford is shown, else 1
    SummonDrawType Type = SummonDrawType::Free;
    std::shared_ptr<RewardItem> CostItem;
    RECORD(SummonCost, Priority, Type, CostItem)
};

struct SummonDataModel : MongoModelWithFixSharding {
    std::string SummonId;
    std::shared_ptr<SummonLimitBase> Limit;
    std::vector<std::shared_ptr<SummonInfo>> Info;
    std::vector<std::shared_ptr<SummonPipelineAction>> PipelineActions;
    std::vector<SummonCost> Costs;
    RECORD_OF(SummonDataModel, MongoModelWithFixSharding, SummonId, Limit, Info, PipelineActions, Costs)
};

// The older banners.

RECORD_ROOT(GachaRate);
template <class Key>
struct GachaRateTable : GachaRate {
    Engine::Dictionary<Key, float> ProbabilityTable;
    RECORD_OF(GachaRateTable, GachaRate, ProbabilityTable)
};
RECORD_KIND(FactionGachaRate, GachaRateTable<Hero::FactionType>);
RECORD_KIND(HeroGachaRate, GachaRateTable<std::string>);
RECORD_KIND(RarityGachaRate, GachaRateTable<int32_t>);

struct GachaCost {
    int32_t Amount = 0, Order = 0;
    RECORD_FAMILY(GachaCost, Amount, Order)
};
struct CurrencyGachaCost : GachaCost {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CurrencyGachaCost, GachaCost, Type)
};
struct ItemGachaCost : GachaCost {
    std::string ItemId;
    RECORD_OF(ItemGachaCost, GachaCost, ItemId)
};
RECORD_KIND(SpiritPointGachaCost, GachaCost);
RECORD_KIND(FriendPointGachaCost, GachaCost);

struct GachaDataModel {
    std::string GachaPackId, Name, Description;
    std::vector<std::shared_ptr<GachaRate>> Rates;
    std::vector<std::shared_ptr<GachaCost>> Costs;
    std::vector<std::string> Exclude;  // hero ids
    RewardDataModel Rewards;
    bool IsTenPlusOne = false;
    bool CanRollTen = false;
    RECORD(GachaDataModel, GachaPackId, Name, Description, Rates, Costs, Exclude, Rewards, IsTenPlusOne, CanRollTen)
};

// What the altar gives for one hero of a rarity.
struct AltarRewardDataModel : MongoModelWithFixSharding {
    int32_t Rarity = 0;
    RewardDataModel Reward;
    RECORD_OF(AltarRewardDataModel, MongoModelWithFixSharding, Rarity, Reward)
};
struct AltarReward {
    int32_t Rarity = 0;
    RewardDataModel Reward;
    RECORD(AltarReward, Rarity, Reward)
};
struct AltarSetting : GameSetting {
    std::vector<AltarReward> RewardSetting;
    RECORD_OF(AltarSetting, GameSetting, RewardSetting)
};

struct FusionMaterial {
    int32_t Amount = 0;
    RECORD_FAMILY(FusionMaterial, Amount)
};
struct RarityMaterial : FusionMaterial {
    int32_t Rarity = 0;
    Hero::FactionType Faction = Hero::FactionType::None;
    RECORD_OF(RarityMaterial, FusionMaterial, Rarity, Faction)
};
struct SpecificMaterial : FusionMaterial {
    std::string HeroId;
    RECORD_OF(SpecificMaterial, FusionMaterial, HeroId)
};
struct FusionDataModel : MongoModelWithFixSharding {
    std::string HeroId;  // the hero made
    int32_t Rarity = 0;
    std::vector<std::shared_ptr<FusionMaterial>> Materials;
    RECORD_OF(FusionDataModel, MongoModelWithFixSharding, HeroId, Rarity, Materials)
};

}  // namespace ZVK::Shared
