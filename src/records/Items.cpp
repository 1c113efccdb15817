#include "records/Items.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(ItemRecords, ItemDataModel, ClassBonus, ItemEquipment, StatusModifierFilter, StatusModifier,
    EquipmentSetDataModel, ItemSkinInfo, SkinAssetInfo, SkinIcon, SkinSprite, SkinVisualData, SkinIllustrationInfo,
    SkinLore, SkinTier, ItemSkin, LootboxContent, ItemLootbox, CurrencyItem, ItemSpecialInfo, ItemSeriesInfo,
    ItemSpecial, ItemUnlockHighMudra, AvatarDataModel, FrameDataModel, ItemFriendPoint, ChestContent, EquipmentContent,
    ShardChestContent, PassiveIncomeWorthContent, ChestDataModel, BlacksmithModel, PlayerReadStatusItemDataModel,
    NewFriendReadStatus, NewFriendRequestReadStatus)

}  // namespace ZVK::Shared
