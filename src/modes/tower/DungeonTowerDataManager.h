#pragma once

#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/BaseTowerDataManager.h"

namespace ZVK {

// The entered dungeon as a tower: its rooms are the floors, in the order in which one comes through them.
class DungeonTowerDataManager : public BaseTowerDataManager {
public:
    static constexpr int MAX_ROOM_COUNT = 500;
    static constexpr const char* DEFAULT_DUNGEON_STYLE = TowerDataConstant::Moon;
    using ItemUpdates = std::vector<Shared::DungeonItemUpdate>;

    const std::string& CurrentEventId() const { return _dungeonDataManager->CurrentActiveEventId; }
    bool FirstTimerInCurrentEventId() const { return _dungeonDataManager->FirstTimerInActiveEventId; }
    const Shared::ItemHighlightInfo* ItemHighLightInfo() const {
        return _dungeonDataManager->GetDungeonItemHighlightInfo(CurrentEventId());
    }
    std::optional<TimeSpan> CurrentEventTimeLeft() const {
        return _dungeonDataManager->GetDungeonEventTimeLeft(CurrentEventId());
    }
    const Shared::DungeonRoom* CurrentDungeonRoom() const {
        return _dungeonDataManager->GetCurrentActiveEventDungeonRoom();
    }

    // False for a dungeon without rooms, which can't be shown.
    bool UpdateDungeonTowerData(Dungeon::PlayerRecord playerDungeon, Dungeon::DungeonRecord dungeon);
    bool UpdateDungeonTowerData(Dungeon::PlayerRecord playerDungeon) {
        return UpdateDungeonTowerData(std::move(playerDungeon), ActiveDungeon);
    }
    std::vector<Floor> CreateTowerFloorList(const Shared::DungeonDataModel* dungeon) const;
    const Shared::DungeonRoom* GetDungeonRoom(std::string_view roomId) const;  // of those that are floors, or null
    ItemUpdates GetRoomDungeonItemRewards(const Shared::DungeonRoom* room) const {
        return room ? GetRoomDungeonItemRewards(room->RoomId) : ItemUpdates();
    }
    ItemUpdates GetRoomDungeonItemRewards(std::string_view roomId) const { return _roomRewards.ValueOr(roomId, {}); }
    // The server's reply has credited them, also when the player has left before it came.
    void ClaimRewards() override { CurrentRewards.clear(); }
    void GetDungeonBanner(bool isGettingSecondaryBanner, Callback<Sprite> done) {
        _dungeonDataManager->GetDungeonBanner(CurrentEventId(), isGettingSecondaryBanner, std::move(done));
    }

    Dungeon::PlayerRecord ActivePlayerDungeon;
    Dungeon::DungeonRecord ActiveDungeon;

private:
    using Rooms = std::vector<std::shared_ptr<const Shared::DungeonRoom>>;
    static Rooms WalkThrough(const Shared::DungeonDataModel* dungeon);
    std::vector<Floor> ToFloors(const Rooms& rooms) const;
    int ProgressIndex() const;
    int BattleBackground(const Shared::DungeonRoom& room) const;

    Rooms _rooms;
    Dictionary<std::string, ItemUpdates> _roomRewards;  // by room
};

}  // namespace ZVK
