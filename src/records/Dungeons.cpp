#include "records/Dungeons.h"

#include "records/Records.h"

namespace ZVK::Shared {

std::vector<const IFormationRestriction*> MultipleRestriction::Unbundled() const {
    std::vector<const IFormationRestriction*> parts;
    for (auto& restriction : Restrictions) parts.push_back(restriction.get());
    return parts;
}

RECORD_TABLE(DungeonRecords, DungeonEnemy, DungeonItemUpdate, DungeonRoomElement, DungeonRoomEnemies,
    TeamPresetRoomElement, RoomRelation, CompletionRewards, RecordHeroPostCondition, DungeonRoomLockElement,
    DungeonRoomBasicLockAndKey, DungeonRoomLockConsumeKey, CompletionLockElement, CompletionActivity,
    OpenChestCompletionActivity, WinBattleCompletionActivity, FormationRestrictionElement, ClassRestriction,
    FactionRestriction, RaritiesRestriction, NoDuplicatesRestriction, MultipleRestriction, DungeonRoomTag,
    DungeonFloorTag, DungeonRoomBattleBackground, DungeonRoomFlavourText, DungeonRoomOpenWaitingTime, DungeonRoom,
    DungeonInfo, DungeonDefaultBattleBackground, DungeonFeatureInfo, DungeonStyleInfo, DungeonStyleListSetting,
    DungeonItemBase, DungeonConsumableRoomKey, DungeonRoomKey, DungeonDataModel, DungeonEvent,
    PlayerDungeonRoomProgression, PlayerHeroDungeonCondition, DungeonCustomProgressionData, PlayerHeroConditionsData,
    PlayerDungeonEventDataModel)

}  // namespace ZVK::Shared
