#include "data/player/PlayerBag.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/Ask.h"
#include "data/requests/ItemRequests.h"
#include "data/requests/PlayerRequests.h"
#include "foundation/RecordRules.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void PlayerBag::SellBag(const std::string& itemId, int amount, Answer<SellBagResponse> done) {
    Ask(
        this, _requests->SellBag, {_player->PlayerId(), itemId, amount},
        [this, itemId, amount](const auto&) {
            _player->RemoveItems(itemId, amount);
            if (const ItemEquipment* item = _items->GetItemEquipment(itemId))
                _player->AddCurrencies(CurrencyType::Gold, amount * item->SellPrice);
        },
        std::move(done));
}

void PlayerBag::UseItem(const std::string& itemId, int useAmount, Answer<UseItemResponse> done) {
    auto apply = [this, itemId, useAmount](const UseItemResponse& reply) {
        for (const auto& reward : RewardsOf(reply)) {
            auto won = dynamic_cast<const HeroRewardItem*>(reward.get());
            const Hero::HeroFrontData* hero =
                won && won->Hero ? _heroes->TryGetHeroFrontData(won->Hero->HeroId) : nullptr;
            if (hero) _analytics->TrackHeroModify_Shard(PlayerHeroes::NameForAnalytics(*hero));
        }
        _player->UpdatePlayerRewardData(RewardsOf(reply));
        _player->RemoveItems(itemId, Item::IsShard(itemId) ? useAmount * ShardsOfAHero : useAmount);
    };
    Ask(this, _requests->UseItem, {_player->PlayerId(), itemId, useAmount}, apply, std::move(done));
}

void PlayerBag::Open(const std::string& itemId, int amount, Answer<OpenLootboxResponse> done) {
    Ask(
        this, _requests->Open, {_player->PlayerId(), itemId, amount},
        [this, itemId, amount](const auto& reply) {
            _player->RemoveItems(itemId, amount);
            if (!RewardsOf(reply).empty()) _player->AddRewards(RewardsOf(reply));
        },
        std::move(done));
}

void PlayerBag::MarkAsRead(const std::string& identifier) {
    _requests->ReadItem({_player->PlayerId(), identifier}, {});
}

void PlayerBag::SortInventory() {
    auto& items = _player->Player().Inventory.Items;
    std::vector<std::pair<std::string, int32_t>> sorted(items.begin(), items.end());
    std::ranges::sort(sorted);
    items.clear();
    for (auto& [id, count] : sorted) items[id] = count;
}

// ---- Mudras

void PlayerBag::LoadPlayerMudras() {
    _mudraRequests->GetPlayerMudra({_player->PlayerId()}, On([this](std::shared_ptr<GetPlayerMudrasResponse> reply) {
        if (!reply->IsSuccess) return;
        _mudras.clear();
        for (const auto& mudra : reply->Mudras) SetMudraToDetail(mudra, mudra->HeroRosterId);
        _signalManager->Fire(PlayerMudraLoadedSignal());
    }));
}

std::shared_ptr<PlayerMudraModel> PlayerBag::GetMudra(std::string_view rosterId) const {
    return _mudras.ValueOr(rosterId, nullptr);
}

void PlayerBag::SetMudraToDetail(std::shared_ptr<PlayerMudraModel> mudra, const std::string& rosterId) {
    if (auto* detail = _playerHeroes->HeroFrontDetails.Find(rosterId))
        _equiper->EquipMudra(**detail, Item::ToMudraBattleStats(*mudra));
    _mudras[rosterId] = std::move(mudra);
}

auto PlayerBag::TakeMudraOf(const std::string& rosterId) {
    return [this, rosterId](const auto& reply) {
        if (!PaymentOf(reply).empty()) _player->AddRewards(PaymentOf(reply));
        if (reply.PlayerMudra) SetMudraToDetail(reply.PlayerMudra, rosterId);
    };
}

void PlayerBag::UnlockMudra(const std::string& rosterId, Answer<UnlockMudraResponse> done) {
    Ask(this, _mudraRequests->Unlock, {_player->PlayerId(), rosterId}, TakeMudraOf(rosterId), std::move(done));
}

void PlayerBag::LevelupMudra(const std::string& rosterId, bool keepStatus, Answer<LevelupMudraResponse> done) {
    Ask(this, _mudraRequests->LevelUp, {_player->PlayerId(), rosterId, keepStatus}, TakeMudraOf(rosterId),
        std::move(done));
}

void PlayerBag::UnlockHighMudra(const std::string& rosterId, Answer<UnlockHighMudraResponse> done) {
    Ask(this, _mudraRequests->HighMudra, {_player->PlayerId(), rosterId}, TakeMudraOf(rosterId), std::move(done));
}

void PlayerBag::RankupMudra(const std::string& rosterId, Answer<RankupMudraResponse> done) {
    Ask(this, _mudraRequests->RankUp, {_player->PlayerId(), rosterId}, TakeMudraOf(rosterId), std::move(done));
}

void PlayerBag::RerollMudra(const std::string& rosterId, Answer<RerollMudraResponse> done) {
    Ask(this, _mudraRequests->Reroll, {_player->PlayerId(), rosterId}, TakeMudraOf(rosterId), std::move(done));
}

}  // namespace ZVK
