#include "records/Store.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(StoreRecords, StorePrice, StoreItem, CurrencyStoreItem, GameItemStoreItem, PremiumStoreItemTime,
    PremiumStoreItemActiveAfter, PremiumStoreItemActiveRangeTime, PremiumStoreItemLimitlessTime, PremiumStoreItemTag,
    PremiumStoreAssetBundleTag, PurchaseRequirement, PurchaseOnChapterRequirement, PurchasePremiumStoreRequirement,
    PremiumStoreItem, PremiumStoreSubItem, PremiumSubscriptionItem, StoreDataModel, PlayerStoreDataModel,
    PremiumStoreDataModel, StoreSlotContent, CurrencySlotContent, ItemSlotContent, RandomEquipmentSlotContent,
    StoreSlotSpecification, StoreRule, SkinStoreDataModel, SkinStoreSessionDataModel, SubscriptionBenefitInfo,
    BenefitExtraPassiveIncomeHours, SubscriptionRewards, ItemSubscription, SubscriptionClaimRecord,
    PlayerSubscriptionModel, TransactionDataModel, GooglePlayTransaction, PremiumStoreTransaction,
    SpecialOfferTransaction, PlayerTransactionDataModel, TopUpTransactionDetail, GemstoneItemDataDetail,
    GemstoneUserInfoDetail, TopUpTransactionDataModel, RefundHistoryDataModel, RedeemCodeModel, PlayerRedeemCodeModel,
    PremiumAdsBonusSetting, AvailableDealBundles)

}  // namespace ZVK::Shared
