#pragma once

#include "data/requests/Endpoint.h"
#include "records/ItemMessages.h"
#include "records/PlayerMessages.h"

namespace ZVK {

class AnalyticDataManager;
struct MudraRequestManager;
class PlayerDataManager;
class PlayerHeroes;
struct PlayerRequestManager;

namespace Hero {
class FrontDetailEquiper;
class HeroDataLibrary;
}  // namespace Hero
namespace Item {
class ItemDataLibrary;
}

// What the player does with items and crates, and the mudras of the heroes. How many there are of each item, the
// player's state counts.
class PlayerBag : public Service {
public:
    void SellBag(const std::string& itemId, int amount, Answer<SellBagResponse> done);
    void UseItem(const std::string& itemId, int useAmount, Answer<UseItemResponse> done);
    void Open(const std::string& itemId, int amount, Answer<OpenLootboxResponse> done);
    void MarkAsRead(const std::string& identifier);
    void SortInventory();

    void LoadPlayerMudras();
    // Null when the hero has none.
    std::shared_ptr<Shared::PlayerMudraModel> GetMudra(std::string_view rosterId) const;
    void UnlockMudra(const std::string& rosterId, Answer<UnlockMudraResponse> done);
    void LevelupMudra(const std::string& rosterId, bool keepStatus, Answer<LevelupMudraResponse> done);
    void UnlockHighMudra(const std::string& rosterId, Answer<UnlockHighMudraResponse> done);
    void RankupMudra(const std::string& rosterId, Answer<RankupMudraResponse> done);
    void RerollMudra(const std::string& rosterId, Answer<RerollMudraResponse> done);
    void SetMudraToDetail(std::shared_ptr<Shared::PlayerMudraModel> mudra, const std::string& rosterId);

private:
    auto TakeMudraOf(const std::string& rosterId);  // what to do with a changed one

    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerRequestManager> _requests;
    Inject<MudraRequestManager> _mudraRequests;
    Inject<Item::ItemDataLibrary> _items;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<Hero::FrontDetailEquiper> _equiper;
    Inject<AnalyticDataManager> _analytics;
    Inject<SignalManager> _signalManager;

    Dictionary<std::string, std::shared_ptr<Shared::PlayerMudraModel>> _mudras;  // by roster id
};

}  // namespace ZVK
