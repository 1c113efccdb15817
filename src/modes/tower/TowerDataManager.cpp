#include "modes/tower/TowerDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"

namespace ZVK {

void TowerDataManager::GetTowerData(Callback<> onPrepareDataDone, Callback<> onPrepareDataFailed) {
    CustomBattleStage = -1;
    _towerRequestManager->GetData({_playerDataManager->PlayerId()},
        {this, [this, onPrepareDataDone, onPrepareDataFailed](std::shared_ptr<TowerGetResponse> reply) {
        if (!reply->IsSuccess) {
            onPrepareDataFailed();
            Log::Error("Get Tower Data Request Failed : {} (Code {})", reply->ErrorDesc, reply->ErrorCode);
            return;
        }
        _towerFloorList.assign(reply->Tower.begin(), reply->Tower.end());
        MaximumFloorIndex = reply->FloorCap - 1;
        OnRequestSuccess(reply->PlayerData);
        onPrepareDataDone();
    }});
}

void TowerDataManager::OnRequestSuccess(const std::optional<Shared::PlayerTower>& player) {
    if (player) _playerTower = *player;
    UpdateTowerData();
}

void TowerDataManager::UpdateTowerData() {
    CustomTowerConstant.reset();
    EventName = "Tower";
    UniversalTowerSytle = TowerDataConstant::Water;
    TowerIsCompleted = _playerTower.Floor > MaximumFloorIndex;
    CurrentFloorIndex = std::min(_playerTower.Floor, MaximumFloorIndex);
    NearestChestNumber = GetNearestChestFloorNumber();
    CurrentRewards = GetCurrentFloorRewards();
}

}  // namespace ZVK
