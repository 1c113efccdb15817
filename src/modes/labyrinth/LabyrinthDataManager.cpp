#include "modes/labyrinth/LabyrinthDataManager.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"
#include "foundation/GameClock.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "simulation/BattleInfo.h"
#include "simulation/Exploration.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

constexpr int MaxFloors = 3, MaxRooms = 11, MaxFetches = 3;

bool IsFoughtFor(LabyrinthRoomType type) {
    using enum LabyrinthRoomType;
    return type == None || type == Battle || type == BossBattle || type == Challenge;
}

}  // namespace

void LabyrinthDataManager::Initialize() {
    // A purse that was loaded holds all that the server has given.
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] { _isRewardDue = false; });
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] {
        _isRewardDue = false;
        if (!LabyrinthPlayerModel || LabyrinthPlayerModel->PlayerId == _playerDataManager->PlayerId()) return;
        LabyrinthModel = nullptr;
        LabyrinthPlayerModel = nullptr;
    });
}

// ---- What the server answered

void LabyrinthDataManager::SetLabyrinthData(
    const LabyrinthDataResponse& dataResponse, LabyrinthController& labyrinthController) {
    _controller = &labyrinthController;
    LabyrinthModel = dataResponse.LabyrinthData;
    SetLabyrinthLayoutData();
    Take(dataResponse.PlayerData);
}

void LabyrinthDataManager::NoteLabyrinth(const LabyrinthDataResponse& dataResponse) {
    LabyrinthModel = dataResponse.LabyrinthData;
    LabyrinthPlayerModel = dataResponse.PlayerData;
    SetLabyrinthLayoutData();
}

void LabyrinthDataManager::SetLabyrinthLayoutData() {
    MaxFloorIndex = 0;
    _bossDoorValueList.clear();
    _floorMaxRoomIndexList.clear();
    _bossRoomIndexDict.clear();
    if (!LabyrinthModel) return;
    MaxFloorIndex = static_cast<int>(LabyrinthModel->Floors.size()) - 1;
    for (int floor = 0; floor <= MaxFloorIndex; ++floor) {
        int rooms = 0;
        for (const LabyrinthRoom& door : LabyrinthModel->Floors[static_cast<size_t>(floor)]) {
            rooms = std::max(rooms, door.RoomNo);
            if (door.RoomType != LabyrinthRoomType::BossBattle) continue;
            _bossDoorValueList.push_back(door.Value);
            _bossRoomIndexDict[floor].insert(door.RoomNo - 1);
        }
        _floorMaxRoomIndexList.push_back(rooms - 1);
    }
}

void LabyrinthDataManager::Take(std::shared_ptr<Shared::LabyrinthPlayerModel> player) {
    if (!player) return;
    LabyrinthPlayerModel = std::move(player);
    UpdateLabyrinthData();
}

void LabyrinthDataManager::TakeWithReward(std::shared_ptr<Shared::LabyrinthPlayerModel> player) {
    _isRewardDue = true;
    Take(std::move(player));
}

void LabyrinthDataManager::Battle(const LabyrinthBattleResponse& reply) {
    ExplorerLevelBeforeBattle = ExplorerLevel();
    PlayerRateBeforeBattle = static_cast<int>(GetStatBoost(ExplorerLevelBeforeBattle, true));
    Take(reply.PlayerData);
}

void LabyrinthDataManager::Elixir(const LabyrinthDataResponse& reply) {
    // A late answer may be about a labyrinth that has shifted.
    if (reply.PlayerData && LabyrinthModel && reply.PlayerData->LabyrinthId == LabyrinthModel->LabyrinthId)
        Take(reply.PlayerData);
}

void LabyrinthDataManager::UpdateLabyrinthData() {
    const int floor = LabyrinthPlayerModel->Floor, room = LabyrinthPlayerModel->Room;
    const auto& route = LabyrinthPlayerModel->Route;
    IsUpdatingData = true;
    CurrentFloorIndex = floor;
    CurrentRoomIndex = room;
    CurrentRoomDoors = GetDoorsInRoom(floor, room);
    CurrentRoomType = GetRoomType(floor, room - 1, GetLastXDoorIndex(1));
    UnfinishedRoomType = LabyrinthRoomType::None;
    int opened = -1;
    if (auto at = static_cast<size_t>(floor); at < route.size() && static_cast<size_t>(room) < route[at].size())
        opened = route[at][static_cast<size_t>(room)];
    HasUnfinishedBusiness = opened >= 0;
    UnfinishedDoorIndex = opened;

    bool isBehind = false;
    if (HasUnfinishedBusiness) {
        UnfinishedRoomType = GetRoomType(floor, room, opened);
        isBehind = !IsFoughtFor(UnfinishedRoomType);
        CurrentRoomType = isBehind ? UnfinishedRoomType : GetRoomType(floor, room - 1, GetLastXDoorIndex(2));
    }
    if (isBehind) {
        UnfinishedDoorIndex = -1;
        if (UnfinishedRoomType == LabyrinthRoomType::Stairs) {
            ++CurrentFloorIndex;
            CurrentRoomIndex = 0;
        } else {
            CurrentRoomDoors = GetDoorsInRoom(floor, ++CurrentRoomIndex);
        }
    }
    MaxRoomIndex = GetMaxRoomIndex(CurrentFloorIndex);

    Place place{LabyrinthPlayerModel->LabyrinthId, floor, room + 1};
    if (place != _rewardPlace) {
        CurrentRoomRewards.clear();
        if (place.LabyrinthId != _rewardPlace.LabyrinthId) CurrentReward.reset();
        _rewardPlace = place;
    }
    SetCurrentRoomRewards(On([this, place, opened, isBehind] {
        IsUpdatingData = false;
        if (isBehind) FindReward(place, opened, {}, 0);
    }));
}

// ---- The way

TimeSpan LabyrinthDataManager::LabyrinthTimeLeft() const {
    return LabyrinthModel ? LabyrinthModel->ResetTime - _clock->UtcNow() : TimeSpan();
}

int LabyrinthDataManager::GetMaxRoomIndex(int floorIndex) const {
    auto at = static_cast<size_t>(floorIndex);
    return floorIndex >= 0 && at < _floorMaxRoomIndexList.size() ? _floorMaxRoomIndexList[at] : 0;
}

int LabyrinthDataManager::GetStairRoomIndex(int floorIndex) const {
    bool isThere = floorIndex >= 0 && static_cast<size_t>(floorIndex) < _floorMaxRoomIndexList.size();
    return isThere ? GetMaxRoomIndex(floorIndex) : -1;
}

std::vector<LabyrinthRoom> LabyrinthDataManager::GetDoorsInRoom(int floorIndex, int roomIndex) const {
    while (floorIndex >= 0 && floorIndex < MaxFloors) {
        if (roomIndex >= MaxRooms) {
            ++floorIndex;
            roomIndex = 0;
        } else if (roomIndex < 0) {
            roomIndex = GetMaxRoomIndex(--floorIndex);
        } else {
            break;
        }
    }
    std::vector<LabyrinthRoom> doors;
    if (LabyrinthModel && floorIndex >= 0 && floorIndex <= std::min(MaxFloorIndex, MaxFloors - 1))
        for (const LabyrinthRoom& door : LabyrinthModel->Floors[static_cast<size_t>(floorIndex)])
            if (door.RoomNo == roomIndex + 1) doors.push_back(door);
    return doors;
}

LabyrinthRoomType LabyrinthDataManager::GetRoomType(int floorIndex, int roomIndex, int doorIndex) const {
    if (MaxFloorIndex < 0) return LabyrinthRoomType::None;
    while (floorIndex >= 0) {
        if (roomIndex < 0 || floorIndex > MaxFloorIndex) {
            roomIndex = GetMaxRoomIndex(--floorIndex);
        } else if (roomIndex > GetMaxRoomIndex(floorIndex) && floorIndex < MaxFloorIndex) {
            ++floorIndex;
            roomIndex = 0;
        } else {
            break;
        }
    }
    if (floorIndex < 0) return LabyrinthRoomType::None;
    for (const LabyrinthRoom& door : GetDoorsInRoom(floorIndex, std::min(roomIndex, GetMaxRoomIndex(floorIndex))))
        if (door.DoorNo == doorIndex) return door.RoomType;
    return LabyrinthRoomType::None;
}

int LabyrinthDataManager::GetLastXDoorIndex(int xValue) const {
    if (!LabyrinthPlayerModel) return -1;
    const auto& route = LabyrinthPlayerModel->Route;
    size_t steps = static_cast<size_t>(std::max(1, xValue));
    for (size_t floor = std::min(route.size(), static_cast<size_t>(CurrentFloorIndex) + 1); floor-- > 0;) {
        if (steps <= route[floor].size()) return route[floor][route[floor].size() - steps];
        steps -= route[floor].size();
    }
    return -1;
}

const LabyrinthRoom* LabyrinthDataManager::GetCurrentRoomDoor(int doorIndex) const {
    auto door = std::ranges::find(CurrentRoomDoors, doorIndex, &LabyrinthRoom::DoorNo);
    return door == CurrentRoomDoors.end() ? nullptr : &*door;
}

LabyrinthRoomType LabyrinthDataManager::GetCurrentRoomDoorType(int doorIndex) const {
    const LabyrinthRoom* door = GetCurrentRoomDoor(doorIndex);
    return door ? door->RoomType : LabyrinthRoomType::None;
}

bool LabyrinthDataManager::IsBossDoor(int doorValue) const { return std::ranges::count(_bossDoorValueList, doorValue); }

std::vector<int> LabyrinthDataManager::GetBossRoomIndex(int floorIndex) const {
    auto rooms = _bossRoomIndexDict.find(floorIndex);
    if (rooms == _bossRoomIndexDict.end()) return {};
    return {rooms->second.begin(), rooms->second.end()};
}

// ---- Heroes and enemies

LabyrinthDataManager::Enemies LabyrinthDataManager::GetEnemiesInDoor(int doorIndex) const {
    if (LabyrinthPlayerModel)
        for (const LabyrinthEnemies& door : LabyrinthPlayerModel->EnemiesInDoors)
            if (door.DoorNo == doorIndex) return door.Enemies;
    return {};
}

Battle::HeroInfoModifier LabyrinthDataManager::GetHeroCondition(std::string_view rosterId) const {
    if (LabyrinthPlayerModel)
        for (const HeroCondition& hero : LabyrinthPlayerModel->HeroesCondition)
            if (hero.RosterId == rosterId) return {hero.HealthRatio, hero.EnergyRatio};
    return {1, static_cast<float>(_battleSettings->EnergyStarting) * 0.01f};
}

LabyrinthDataManager::EnemyConditions LabyrinthDataManager::GetEnemyConditions() const {
    EnemyConditions conditions;
    if (LabyrinthTimeLeft() <= TimeSpan()) return conditions;
    Enemies enemies = GetEnemiesInDoor(UnfinishedDoorIndex);
    for (size_t i = 0; i < std::min(conditions.size(), enemies.size()); ++i)
        if (enemies[i]->HealthRatio > 0) conditions[i] = {enemies[i]->HealthRatio, enemies[i]->EnergyRatio};
    return conditions;
}

int LabyrinthDataManager::ExplorerLevel() const {
    return LabyrinthPlayerModel ? LabyrinthPlayerModel->ExplorerLevel : 0;
}

float LabyrinthDataManager::GetStatBoost(int level, bool returnInPercentage) {
    float boost = ZVK::Battle::ExplorerBoost(level).HealthMultiplier;
    return returnInPercentage ? std::floor(boost * 100.f) : boost;
}

int LabyrinthDataManager::GetEnemiesCombatPoint(const Enemies& enemies, int doorLevel) const {
    int total = 0;
    for (const auto& enemy : enemies) {
        if (!IsWaiting(enemy.get())) continue;
        auto detail = _frontDetailBuilder->Build(enemy->HeroId, enemy->Level);
        if (!detail) continue;
        ZVK::Battle::BattleStat stat = detail->HeroDetail->BattleStat.Copy(ZVK::Battle::ExplorerBoost(doorLevel));
        total += ZVK::Battle::GetRating(stat);
    }
    return total;
}

int LabyrinthDataManager::GetElixirCount() const { return _playerDataManager->GetItemCount(ElixirId); }

void LabyrinthDataManager::DrinkElixir(Callback<bool> done) {
    if (_requests->Elixir.IsRequesting()) return;
    _requests->Elixir({_playerDataManager->PlayerId(), LabyrinthPlayerModel->LabyrinthId},
        On([this, done](std::shared_ptr<LabyrinthDataResponse> reply) {
            if (reply->IsSuccess) {
                _playerDataManager->RemoveItems(ElixirId, 1);
                Elixir(*reply);
            }
            IsRefusalTold = !reply->IsSuccess && HasPopupOfItsOwn(*reply);
            done(reply->IsSuccess);
        }));
}

// ---- Rewards

void LabyrinthDataManager::SetCurrentRoomRewards(Callback<> then) {
    bool isBeyond =
        _rewardPlace.Floor > MaxFloorIndex || _rewardPlace.RoomNumber > GetMaxRoomIndex(_rewardPlace.Floor) + 1;
    // What lies behind a door doesn't change.
    if (isBeyond || !CurrentRoomRewards.empty() || !_controller || _controller->IsRequesting) return then();
    _waiting.push_back(std::move(then));
    if (!_isFetching) GetRoomRewards();
}

void LabyrinthDataManager::GetRoomRewards() {
    _isFetching = true;
    _requests->GetFloorReward({_playerDataManager->PlayerId(), _rewardPlace.Floor, _rewardPlace.RoomNumber},
        On([this, asked = _rewardPlace](std::shared_ptr<LabyrinthFloorRewardResponse> reply) {
            _isFetching = false;
            if (!reply->IsSuccess)
                Log::Error("Room Reward Request Failed : {} (Code {})", reply->ErrorDesc, reply->ErrorCode);
            auto waiting = std::exchange(_waiting, {});
            if (asked != _rewardPlace) {  // the player has gone on, and whoever waits with him
                for (auto& then : waiting) SetCurrentRoomRewards(then);
                return;
            }
            for (const RoomRewardResponseGenerate& door : reply->Reward)
                if (!CurrentRoomRewards.Contains(door.DoorNo)) CurrentRoomRewards[door.DoorNo] = door.Reward;
            for (auto& then : waiting) then();
        }));
}

void LabyrinthDataManager::GetDoorReward(int doorIndex, Callback<const Reward&> onRewardFound, int tryCount) {
    FindReward(_rewardPlace, doorIndex, onRewardFound, tryCount);
}

void LabyrinthDataManager::FindReward(
    const Place& place, int doorIndex, const Callback<const Reward&>& onRewardFound, int tryCount) {
    if (place != _rewardPlace) return onRewardFound({});  // it belongs to a room that was left
    const RewardDataModel* found = CurrentRoomRewards.Find(doorIndex);
    if (found || tryCount >= MaxFetches) {
        CurrentReward = found ? Reward(*found) : Reward();
        return onRewardFound(CurrentReward);
    }
    CurrentRoomRewards.clear();
    IsUpdatingData = true;
    SetCurrentRoomRewards(On([this, place, doorIndex, onRewardFound, tryCount] {
        IsUpdatingData = false;
        FindReward(place, doorIndex, onRewardFound, tryCount + 1);
    }));
}

void LabyrinthDataManager::ClaimReward(Callback<> onRewardClaimed) {
    if (std::exchange(_isRewardDue, false)) {
        if (CurrentReward) {
            std::erase_if(CurrentReward->Rewards, [](const auto& reward) {
                return !dynamic_cast<const CurrencyRewardItem*>(reward.get()) &&
                       !dynamic_cast<const GameItemRewardItem*>(reward.get());
            });
            _playerDataManager->AddRewards(CurrentReward->Rewards);
        } else {
            _playerDataManager->ReloadPlayerData();  // nobody could tell what it was
        }
        CurrentReward.reset();
    }
    onRewardClaimed();
}

void LabyrinthDataManager::ProcessBattleReward(bool isWin, Callback<> onRewardClaimed) {
    if (!isWin) return;
    _isRewardDue = true;
    ClaimReward(std::move(onRewardClaimed));
}

}  // namespace ZVK
