#include "modes/tower/TowerDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"

namespace ZVK {

void TowerDataManager::GetTowerData(Callback<> onPrepareDataDone, Callback<const BaseResponse&> onPrepareDataFailed) {
    _askers.push_back({std::move(onPrepareDataDone), std::move(onPrepareDataFailed)});
    if (_towerRequestManager->GetData.IsRequesting()) return;
    _towerRequestManager->GetData({_playerDataManager->PlayerId()}, On([this](std::shared_ptr<TowerGetResponse> reply) {
        auto askers = std::exchange(_askers, {});
        if (!reply->IsSuccess) {
            for (const Asker& asker : askers) asker.Failed(*reply);
            Log::Error("Get Tower Data Request Failed : {} (Code {})", reply->ErrorDesc, reply->ErrorCode);
            return;
        }
        _towerFloorList.assign(reply->Tower.begin(), reply->Tower.end());
        MaximumFloorIndex = reply->FloorCap - 1;
        OnRequestSuccess(reply->PlayerData);
        for (const Asker& asker : askers) asker.Done();
    }));
}

void TowerDataManager::OnRequestSuccess(const std::optional<Shared::PlayerTower>& player) {
    if (player) _playerTower = *player;
    UpdateTowerData();
}

void TowerDataManager::UpdateTowerData() {
    EventName = "Tower";
    UniversalTowerSytle = TowerDataConstant::Water;
    TowerIsCompleted = _playerTower.Floor > MaximumFloorIndex;
    CurrentFloorIndex = std::min(_playerTower.Floor, MaximumFloorIndex);
    NearestChestNumber = GetNearestChestFloorNumber();
    CurrentRewards = GetCurrentFloorRewards();
    RememberCompletion(StandardTower, std::nullopt);
}

}  // namespace ZVK
