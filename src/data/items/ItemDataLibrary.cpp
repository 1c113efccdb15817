#include "data/items/ItemDataLibrary.h"

#include "data/requests/ItemRequests.h"
#include "engine/Log.h"
#include "records/Store.h"

#include <algorithm>

namespace ZVK::Item {

using namespace Shared;
using Hero::EquipSlotType;
using Hero::StatType;

void ItemDataLibrary::Initialize() {
    _signalManager->SubscribeOnce<MasterDataVersionCheckedSignal>(this, &ItemDataLibrary::LoadItems, Retroactive);
}

void ItemDataLibrary::LoadItems() {
    _requestManager->GetItems(On([this](auto reply) {
        if (!reply->IsSuccess) return;
        SetItems(reply->Items);
        LoadSets();
    }));
}

void ItemDataLibrary::LoadSets() {
    _requestManager->GetEquipSet(On([this](auto reply) {
        if (!reply->IsSuccess) return;
        SetSets(reply->Sets);
        _signalManager->Fire(ItemDataLoadedSignal());
    }));
}

void ItemDataLibrary::SetItems(const std::vector<std::shared_ptr<ItemDataModel>>& items) {
    for (const auto& item : items) {
        _items[item->ItemId] = item;
        auto skin = std::dynamic_pointer_cast<const ItemSkin>(item);
        if (!skin) continue;
        if (_skins.Contains(skin->ItemId))
            Log::Error("Duplicate Skin ItemId {}", skin->ItemId);
        else
            _skins[skin->ItemId] = skin;
    }
}

void ItemDataLibrary::SetSets(const std::vector<std::shared_ptr<EquipmentSetDataModel>>& sets) {
    for (const auto& set : sets) _sets[set->SetId] = set;
}

const ItemDataModel* ItemDataLibrary::GetItemData(std::string_view itemId) const {
    const auto* item = _items.Find(itemId);
    return item ? item->get() : nullptr;
}

const EquipmentSetDataModel* ItemDataLibrary::GetEquipmentSetData(std::string_view setId) const {
    const auto* set = _sets.Find(setId);
    return set ? set->get() : nullptr;
}

const ItemSkin* ItemDataLibrary::GetItemSkinData(std::string_view itemId) const {
    if (const auto* skin = _skins.Find(itemId)) return skin->get();
    Log::Error("Skin ItemId '{}' Not Found!", itemId);
    return nullptr;
}

std::vector<const ItemSkin*> ItemDataLibrary::GetCompatibleSkin(std::string_view heroId) const {
    std::vector<const ItemSkin*> fitting;
    for (const auto& [id, skin] : _skins)
        if (std::ranges::count(skin->EquipableFor, heroId)) fitting.push_back(skin.get());
    return fitting;
}

std::vector<const ItemSubscription*> ItemDataLibrary::GetSubscriptions() const { return All<ItemSubscription>(); }

const ItemUnlockHighMudra* ItemDataLibrary::GetHighMudraUnlockItem(std::string_view heroId) const {
    for (const ItemUnlockHighMudra* item : All<ItemUnlockHighMudra>())
        if (std::ranges::count(item->Unlocks, heroId)) return item;
    return nullptr;
}

const ItemEquipment* ItemDataLibrary::GetItemEquipment(std::string_view itemId) const {
    return dynamic_cast<const ItemEquipment*>(GetItemData(itemId));
}

const ItemEquipment* ItemDataLibrary::GetItemEquipment(EquipSlotType slot, int rarity) const {
    for (const ItemEquipment* item : All<ItemEquipment>())
        if (item->EquipSlot == slot && item->Rarity == rarity) return item;
    Log::Warning("Item Equipment Slot {}, Rarity {} is not Found", NameOf(slot), rarity);
    return nullptr;
}

int ItemDataLibrary::GetEquipmentCount(EquipSlotType slot) const {
    return static_cast<int>(
        std::ranges::count_if(All<ItemEquipment>(), [slot](auto item) { return item->EquipSlot == slot; }));
}

Dictionary<StatType, float> ItemDataLibrary::GetItemStats(std::string_view equipmentId, int multiplier) const {
    const ItemEquipment* item = GetItemEquipment(equipmentId);
    if (!item) return {};
    const Hero::PrimaryStatus& primary = item->PrimaryStatus;
    const Hero::SecondaryStatus& secondary = item->SecondaryStatus;
    auto times = static_cast<float>(multiplier);
    return {{StatType::Health, static_cast<float>(primary.Health * multiplier)},
        {StatType::Attack, static_cast<float>(primary.Attack * multiplier)},
        {StatType::Defense, static_cast<float>(primary.Defense * multiplier)},
        {StatType::Speed, static_cast<float>(primary.Speed * multiplier)}, {StatType::Astral, primary.Astral * times},
        {StatType::Block, secondary.Block * times}, {StatType::Critical, secondary.CriticalRate * times},
        {StatType::CriticalDamage, secondary.CriticalDamage * times},
        {StatType::SkillDamage, secondary.SkillDamage * times}};
}

Dictionary<StatType, float> ItemDataLibrary::GetSpecializedItemStat(
    EquipSlotType slot, std::string_view equipmentId) const {
    Dictionary<StatType, float> given;
    const ItemEquipment* item = GetItemEquipment(equipmentId);
    if (!item || item->EquipSlot != slot) return given;
    for (const auto& [stat, value] : GetItemStats(equipmentId))
        if (value != 0) given[stat] = value;
    return given;
}

}  // namespace ZVK::Item
