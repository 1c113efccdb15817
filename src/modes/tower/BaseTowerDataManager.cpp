#include "modes/tower/BaseTowerDataManager.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"
#include "modes/dungeon/DungeonDataManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

const HeroTowerNPC* SomebodyAt(const std::shared_ptr<HeroTowerNPC>& place) {
    return place && IsSomebody(place->HeroId) ? place.get() : nullptr;
}

BaseTowerDataManager::Floor BaseTowerDataManager::GetFloorData(int floorNumber) const {
    auto found = std::ranges::find(_towerFloorList, floorNumber, [](const Floor& floor) { return floor->Floor; });
    if (found != _towerFloorList.end()) return *found;
    Log::Error("Floor {} Null", floorNumber);
    return nullptr;
}

int BaseTowerDataManager::GetNearestChestFloorNumber() const {
    constexpr int TooNear = 3;
    int nearest = -1;
    for (const Floor& floor : _towerFloorList)
        if (IsChestFloor(floor.get()) && floor->Floor >= CurrentFloorNumber() + TooNear &&
            floor->Floor <= MaximumFloorNumber() && (nearest < 0 || floor->Floor < nearest))
            nearest = floor->Floor;
    return nearest;
}

BaseTowerDataManager::Enemies BaseTowerDataManager::GetEnemiesOnFloor(int floorNumber) const {
    if (Floor floor = GetFloorData(floorNumber)) return floor->Enemies;
    Log::Error("Floor With Number {} Null", floorNumber);
    return {};
}

int BaseTowerDataManager::GetEnemiesCombatPoint(const Enemies& enemies) const {
    int total = 0;
    for (const auto& place : enemies)
        if (const HeroTowerNPC* enemy = SomebodyAt(place))
            if (auto detail = _frontDetailBuilder->Build(enemy->HeroId, enemy->Level)) {
                Battle::HeroStatMultiplier strength{enemy->HealthModifier, enemy->AttackModifier};
                Battle::BattleStat stat = detail->HeroDetail->BattleStat.Copy(strength);
                total += Battle::GetRating(stat);
            }
    return total;
}

const Hero::HeroFrontData* BaseTowerDataManager::GetBossHeroDataOnFloor(int floorNumber) const {
    Floor floor = GetFloorData(floorNumber);
    if (_dungeonDataManager->CurrentActiveEventId.empty() && IsChestFloor(floor.get())) return nullptr;
    Enemies enemies = floor ? floor->Enemies : Enemies();
    for (const auto& place : enemies)
        if (const HeroTowerNPC* enemy = SomebodyAt(place))
            if (auto hero = _heroDataLibrary->TryGetHeroFrontData(enemy->HeroId)) return hero;
    if (floor && floor->Type == TowerType::Battle && std::ranges::none_of(enemies, SomebodyAt))
        Log::Error("Floor {} Enemies Null", floorNumber);
    return nullptr;
}

BaseTowerDataManager::Rewards BaseTowerDataManager::GetRewardsOnFloor(int floorNumber) const {
    if (Floor floor = GetFloorData(floorNumber)) return floor->Reward.Rewards;
    Log::Error("Floor With Number {} Null", floorNumber);
    return {};
}

void BaseTowerDataManager::ClaimRewards() {
    for (const auto& reward : std::exchange(CurrentRewards, {})) _playerDataManager->AddReward(reward);
}

// Each player has his own key, with the moment up to which it counts.
static std::string CompletionKey(const PlayerDataManager& player, std::string_view place) {
    return "CompletedPlace_" + player.PlayerId() + "_" + std::string(place);
}

void BaseTowerDataManager::RememberCompletion(std::string_view place, std::optional<TimeSpan> timeLeft) const {
    DateTime end = !TowerIsCompleted ? DateTime() : timeLeft ? _clock->UtcNow() + *timeLeft : DateTime::Max();
    _settings->SetText(CompletionKey(*_playerDataManager, place), end.ToText());
}

bool BaseTowerDataManager::WasCompleted(std::string_view place) const {
    auto end = DateTime::Parse(_settings->GetText(CompletionKey(*_playerDataManager, place)));
    return end && *end > _clock->UtcNow();
}

int BaseTowerDataManager::GetBattleStage() const {
    if (CustomBattleStage > 0) return CustomBattleStage;
    if (UniversalTowerSytle == TowerDataConstant::Moon) return 9;
    return UniversalTowerSytle == TowerDataConstant::Hotel ? 3 : 7;
}

}  // namespace ZVK
