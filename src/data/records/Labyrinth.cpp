#include "data/records/Labyrinth.h"

#include "data/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(LabyrinthRecords, LabyrinthRoom, LabyrinthModel, LabyrinthEnemies, LabyrinthChallengePartyInfo,
             LabyrinthPlayerModel, EnemiesCondition, LabyrinthChallengePartyFloor, LabyrinthChallengePartyAnyFloor,
             LabyrinthChallengePartyOverrideFloor, LabyrinthChallengePartyDataModel, LabyrinthRewardModel,
             RoomRewardResponseGenerate, LabyrinthChallengePartySetting, LabyrinthResetSetting, HeroTowerNPC,
             TowerModel, PlayerTower, TowerSetting)

}  // namespace ZVK::Shared
