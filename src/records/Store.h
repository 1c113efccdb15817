#pragma once

#include "records/Items.h"
#include "records/Settings.h"

// The stores, what is sold in them, subscriptions, and payments.

namespace ZVK::Shared {

struct StorePrice {
    CurrencyType Type = CurrencyType::Gold;
    int32_t Amount = 0;
    RECORD(StorePrice, Type, Amount)
};

enum class StoreItemType { Currency, Item };
ENUM_NAMES(StoreItemType, Currency, Item)

struct StoreItem {
    std::string StoreItemId;
    int32_t PurchasableLimit = 0;
    int32_t Amount = 0;
    StorePrice Price;
    RewardDataModel Reward;
    Shared::StoreItemType StoreItemType = Shared::StoreItemType::Currency;
    float DiscountRate = 0;
    RECORD_FAMILY(StoreItem, StoreItemId, PurchasableLimit, Amount, Price, Reward, StoreItemType, DiscountRate)
};
struct CurrencyStoreItem : StoreItem {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CurrencyStoreItem, StoreItem, Type)
};
struct GameItemStoreItem : StoreItem {
    std::string ItemId;
    RECORD_OF(GameItemStoreItem, StoreItem, ItemId)
};

// When a premium item is on sale. An item without such a time never is.
struct PremiumStoreItemTime {
    RECORD_FAMILY(PremiumStoreItemTime)
    virtual bool IsActive(Engine::DateTime) const { return false; }
};
struct PremiumStoreItemActiveAfter : PremiumStoreItemTime {
    Engine::DateTime ActiveDate;
    RECORD_OF(PremiumStoreItemActiveAfter, PremiumStoreItemTime, ActiveDate)
    bool IsActive(Engine::DateTime now) const override { return ActiveDate <= now; }
};
struct PremiumStoreItemActiveRangeTime : PremiumStoreItemTime {
    Engine::DateTime StartDate, EndDate;
    RECORD_OF(PremiumStoreItemActiveRangeTime, PremiumStoreItemTime, StartDate, EndDate)
    bool IsActive(Engine::DateTime now) const override { return StartDate <= now && now < EndDate; }
};
struct PremiumStoreItemLimitlessTime : PremiumStoreItemTime {
    RECORD_OF(PremiumStoreItemLimitlessTime, PremiumStoreItemTime)
    bool IsActive(Engine::DateTime) const override { return true; }
};

RECORD_ROOT(PremiumStoreItemTag);
struct PremiumStoreAssetBundleTag : PremiumStoreItemTag {
    std::string Bundle;  // with the item's art
    RECORD_OF(PremiumStoreAssetBundleTag, PremiumStoreItemTag, Bundle)
};

RECORD_ROOT(PurchaseRequirement);
struct PurchaseOnChapterRequirement : PurchaseRequirement {
    int32_t ChapterId = 0;
    bool AtChapterStated = false;
    RECORD_OF(PurchaseOnChapterRequirement, PurchaseRequirement, ChapterId, AtChapterStated)
};
struct PurchasePremiumStoreRequirement : PurchaseRequirement {
    std::string StoreId, StoreItemId, StoreName, StoreItemName;
    bool MustPurchase = false;
    RECORD_OF(PurchasePremiumStoreRequirement, PurchaseRequirement, StoreId, StoreItemId, StoreName, StoreItemName,
        MustPurchase)
};

enum class PremiumStoreItemLabel { None, Popular, Valued, New };
ENUM_NAMES(PremiumStoreItemLabel, None, Popular, Valued, New)

struct PremiumStoreItem : StoreItem {
    std::string Name;
    std::string ProductId;  // of the platform's store; those that begin with "free" are free claims
    int32_t VIPPoint = 0;
    bool OneTimeOnly = false;
    std::string PurchaseRequirement;
    int32_t Order = 0;
    std::vector<std::shared_ptr<PremiumStoreItemTag>> Tags;
    std::vector<std::shared_ptr<Shared::PurchaseRequirement>> PurchaseRequirements;
    PremiumStoreItemLabel Label = PremiumStoreItemLabel::None;
    std::shared_ptr<PremiumStoreItemTime> ActiveTime;
    RECORD_OF(PremiumStoreItem, StoreItem, Name, ProductId, VIPPoint, OneTimeOnly, PurchaseRequirement, Order, Tags,
        PurchaseRequirements, Label, ActiveTime)

    bool IsActive(Engine::DateTime now) const { return ActiveTime && ActiveTime->IsActive(now); }
};
// What a purchase gives on top when an advert has doubled it.
struct PremiumStoreSubItem : PremiumStoreItem {
    std::string ParentId;
    RECORD_OF(PremiumStoreSubItem, PremiumStoreItem, ParentId)
};
struct PremiumSubscriptionItem : PremiumStoreItem {
    std::string SubscriptionItemId;  // the `ItemSubscription` that it starts
    RECORD_OF(PremiumSubscriptionItem, PremiumStoreItem, SubscriptionItemId)
};

struct StoreDataModel {
    std::string StoreId;
    std::vector<std::shared_ptr<StoreItem>> Items;
    RECORD_FAMILY(StoreDataModel, StoreId, Items)
};
// The player's general store of the day.
struct PlayerStoreDataModel : StoreDataModel {
    std::string PlayerId;
    int32_t ResetTimes = 0;  // refreshes paid for so far
    std::string ShardKey, Location;
    RECORD_OF(PlayerStoreDataModel, StoreDataModel, PlayerId, ResetTimes, ShardKey, Location)
};

enum class StoreRefreshCycle { None, Daily, Weekly, Monthly };
ENUM_NAMES(StoreRefreshCycle, None, Daily, Weekly, Monthly)

struct PremiumStoreDataModel : StoreDataModel {
    std::string Name;
    StoreRefreshCycle RefreshCycle = StoreRefreshCycle::None;
    std::string ShardKey, Location;
    RECORD_OF(PremiumStoreDataModel, StoreDataModel, Name, RefreshCycle, ShardKey, Location)
};

// How the server fills the general store.
struct StoreSlotContent {
    int32_t Amount = 0;
    StorePrice Price;
    bool IsDiscounted = false;
    RECORD_FAMILY(StoreSlotContent, Amount, Price, IsDiscounted)
};
struct CurrencySlotContent : StoreSlotContent {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CurrencySlotContent, StoreSlotContent, Type)
};
struct ItemSlotContent : StoreSlotContent {
    std::string ItemId;
    RECORD_OF(ItemSlotContent, StoreSlotContent, ItemId)
};
struct RandomEquipmentSlotContent : StoreSlotContent {
    std::vector<int32_t> RarityRange;
    RECORD_OF(RandomEquipmentSlotContent, StoreSlotContent, RarityRange)
};
struct StoreSlotSpecification {
    std::vector<std::shared_ptr<StoreSlotContent>> ContentChoices;
    RECORD(StoreSlotSpecification, ContentChoices)
};
struct StoreRule {
    std::vector<StoreSlotSpecification> SlotSpecifications;
    RECORD(StoreRule, SlotSpecifications)
};

struct SkinStoreDataModel : MongoModelWithFixSharding {
    std::string SkinStoreItemId, ProductId;
    std::string DesignatedSkinId;  // the skin item sold
    RewardDataModel Rewards;
    RECORD_OF(SkinStoreDataModel, MongoModelWithFixSharding, SkinStoreItemId, ProductId, DesignatedSkinId, Rewards)
};
struct SkinStoreSessionDataModel : MongoModelWithFixSharding {
    Engine::DateTime Month;
    std::vector<std::string> ActiveSkins;
    RECORD_OF(SkinStoreSessionDataModel, MongoModelWithFixSharding, Month, ActiveSkins)
};

enum class SubscriptionRewardType { None, Instant, Daily };
ENUM_NAMES(SubscriptionRewardType, None, Instant, Daily)

struct SubscriptionBenefitInfo {
    std::string Name, Description;
    RECORD_FAMILY(SubscriptionBenefitInfo, Name, Description)
};
struct BenefitExtraPassiveIncomeHours : SubscriptionBenefitInfo {
    int32_t MaxHours = 0;
    RECORD_OF(BenefitExtraPassiveIncomeHours, SubscriptionBenefitInfo, MaxHours)
};
struct SubscriptionRewards {
    SubscriptionRewardType Type = SubscriptionRewardType::None;
    std::vector<std::shared_ptr<RewardItem>> Items;
    RECORD(SubscriptionRewards, Type, Items)
};
struct ItemSubscription : ItemDataModel {
    std::string ExtendableGroup;
    Engine::TimeSpan ActiveDuration;  // of one purchase
    std::vector<std::shared_ptr<SubscriptionBenefitInfo>> Benefits;
    std::vector<SubscriptionRewards> Rewards;
    RECORD_OF(ItemSubscription, ItemDataModel, ExtendableGroup, ActiveDuration, Benefits, Rewards)
    bool IsHidden() const override { return true; }
};

struct SubscriptionClaimRecord {
    int32_t TotalClaim = 0;
    Engine::DateTime LastClaim;
    RECORD(SubscriptionClaimRecord, TotalClaim, LastClaim)
};
struct PlayerSubscriptionModel {
    std::string PlayerId;
    std::string ItemId;  // of the `ItemSubscription`
    Engine::DateTime ExpireAt;
    Engine::Dictionary<SubscriptionRewardType, SubscriptionClaimRecord> ClaimRecord;
    std::vector<std::string> ReplacedSubscriptions;
    RECORD(PlayerSubscriptionModel, PlayerId, ItemId, ExpireAt, ClaimRecord, ReplacedSubscriptions)
};

enum class TransactionStatus {
    Request,
    Success,
    Failed,
    DuplicateReceipt,
    InvalidReceipt,
    ReachLimitPurchase,
    NotEligible,
    ProductDoesNotMatch
};
ENUM_NAMES(TransactionStatus, Request, Success, Failed, DuplicateReceipt, InvalidReceipt, ReachLimitPurchase,
    NotEligible, ProductDoesNotMatch)

struct TransactionDataModel {
    std::string TransactionId;
    TransactionStatus Status = TransactionStatus::Request;
    std::string Receipt, Token;
    Engine::DateTime Time;
    RECORD_FAMILY(TransactionDataModel, TransactionId, Status, Receipt, Token, Time)
};
struct GooglePlayTransaction : TransactionDataModel {
    std::string StoreId, StoreItemId;
    RECORD_OF(GooglePlayTransaction, TransactionDataModel, StoreId, StoreItemId)
};
struct PremiumStoreTransaction : TransactionDataModel {
    std::string StoreId, StoreItemId;
    RECORD_OF(PremiumStoreTransaction, TransactionDataModel, StoreId, StoreItemId)
};
struct SpecialOfferTransaction : TransactionDataModel {
    std::string SpecialOfferId;
    RECORD_OF(SpecialOfferTransaction, TransactionDataModel, SpecialOfferId)
};
struct PlayerTransactionDataModel {
    std::string PlayerId;
    std::vector<std::shared_ptr<TransactionDataModel>> Transactions;
    RECORD(PlayerTransactionDataModel, PlayerId, Transactions)
};

RECORD_ROOT(TopUpTransactionDetail);
struct GemstoneItemDataDetail : TopUpTransactionDetail {
    std::string ItemData;
    RECORD_OF(GemstoneItemDataDetail, TopUpTransactionDetail, ItemData)
};
struct GemstoneUserInfoDetail : TopUpTransactionDetail {
    std::string UserInfo;
    RECORD_OF(GemstoneUserInfoDetail, TopUpTransactionDetail, UserInfo)
};
struct TopUpTransactionDataModel {
    std::string TransactionId, PlayerId;
    std::string AliasId;  // the player's id outside the game
    std::vector<std::shared_ptr<TopUpTransactionDetail>> Details;
    RECORD(TopUpTransactionDataModel, TransactionId, PlayerId, AliasId, Details)
};

struct RefundHistoryDataModel {
    std::string OrderId, PurchaseToken;
    Engine::DateTime PurchaseTime, RefundTime;
    std::string PlayerId;
    RECORD(RefundHistoryDataModel, OrderId, PurchaseToken, PurchaseTime, RefundTime, PlayerId)
};

enum class RedeemCodeType { Player, Influencer };
ENUM_NAMES(RedeemCodeType, Player, Influencer)

struct RedeemCodeModel : MongoModelWithFixSharding {
    std::string RedeemId, Code;
    RewardDataModel Reward;
    RedeemCodeType Type = RedeemCodeType::Player;
    RECORD_OF(RedeemCodeModel, MongoModelWithFixSharding, RedeemId, Code, Reward, Type)
};
struct PlayerRedeemCodeModel {
    std::string RedeemId, RedeemCode, PlayerId;
    RewardDataModel Reward;
    RECORD(PlayerRedeemCodeModel, RedeemId, RedeemCode, PlayerId, Reward)
};

// The products whose purchase an advert may double.
struct PremiumAdsBonusSetting : GameSetting {
    std::vector<std::string> AvailableForViewingAdsBonus;
    RECORD_OF(PremiumAdsBonusSetting, GameSetting, AvailableForViewingAdsBonus)
};
RECORD_KIND(AvailableDealBundles, StringBasedOptionSetting);

}  // namespace ZVK::Shared
