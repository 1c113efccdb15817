#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/ItemRequests.h"
#include "data/requests/PlayerRequests.h"
#include "integrations/analytics/AnalyticDataManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void PlayerDataManager::SellBag(const std::string& itemId, int amount, Answer<SellBagResponse> done) {
    _playerRequests->SellBag({PlayerId(), itemId, amount}, After<SellBagResponse>([this, itemId, amount](const auto&) {
        RemoveItems(itemId, amount);
        if (const ItemEquipment* item = _items->GetItemEquipment(itemId))
            AddCurrencies(CurrencyType::Gold, amount * item->SellPrice);
    }, std::move(done)));
}

void PlayerDataManager::UseItem(const std::string& itemId, int useAmount, Answer<UseItemResponse> done) {
    constexpr int ShardsOfAHero = 50;
    auto apply = [this, itemId, useAmount](const UseItemResponse& reply) {
        for (const auto& reward : RewardsOf(reply)) {
            auto won = dynamic_cast<const HeroRewardItem*>(reward.get());
            const Hero::HeroFrontData* hero =
                won && won->Hero ? _heroes->TryGetHeroFrontData(won->Hero->HeroId) : nullptr;
            if (hero) _analytics->TrackHeroModify_Shard(NameForAnalytics(*hero));
        }
        UpdatePlayerRewardData(RewardsOf(reply));
        RemoveItems(itemId, Item::IsShard(itemId) ? useAmount * ShardsOfAHero : useAmount);
    };
    _playerRequests->UseItem({PlayerId(), itemId, useAmount}, After<UseItemResponse>(apply, std::move(done)));
}

void PlayerDataManager::Open(const std::string& itemId, int amount, Answer<OpenLootboxResponse> done) {
    _playerRequests->Open({PlayerId(), itemId, amount},
        After<OpenLootboxResponse>([this, itemId, amount](const auto& reply) {
        RemoveItems(itemId, amount);
        if (!RewardsOf(reply).empty()) AddRewards(RewardsOf(reply));
    }, std::move(done)));
}

void PlayerDataManager::MarkAsRead(const std::string& identifier) {
    _playerRequests->ReadItem({PlayerId(), identifier}, {});
}

void PlayerDataManager::SortInventory() {
    auto& items = _player->Inventory.Items;
    std::vector<std::pair<std::string, int32_t>> sorted(items.begin(), items.end());
    std::ranges::sort(sorted);
    items.clear();
    for (auto& [id, count] : sorted) items[id] = count;
}

// ---- Mudras

void PlayerDataManager::LoadPlayerMudras() {
    _mudraRequests->GetPlayerMudra({PlayerId()}, {this, [this](std::shared_ptr<GetPlayerMudrasResponse> reply) {
        if (!reply->IsSuccess) return;
        _mudras.clear();
        for (const auto& mudra : reply->Mudras) SetMudraToDetail(mudra, mudra->HeroRosterId);
        _signalManager->Fire(PlayerMudraLoadedSignal());
    }});
}

std::shared_ptr<PlayerMudraModel> PlayerDataManager::GetMudra(std::string_view rosterId) const {
    return _mudras.ValueOr(rosterId, nullptr);
}

void PlayerDataManager::SetMudraToDetail(std::shared_ptr<PlayerMudraModel> mudra, const std::string& rosterId) {
    if (auto* detail = HeroFrontDetails.Find(rosterId))
        _equiper->EquipMudra(**detail, Item::ToMudraBattleStats(*mudra));
    _mudras[rosterId] = std::move(mudra);
}

void PlayerDataManager::UnlockMudra(const std::string& rosterId, Answer<UnlockMudraResponse> done) {
    _mudraRequests->Unlock({PlayerId(), rosterId}, AfterMudraChange(rosterId, std::move(done)));
}

void PlayerDataManager::LevelupMudra(const std::string& rosterId, bool keepStatus, Answer<LevelupMudraResponse> done) {
    _mudraRequests->LevelUp({PlayerId(), rosterId, keepStatus}, AfterMudraChange(rosterId, std::move(done)));
}

void PlayerDataManager::UnlockHighMudra(const std::string& rosterId, Answer<UnlockHighMudraResponse> done) {
    _mudraRequests->HighMudra({PlayerId(), rosterId}, AfterMudraChange(rosterId, std::move(done)));
}

void PlayerDataManager::RankupMudra(const std::string& rosterId, Answer<RankupMudraResponse> done) {
    _mudraRequests->RankUp({PlayerId(), rosterId}, AfterMudraChange(rosterId, std::move(done)));
}

void PlayerDataManager::RerollMudra(const std::string& rosterId, Answer<RerollMudraResponse> done) {
    _mudraRequests->Reroll({PlayerId(), rosterId}, AfterMudraChange(rosterId, std::move(done)));
}

}  // namespace ZVK
