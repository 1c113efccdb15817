#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "integrations/analytics/Economy.h"
#include "records/Dungeons.h"

// What is told of the dungeons that events open.

namespace ZVK::Dungeon {

// Those that are open now: the dungeon's id, by the id of the event that opens it.
struct AvailableDungeonLoadedEvent : ISignal {
    Dictionary<std::string, std::string> DungeonEventPairs;
};
struct NoAvailableDungeonEvent : AvailableDungeonLoadedEvent {
    static const std::shared_ptr<const NoAvailableDungeonEvent>& Instance();
};

using PlayerRecord = std::shared_ptr<const Shared::PlayerDungeonEventDataModel>;

// How analytics names a player's dungeon; empty for none.
std::string PlayerDungeonToDungeonId(const Shared::PlayerDungeonEventDataModel* player);

struct PlayerEnterDungeonEvent : ISignal {
    std::shared_ptr<const Shared::DungeonDataModel> Dungeon;
    PlayerRecord PlayerDungeon;
};

// A chest was opened, or a battle fought.
struct PlayerCompleteRoomEvent : ISignal {
    PlayerCompleteRoomEvent(std::string roomId, PlayerRecord player)
        : _roomId(std::move(roomId)), _playerDungeon(std::move(player)) {}
    virtual const std::string& RoomId() const { return _roomId; }
    virtual const PlayerRecord& PlayerDungeon() const { return _playerDungeon; }

private:
    std::string _roomId;
    PlayerRecord _playerDungeon;
};
struct PlayerCompleteBattleRoomEvent : PlayerCompleteRoomEvent {
    using PlayerCompleteRoomEvent::PlayerCompleteRoomEvent;
    bool IsWin = false;
    int Rating = 0;  // of the party
    std::vector<std::shared_ptr<Hero::HeroFrontDetail>> Formation;
    TrackAnalyticSignal ToEvent() const;
};

EARNED_SIGNAL(DungeonRewardAnalyticSignal, "Dungeon");

}  // namespace ZVK::Dungeon
