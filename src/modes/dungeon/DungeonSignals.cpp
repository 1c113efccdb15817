#include "modes/dungeon/DungeonSignals.h"

#include "modes/league/FightClubEvents.h"

namespace ZVK::Dungeon {

const std::shared_ptr<const NoAvailableDungeonEvent>& NoAvailableDungeonEvent::Instance() {
    static const auto instance = std::make_shared<const NoAvailableDungeonEvent>();
    return instance;
}

std::string PlayerDungeonToDungeonId(const Shared::PlayerDungeonEventDataModel* player) {
    return player ? player->DungeonId : "";
}

TrackAnalyticSignal PlayerCompleteBattleRoomEvent::ToEvent() const {
    EventPayload payload{{"dungeon_id", PlayerDungeonToDungeonId(PlayerDungeon().get())}, {"room_id", RoomId()},
        {"status", IsWin ? 1 : 0}, {"total_rating", Rating}};
    for (size_t i = 0; i < Formation.size(); ++i)
        payload.Add("formation_" + std::to_string(i), HeroFrontNameRarityConverter(Formation[i].get()));
    return TrackAnalyticSignal("meta_battle_dungeon", std::move(payload));
}

}  // namespace ZVK::Dungeon
