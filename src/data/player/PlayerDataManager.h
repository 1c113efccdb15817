#pragma once

#include "data/requests/Endpoint.h"
#include "foundation/PlayerSignals.h"
#include "records/PlayerMessages.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class LocalSettingsUtility;
class PlayerBag;
class PlayerHeroes;
class PlayerMemory;
class PlayerOffers;
struct PlayerRequestManager;
class PlayerTasks;

namespace Shared {
struct PlayerFightClubDataModel;
}

// The client's only copy of the player: the server's record, and what the player has of currencies and items. Beside it
// stand `PlayerHeroes`, `PlayerBag`, `PlayerProgress`, `PlayerTasks`, `PlayerOffers` and `PlayerMemory`, each for one
// topic. Every action goes through one of them, or through its feature's own manager: that asks the server, applies the
// reply, and only then tells its caller, also of a refusal, which changes nothing.
class PlayerDataManager : public Service, public IInitializable {
public:
    using Rewards = std::vector<std::shared_ptr<Shared::RewardItem>>;

    // The player is loaded, or created, once the login is checked; all else follows once the catalogues are there.
    void Initialize() override;

    bool IsPlayerDataAvailable() const { return _player != nullptr; }
    Shared::PlayerDataModel& Player() { return *_player; }
    const Shared::PlayerDataModel& Player() const { return *_player; }
    const std::string& PlayerId() const { return _player->PlayerId; }
    std::shared_ptr<Shared::PlayerFightClubDataModel> PlayerFightClub;

    void SetPlayer(std::shared_ptr<Shared::PlayerDataModel> player, PlayerLoadType loadType);
    // Builds anew what is derived from the record.
    void ReloadData();
    void ReloadData(const std::string& playerId, Callback<> done);
    void ReloadData(std::shared_ptr<Shared::PlayerDataModel> player);
    // Fetches the record again and keeps what is built from it, as far as it still holds. In the background, when the
    // player isn't waiting for it.
    void ReloadPlayerData(bool isInBackground = false);

    // Payments are rewards below zero.
    void AddRewards(const Rewards& rewards);
    void AddReward(std::shared_ptr<Shared::RewardItem> reward);
    // The same without a signal. The player's experience counts as a currency here.
    void UpdatePlayerRewardData(const Rewards& rewards);

    const Dictionary<Shared::CurrencyType, int32_t>& Currencies() const { return _player->Currency.Currencies; }
    int GetCurrency(Shared::CurrencyType type) const { return Currencies().ValueOr(type, 0); }
    void SetCurrency(const std::optional<Shared::PlayerCurrency>& currency);
    void AddCurrencies(Shared::CurrencyType type, int amount) { _player->Currency.Currencies[type] += amount; }
    void RemoveCurrencies(Shared::CurrencyType type, int amount);  // down to 0
    bool CheckResourceAvailability(Shared::CurrencyType type, int needed) const { return GetCurrency(type) >= needed; }

    const Dictionary<std::string, int32_t>& InventoryItems() const { return _player->Inventory.Items; }
    int GetItemCount(std::string_view itemId) const { return InventoryItems().ValueOr(itemId, 0); }
    bool HasItem(std::string_view itemId) const { return GetItemCount(itemId) > 0; }
    void AddItems(const std::string& itemId, int amount);
    void RemoveItems(const std::string& itemId, int amount);
    bool CheckResourceAvailability(std::string_view itemId, int needed) const { return GetItemCount(itemId) >= needed; }

private:
    void CreateNewPlayer();
    void GetPlayerData(const std::string& playerId);
    void ShowNoPlayer(const char* popup);
    void InitData();
    void Apply(const Shared::RewardItem& reward);

    Inject<SignalManager> _signalManager;
    Inject<PlayerRequestManager> _requests;
    Inject<PlayerHeroes> _heroes;
    Inject<PlayerBag> _bag;
    Inject<PlayerTasks> _tasks;
    Inject<PlayerOffers> _offers;
    Inject<PlayerMemory> _memory;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<const ExternalUrlPreset> _links;
    Inject<ClientIdentity> _identity;

    std::shared_ptr<Shared::PlayerDataModel> _player;
};

// Fetches the record again when the server finds that the client's is out of date.
class PlayerDataCorrection : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _heroes;
    Inject<PlayerBag> _bag;
    Inject<class Scheduler> _scheduler;
    Inject<Time> _time;
    double _countsUntil = 0;  // each refusal counts for ten seconds, and three at most
};

}  // namespace ZVK
