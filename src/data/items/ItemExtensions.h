#pragma once

#include "data/items/ItemDataLibrary.h"
#include "records/HeroDefinitions.h"

// What screens say about items.

namespace ZVK::Item {

// By which an equipment's picture is found.
const std::string& IconId(const Shared::ItemEquipment& equipment);

// "Equipment", "Skin" and so on, in the player's language. Unknown items count as consumables.
std::string GetItemType(const Shared::ItemDataModel* item);

// A skin's own model, or the default one of the hero; and its illustration, if it has one.
std::string GetVisualAssetId(const Shared::ItemSkin& skin, const Hero::HeroFrontData& hero);
std::string GetIllustAssetId(const Shared::ItemSkin& skin);
// The look of a hero who isn't the player's and wears the skin `itemId`, or none: its illustration before its model.
std::string GetWornAssetId(const ItemDataLibrary& library, std::string_view itemId, const Hero::HeroFrontData& hero);

// The items that a reward names, by id, without those that the table doesn't know. Shards and currencies have no entry
// of their own: they get one that holds only their id.
Dictionary<std::string, std::shared_ptr<const Shared::ItemDataModel>> GetItemsFromRewards(
    const ItemDataLibrary& library, const Shared::RewardDataModel& reward);

// The first bonus that the equipment gives to its class; empty when there is none.
std::string GetClassBonus(const Shared::ItemEquipment& equipment);
std::string GetSetBonus(Hero::StatusModifierType type, int value);

}  // namespace ZVK::Item
