#include "modes/dungeon/DungeonSignals.h"

#include "foundation/StringExtensions.h"

namespace ZVK::Dungeon {

const std::shared_ptr<const NoAvailableDungeonEvent>& NoAvailableDungeonEvent::Instance() {
    static const auto instance = std::make_shared<const NoAvailableDungeonEvent>();
    return instance;
}

TrackAnalyticSignal PlayerCompleteBattleRoomEvent::ToEvent() const {
    EventPayload payload{{"dungeon_id", PlayerDungeon() ? PlayerDungeon()->DungeonId : ""}, {"room_id", RoomId()},
        {"status", IsWin ? 1 : 0}, {"total_rating", Rating}};
    for (size_t i = 0; i < Formation.size(); ++i)
        payload.Add("formation_" + std::to_string(i),
            ToLower(Formation[i]->HeroName() + std::to_string(Formation[i]->Rarity())));
    return TrackAnalyticSignal("meta_battle_dungeon", std::move(payload));
}

}  // namespace ZVK::Dungeon
