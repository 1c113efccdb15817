#pragma once

#include "modes/tower/BaseTowerDataManager.h"
#include "records/Player.h"

namespace ZVK {

struct TowerRequestManager;
namespace HttpRequest {
struct BaseResponse;
}

// The tower that stays for ever.
class TowerDataManager : public BaseTowerDataManager {
public:
    // Whoever asks while a request runs gets its answer.
    void GetTowerData(Callback<> onPrepareDataDone, Callback<const HttpRequest::BaseResponse&> onPrepareDataFailed);
    void UpdateTowerData();  // from the player's record
    void OnBattleRequestSuccess(const std::optional<Shared::PlayerTower>& player) { OnRequestSuccess(player); }
    void OnEventRequestSuccess(const std::optional<Shared::PlayerTower>& player) { OnRequestSuccess(player); }
    void OnRequestSuccess(const std::optional<Shared::PlayerTower>& player);

private:
    Inject<TowerRequestManager> _towerRequestManager;
    Shared::PlayerTower _playerTower;
    struct Asker {
        Callback<> Done;
        Callback<const HttpRequest::BaseResponse&> Failed;
    };
    std::vector<Asker> _askers;
};

}  // namespace ZVK
