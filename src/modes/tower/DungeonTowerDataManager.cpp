#include "modes/tower/DungeonTowerDataManager.h"

#include "battle/BattleVisuals.h"
#include "engine/Log.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

std::string StyleOf(const DungeonDataModel* dungeon) {
    auto style = dungeon ? GetInfo<DungeonStyleInfo>(dungeon->Info) : nullptr;
    return style ? ToLower(style->Style) : DungeonTowerDataManager::DEFAULT_DUNGEON_STYLE;
}

// What completes a room says what kind of floor it is; the first element that does so counts.
TowerType TypeOf(const DungeonRoom& room) {
    for (const auto& element : room.Elements) {
        if (dynamic_cast<const OpenChestCompletionActivity*>(element.get())) return TowerType::Event;
        if (dynamic_cast<const WinBattleCompletionActivity*>(element.get())) return TowerType::Battle;
    }
    return TowerType::None;
}

BaseTowerDataManager::Enemies EnemiesIn(const DungeonRoom& room) {
    BaseTowerDataManager::Enemies enemies;
    for (const auto& element : room.Elements) {
        auto list = dynamic_cast<const DungeonRoomEnemies*>(element.get());
        if (!list) continue;
        enemies.clear();  // the last list counts
        for (const auto& enemy : list->Enemies) {
            auto& place = enemies.emplace_back(std::make_shared<HeroTowerNPC>());
            if (enemy) static_cast<HeroNPC&>(*place) = *enemy;
        }
    }
    return enemies;
}

}  // namespace

bool DungeonTowerDataManager::UpdateDungeonTowerData(
    Dungeon::PlayerRecord playerDungeon, Dungeon::DungeonRecord dungeon) {
    CustomTowerConstant = ZVK::CustomTowerConstant();
    UniversalTowerSytle = StyleOf(dungeon.get());
    ActivePlayerDungeon = std::move(playerDungeon);
    ActiveDungeon = std::move(dungeon);
    EventName = ActiveDungeon ? ActiveDungeon->DungeonId : "";
    _rooms = WalkThrough(ActiveDungeon.get());
    _towerFloorList = ToFloors(_rooms);
    _roomRewards.clear();
    for (const auto& room : _rooms)
        if (auto rewards = GetInfo<CompletionRewards>(room->Elements); rewards && !_roomRewards.Contains(room->RoomId))
            _roomRewards[room->RoomId] = rewards->DungeonRewards;
    if (_towerFloorList.empty()) return false;

    MaximumFloorIndex = static_cast<int>(_towerFloorList.size()) - 1;
    CurrentFloorIndex = ProgressIndex();
    TowerIsCompleted = CurrentFloorIndex > MaximumFloorIndex;
    if (TowerIsCompleted) --CurrentFloorIndex;
    if (CurrentFloorIndex >= static_cast<int>(_rooms.size())) {
        Log::Error(
            "'CurrentFloorIndex' Value is Bigger Than There Are Rooms in the Dungeon, 'CurrentFloorIndex' Data "
            "Will Be Clamped To Current Room Count\nCheck Room Connections\n");
        CurrentFloorIndex = static_cast<int>(_rooms.size()) - 1;
    }
    NearestChestNumber = GetNearestChestFloorNumber();
    const DungeonRoom& room = *_rooms[static_cast<size_t>(CurrentFloorIndex)];
    _dungeonDataManager->SetCurrentActiveRoomId(room.RoomId);
    CustomBattleStage = BattleBackground(room);
    CurrentRewards = GetCurrentFloorRewards();
    if (!CurrentEventId().empty()) RememberCompletion(CurrentEventId(), CurrentEventTimeLeft());
    return true;
}

// From each room to the first neighbour that wasn't visited. What lies off this path is no floor.
DungeonTowerDataManager::Rooms DungeonTowerDataManager::WalkThrough(const DungeonDataModel* dungeon) {
    Rooms rooms;
    std::string next = dungeon ? dungeon->StarterRoom : "";
    for (int step = 1; !next.empty() && step <= MAX_ROOM_COUNT; ++step) {
        auto found = std::ranges::find(dungeon->Rooms, next, [](const auto& room) { return room->RoomId; });
        if (found == dungeon->Rooms.end()) break;
        rooms.push_back(*found);
        next.clear();
        for (const std::string& id : Dungeon::DungeonDataManager::GetRoomConnections(dungeon, (*found)->RoomId))
            if (next.empty() && std::ranges::none_of(rooms, [&](const auto& room) { return room->RoomId == id; }))
                next = id;
        if (step + 1 == MAX_ROOM_COUNT) Log::Error("Infinite Loop Handler");
    }
    return rooms;
}

std::vector<DungeonTowerDataManager::Floor> DungeonTowerDataManager::ToFloors(const Rooms& rooms) const {
    std::vector<Floor> floors;
    for (size_t i = 0; i < rooms.size(); ++i) {
        auto floor = std::make_shared<TowerModel>();
        floor->Floor = static_cast<int32_t>(i + 1);
        floor->Type = TypeOf(*rooms[i]);
        floor->Enemies = EnemiesIn(*rooms[i]);
        if (auto rewards = GetInfo<CompletionRewards>(rooms[i]->Elements)) floor->Reward.Rewards = rewards->GameRewards;
        if (floor->Type == TowerType::None)
            Log::Error("Dungeon {} RoomId {} Doesn't Have Appropriate Completion Activity",
                ActiveDungeon ? ActiveDungeon->DungeonId : "", rooms[i]->RoomId);
        else
            floors.push_back(floor);
    }
    return floors;
}

std::vector<DungeonTowerDataManager::Floor> DungeonTowerDataManager::CreateTowerFloorList(
    const DungeonDataModel* dungeon) const {
    return ToFloors(WalkThrough(dungeon));
}

int DungeonTowerDataManager::ProgressIndex() const {
    if (!ActivePlayerDungeon) return 0;
    const auto& rooms = ActivePlayerDungeon->RoomProgressions;
    auto unlocked = std::ranges::find(rooms, RoomProgressionStatus::Unlocked, &PlayerDungeonRoomProgression::Status);
    if (unlocked != rooms.end()) return static_cast<int>(unlocked - rooms.begin());
    int behind = 0;
    for (size_t i = 0; i < rooms.size(); ++i)
        if (rooms[i].Status == RoomProgressionStatus::Completed) behind = static_cast<int>(i) + 1;
    return behind;
}

int DungeonTowerDataManager::BattleBackground(const DungeonRoom& room) const {
    int stage = _dungeonDataManager->CurrentActiveDungeonDefaultBattleBackground;
    for (const auto& tag : room.Tags)
        if (auto background = dynamic_cast<const DungeonRoomBattleBackground*>(tag.get()))
            if (int own = Battle::ToBattleBackgroundIndex(background->Background); own != -1) stage = own;
    return stage;
}

const DungeonRoom* DungeonTowerDataManager::GetDungeonRoom(std::string_view roomId) const {
    auto found = std::ranges::find(_rooms, roomId, [](const auto& room) { return room->RoomId; });
    return found == _rooms.end() ? nullptr : found->get();
}

}  // namespace ZVK
