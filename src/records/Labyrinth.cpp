#include "records/Labyrinth.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(LabyrinthRecords, LabyrinthRoom, LabyrinthModel, LabyrinthEnemies, LabyrinthChallengePartyInfo,
    LabyrinthPlayerModel, EnemiesCondition, LabyrinthChallengePartyFloor, LabyrinthChallengePartyAnyFloor,
    LabyrinthChallengePartyOverrideFloor, LabyrinthChallengePartyDataModel, LabyrinthRewardModel,
    RoomRewardResponseGenerate, LabyrinthChallengePartySetting, LabyrinthResetSetting, HeroTowerNPC, TowerModel,
    TowerSetting)

}  // namespace ZVK::Shared
