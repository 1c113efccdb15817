#pragma once

#include "foundation/GameState.h"
#include "foundation/RecordRules.h"
#include "foundation/SignalManager.h"
#include "records/Items.h"

namespace ZVK {

struct ItemRequestManager;

// All items and equipment sets are there.
struct ItemDataLoadedSignal : ISignal {};

}  // namespace ZVK

namespace ZVK::Shared {
struct ItemSubscription;
}

namespace ZVK::Item {

// What the game's items are. Loaded once per run; what it gives out stays for the whole run.
class ItemDataLibrary : public Service, public IInitializable, public IItemCatalogue {
public:
    void Initialize() override;
    bool IsDataReady() const { return !_items.empty(); }
    void SetItems(const std::vector<std::shared_ptr<Shared::ItemDataModel>>& items);
    void SetSets(const std::vector<std::shared_ptr<Shared::EquipmentSetDataModel>>& sets);

    const Dictionary<std::string, std::shared_ptr<Shared::ItemDataModel>>& ItemDataDict() const { return _items; }
    const Dictionary<std::string, std::shared_ptr<Shared::EquipmentSetDataModel>>& SetDataDict() const { return _sets; }

    // All look-ups answer null for what isn't there.
    const Shared::ItemDataModel* GetItemData(std::string_view itemId) const override;
    const Shared::EquipmentSetDataModel* GetEquipmentSetData(std::string_view setId) const;
    // Logs a missing one.
    const Shared::ItemSkin* GetItemSkinData(std::string_view itemId) const;
    std::vector<const Shared::ItemSkin*> GetCompatibleSkin(std::string_view heroId) const;
    std::vector<const Shared::ItemSubscription*> GetSubscriptions() const;
    const Shared::ItemUnlockHighMudra* GetHighMudraUnlockItem(std::string_view heroId) const;

    const Shared::ItemEquipment* GetItemEquipment(std::string_view itemId) const;
    // The first of its tier.
    const Shared::ItemEquipment* GetItemEquipment(Hero::EquipSlotType slot, int rarity) const;
    int GetEquipmentCount(Hero::EquipSlotType slot) const;
    // All nine, zeros included; empty for an unknown id. A multiplier of -1 takes the item off.
    Dictionary<Hero::StatType, float> GetItemStats(std::string_view equipmentId, int multiplier = 1) const;
    // Only what the item really gives, and only in its own slot.
    Dictionary<Hero::StatType, float> GetSpecializedItemStat(
        Hero::EquipSlotType slot, std::string_view equipmentId) const;

private:
    void LoadItems();
    void LoadSets();

    // Every entry of one kind, in the order of the table.
    template <class T>
    std::vector<const T*> All() const {
        std::vector<const T*> all;
        for (const auto& [id, item] : _items)
            if (auto entry = dynamic_cast<const T*>(item.get())) all.push_back(entry);
        return all;
    }

    Inject<ItemRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Dictionary<std::string, std::shared_ptr<Shared::ItemDataModel>> _items;
    Dictionary<std::string, std::shared_ptr<const Shared::ItemSkin>> _skins;
    Dictionary<std::string, std::shared_ptr<Shared::EquipmentSetDataModel>> _sets;
};

}  // namespace ZVK::Item
