#pragma once

#include "records/Rewards.h"
#include "records/Stats.h"

// Items of every kind, and what equipment gives.

namespace ZVK::Shared {

enum class WayOfObtainType {
    MarketPlace,
    AutoBattle,
    Challenge,
    Blacksmith,
    Gems,
    Tavern,
    DailyQuest,
    Altar,
    ArenaStore,
    Guild,
    Tower,
    Casino,
    CasinoNormal,
    CasinoSuper,
    EventRaid,
    BraveTrial,
    BraveTrialStore,
    ProphetTree,
    SealLand
};
ENUM_NAMES(WayOfObtainType, MarketPlace, AutoBattle, Challenge, Blacksmith, Gems, Tavern, DailyQuest, Altar, ArenaStore,
    Guild, Tower, Casino, CasinoNormal, CasinoSuper, EventRaid, BraveTrial, BraveTrialStore, ProphetTree, SealLand)

struct ItemDataModel : MongoModelWithFixSharding {
    std::string ItemId;  // those of shards contain "SHA"
    std::string Name, IconId, Description;
    int32_t Rarity = 0;  // of equipment its tier
    std::vector<WayOfObtainType> WayOfObtain;
    RECORD_OF(ItemDataModel, MongoModelWithFixSharding, ItemId, Name, IconId, Description, Rarity, WayOfObtain)

    // Whether the bag never lists it.
    virtual bool IsHidden() const { return false; }
};

struct ClassBonus {
    Hero::HeroClassType Class = Hero::HeroClassType::None;  // the only class that may wear the item; None: every class
    Hero::SecondaryStatus SecondaryStatus;
    float HealthRate = 0, AttackRate = 0, DefenseRate = 0, SpeedRate = 0, Astral = 0;
    RECORD(ClassBonus, Class, SecondaryStatus, HealthRate, AttackRate, DefenseRate, SpeedRate, Astral)
};

struct ItemEquipment : ItemDataModel {
    int32_t Set = 0;  // the number of its equipment set; 0 or less for none
    int32_t SellPrice = 0;
    Hero::EquipSlotType EquipSlot = Hero::EquipSlotType::Weapon;
    Hero::PrimaryStatus PrimaryStatus;
    Hero::SecondaryStatus SecondaryStatus;
    Shared::ClassBonus ClassBonus;
    std::vector<std::string> Ingredient;  // item ids
    int32_t Rating = 0;                   // higher is better when equipment is suggested
    RECORD_OF(ItemEquipment, ItemDataModel, Set, SellPrice, EquipSlot, PrimaryStatus, SecondaryStatus, ClassBonus,
        Ingredient, Rating)
};

struct StatusModifierFilter {
    std::string Name;
    int32_t Value = 0;
    RECORD(StatusModifierFilter, Name, Value)
};
struct StatusModifier {
    Hero::StatusModifierType Status{};  // none when 0
    int32_t Value = 0;
    std::vector<StatusModifierFilter> Filter;
    RECORD(StatusModifier, Status, Value, Filter)
};

struct EquipmentSetDataModel : MongoModelWithFixSharding {
    std::string SetId;  // the text of the equipment's `Set`
    std::string Name, Description;
    StatusModifier Bonus2, Bonus3, Bonus4;  // with so many pieces worn
    RECORD_OF(EquipmentSetDataModel, MongoModelWithFixSharding, SetId, Name, Description, Bonus2, Bonus3, Bonus4)
};

// What a skin consists of, at most one part of each kind.
RECORD_ROOT(ItemSkinInfo);
struct SkinAssetInfo : ItemSkinInfo {
    std::string AssetId;
    RECORD_OF(SkinAssetInfo, ItemSkinInfo, AssetId)
};
RECORD_KIND(SkinIcon, SkinAssetInfo);
RECORD_KIND(SkinSprite, SkinAssetInfo);
RECORD_KIND(SkinVisualData, SkinAssetInfo);  // the model; its asset id finds the skin's `HeroVisualDataModel`
RECORD_KIND(SkinIllustrationInfo, SkinAssetInfo);
struct SkinLore : ItemSkinInfo {
    std::string Lore;
    RECORD_OF(SkinLore, ItemSkinInfo, Lore)
};
struct SkinTier : ItemSkinInfo {
    int32_t Tier = 0;
    RECORD_OF(SkinTier, ItemSkinInfo, Tier)
};

struct ItemSkin : ItemDataModel {
    std::vector<std::string> EquipableFor;  // hero ids
    std::vector<std::shared_ptr<ItemSkinInfo>> SkinInfo;
    RECORD_OF(ItemSkin, ItemDataModel, EquipableFor, SkinInfo)
};

struct LootboxContent {
    float Chance = 0;
    std::vector<std::shared_ptr<RewardItem>> Value;
    RECORD(LootboxContent, Chance, Value)
};
struct ItemLootbox : ItemDataModel {
    std::vector<LootboxContent> Contents;
    int32_t MaxOpen = 0;  // in one use
    RECORD_OF(ItemLootbox, ItemDataModel, Contents, MaxOpen)
};

struct CurrencyItem : ItemDataModel {
    std::string Description2;
    RECORD_OF(CurrencyItem, ItemDataModel, Description2)
};

RECORD_ROOT(ItemSpecialInfo);
struct ItemSeriesInfo : ItemSpecialInfo {
    int32_t SeriesNumber = 0;
    RECORD_OF(ItemSeriesInfo, ItemSpecialInfo, SeriesNumber)
};
struct ItemSpecial : ItemDataModel {
    std::vector<std::shared_ptr<RewardItem>> Rewards;
    std::vector<std::shared_ptr<ItemSpecialInfo>> Info;
    RECORD_OF(ItemSpecial, ItemDataModel, Rewards, Info)
};

struct ItemUnlockHighMudra : ItemDataModel {
    std::vector<std::string> Unlocks;  // hero ids
    RECORD_OF(ItemUnlockHighMudra, ItemDataModel, Unlocks)
    bool IsHidden() const override { return true; }
};
struct AvatarDataModel : ItemDataModel {
    RECORD_OF(AvatarDataModel, ItemDataModel)
    bool IsHidden() const override { return true; }
};
struct FrameDataModel : ItemDataModel {
    RECORD_OF(FrameDataModel, ItemDataModel)
    bool IsHidden() const override { return true; }
};
RECORD_KIND(ItemFriendPoint, ItemDataModel);

RECORD_ROOT(ChestContent);
struct EquipmentContent : ChestContent {
    std::vector<int32_t> Rarities;
    RECORD_OF(EquipmentContent, ChestContent, Rarities)
};
struct ShardChestContent : ChestContent {
    std::string ShardId;
    RECORD_OF(ShardChestContent, ChestContent, ShardId)
};
// As much as that many minutes of passive income bring.
struct PassiveIncomeWorthContent : ChestContent {
    CurrencyType Type = CurrencyType::Gold;
    int32_t MinutesWorth = 0;
    RECORD_OF(PassiveIncomeWorthContent, ChestContent, Type, MinutesWorth)
};
struct ChestDataModel : ItemDataModel {
    std::shared_ptr<ChestContent> Content;
    RECORD_OF(ChestDataModel, ItemDataModel, Content)
};

// What crafting one piece of a tier takes.
struct BlacksmithModel : MongoModelWithFixSharding {
    int32_t Tier = 0;
    int32_t Cost = 0;            // gold
    int32_t RequiredAmount = 0;  // pieces of the next lower tier, for the same slot
    RECORD_OF(BlacksmithModel, MongoModelWithFixSharding, Tier, Cost, RequiredAmount)
};

// Whether the player has seen something new.
struct PlayerReadStatusItemDataModel {
    std::string ItemIdentifier;
    bool IsRead = false;
    RECORD_FAMILY(PlayerReadStatusItemDataModel, ItemIdentifier, IsRead)
};
RECORD_KIND(NewFriendReadStatus, PlayerReadStatusItemDataModel);
RECORD_KIND(NewFriendRequestReadStatus, PlayerReadStatusItemDataModel);

}  // namespace ZVK::Shared
