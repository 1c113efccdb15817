#include "items/BlacksmithDataManager.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/ItemRequests.h"
#include "engine/Log.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;
using Hero::EquipSlotType;

void BlacksmithDataManager::Initialize() {
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &BlacksmithDataManager::GetSmithyCostData, Retroactive);
}

void BlacksmithDataManager::GetSmithyCostData() {
    _requestManager->GetAllTierCost(On([this](std::shared_ptr<BlacksmithGetAllTierCostResponse> reply) {
        if (!reply->IsSuccess) return;
        _tiers = reply->Costs;
        for (const auto& [id, item] : _items->ItemDataDict())
            if (auto piece = dynamic_cast<const ItemEquipment*>(item.get()); piece && IsCraftable(*piece))
                _craftable.push_back(piece);
        _isValidated = true;
        _signalManager->Fire(BlacksmithLoadedSignal());
    }));
}

bool BlacksmithDataManager::IsCraftable(const ItemEquipment& piece) const {
    int rarity = piece.Rarity;
    bool isSpecial = rarity <= SpecialRarityStartingNumber;
    if (!isSpecial && (rarity < MinimumCraftRarity || rarity > MaximumCraftRarity)) return false;
    return std::ranges::count(_tiers, rarity, &BlacksmithModel::Tier) && GetMaterial(piece);
}

std::vector<const ItemEquipment*> BlacksmithDataManager::GetCraftableItemEquipment(EquipSlotType slot) const {
    std::vector<const ItemEquipment*> pieces;
    std::ranges::copy_if(
        _craftable, std::back_inserter(pieces), [slot](auto piece) { return piece->EquipSlot == slot; });
    std::ranges::stable_partition(pieces, [](auto piece) { return piece->Rarity >= 0; });
    return pieces;
}

const ItemEquipment* BlacksmithDataManager::GetCraftableItemEquipment(std::string_view itemId) const {
    auto found = std::ranges::find(_craftable, itemId, &ItemEquipment::ItemId);
    if (found != _craftable.end()) return *found;
    if (const ItemEquipment* piece = _items->GetItemEquipment(itemId))
        Log::Warning("Equipment With ItemId {} Rarity {} Is Not Craftable", itemId, piece->Rarity);
    else
        Log::Error("Equipment With ItemId {} Null", itemId);
    return nullptr;
}

const ItemEquipment* BlacksmithDataManager::GetMaterial(const ItemEquipment& piece) const {
    return _items->GetItemEquipment(piece.EquipSlot, MaterialRarity(piece.Rarity));
}

int BlacksmithDataManager::GetCraftMaterialRequirementAmount(int rarity) const {
    auto tier = std::ranges::find(_tiers, rarity, &BlacksmithModel::Tier);
    if (tier != _tiers.end()) return (*tier)->RequiredAmount;
    Log::Warning("GetCraftMaterialRequirementAmount | Craft Target Rarity of {} Not Found", rarity);
    return 9999;
}

int BlacksmithDataManager::GetSmithyCost(int rarity) const {
    // Of several rows, the last one holds.
    auto tier = std::find_if(_tiers.rbegin(), _tiers.rend(), [rarity](const auto& row) { return row->Tier == rarity; });
    if (tier != _tiers.rend()) return (*tier)->Cost;
    Log::Error("Blacksmith Model Doesn't Contain Equipment Rarity {}", rarity);
    return -1;
}

int BlacksmithDataManager::GetItemEquipmentCount(EquipSlotType slot, int rarity) const {
    const ItemEquipment* piece = _items->GetItemEquipment(slot, rarity);
    return piece ? _player->GetItemCount(piece->ItemId) : 0;
}

void BlacksmithDataManager::Craft(int count, Answer<BlacksmithCraftResponse> done) {
    const ItemEquipment* goal = CurrentTargetCraftItemEquipment;
    if (!goal || !GetCraftableItemEquipment(goal->ItemId)) return;
    int used = GetCraftMaterialRequirementAmount(goal->Rarity) * count, price = GetTotalSmithCost(count);
    auto take = [=, this, material = GetMaterial(*goal)](std::shared_ptr<BlacksmithCraftResponse> reply) {
        if (reply->IsSuccess) {
            LastCraftAmount = count;
            _player->AddItems(goal->ItemId, count);
            _player->RemoveItems(material->ItemId, used);
            _player->RemoveCurrencies(CurrencyTypeNeeded, price);
        }
        done(reply);
    };
    _requestManager->Craft({_player->PlayerId(), goal->ItemId, count}, On(take));
}

}  // namespace ZVK
