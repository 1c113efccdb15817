#pragma once

#include "data/requests/Endpoint.h"
#include "foundation/SignalManager.h"
#include "records/ItemMessages.h"

namespace ZVK {

struct BlacksmithRequestManager;
class PlayerDataManager;

namespace Item {
class ItemDataLibrary;
}

struct BlacksmithLoadedSignal : ISignal {};

// The smith makes a piece of equipment of several of the next lower rarity for the same slot, for gold. Special pieces,
// whose rarities lie below 0, are counted downwards.
class BlacksmithDataManager : public Service, public IInitializable {
public:
    static constexpr int MinimumCraftRarity = 2, MaximumCraftRarity = 19, SpecialRarityStartingNumber = -1;
    static constexpr Shared::CurrencyType CurrencyTypeNeeded = Shared::CurrencyType::Gold;

    void Initialize() override;
    bool BlacksmithDataValidated() const { return _isValidated; }  // what the smith asks for is known

    // Special pieces last.
    std::vector<const Shared::ItemEquipment*> GetCraftableItemEquipment(Hero::EquipSlotType slot) const;
    // Null, with a line in the log, for what can't be made.
    const Shared::ItemEquipment* GetCraftableItemEquipment(std::string_view itemId) const;
    // What a piece is made of. Null when there is no such equipment.
    const Shared::ItemEquipment* GetMaterial(const Shared::ItemEquipment& piece) const;

    // For one piece of a rarity; 9999 and -1, with a line in the log, when the smith can't make it.
    int GetCraftMaterialRequirementAmount(int rarity) const;
    int GetSmithyCost(int rarity) const;
    // For so many of the piece in hand.
    int GetTotalSmithCost(int count) const { return count * GetSmithyCost(CurrentTargetCraftItemEquipment->Rarity); }
    // How many of them the player has.
    int GetItemEquipmentCount(Hero::EquipSlotType slot, int rarity) const;

    // Makes so many of the piece in hand. Nothing happens without one, or with one that can't be made.
    void Craft(int count, Answer<BlacksmithCraftResponse> done);
    const Shared::ItemEquipment* CurrentTargetCraftItemEquipment = nullptr;
    int LastCraftAmount = -1;  // of the last success

private:
    void GetSmithyCostData();
    bool IsCraftable(const Shared::ItemEquipment& piece) const;

    Inject<SignalManager> _signalManager;
    Inject<BlacksmithRequestManager> _requestManager;
    Inject<PlayerDataManager> _player;
    Inject<Item::ItemDataLibrary> _items;
    std::vector<std::shared_ptr<Shared::BlacksmithModel>> _tiers;
    std::vector<const Shared::ItemEquipment*> _craftable;
    bool _isValidated = false;
};

}  // namespace ZVK
