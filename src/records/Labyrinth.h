#pragma once

#include "records/Settings.h"

// The labyrinth, a run through floors of rooms behind doors, and the tower.

namespace ZVK::Shared {

enum class LabyrinthRoomType { None, Battle, BossBattle, Heal, Resurrect, Event, Stairs, Challenge };
ENUM_NAMES(LabyrinthRoomType, None, Battle, BossBattle, Heal, Resurrect, Event, Stairs, Challenge)

struct LabyrinthRoom {
    LabyrinthRoomType RoomType = LabyrinthRoomType::None;
    RewardDataModel Reward;
    int32_t RoomNo = 0;  // on its floor, from 1
    int32_t DoorNo = 0;  // of the door that leads there
    int32_t Value = 0;   // of a boss room the boss's
    RECORD(LabyrinthRoom, RoomType, Reward, RoomNo, DoorNo, Value)
};

struct LabyrinthModel : MongoModelWithFixSharding {
    std::string LabyrinthId;
    bool IsActive = false;
    Engine::DateTime StartTime, ResetTime;
    std::vector<std::vector<LabyrinthRoom>> Floors;
    RECORD_OF(LabyrinthModel, MongoModelWithFixSharding, LabyrinthId, IsActive, StartTime, ResetTime, Floors)
};

struct LabyrinthEnemies {
    int32_t DoorNo = 0;
    std::vector<std::shared_ptr<HeroNPCWithRatio>> Enemies;
    RECORD(LabyrinthEnemies, DoorNo, Enemies)
};
struct LabyrinthChallengePartyInfo {
    int32_t DoorNo = 0;
    std::string ChallengePartyId;
    RECORD(LabyrinthChallengePartyInfo, DoorNo, ChallengePartyId)
};

struct LabyrinthPlayerModel {
    std::string PlayerId, LabyrinthId;
    int32_t Floor = 0, Room = 0;              // where the player stands
    std::vector<std::vector<int32_t>> Route;  // by floor
    int32_t PlayerRate = 0;
    int32_t ExplorerLevel = 0;                   // each level above 0 makes the player's heroes 5 % stronger
    std::vector<HeroCondition> HeroesCondition;  // heroes that aren't here are well
    std::vector<LabyrinthEnemies> EnemiesInDoors;
    std::vector<LabyrinthChallengePartyInfo> ChallengePartyInfos;
    RECORD(LabyrinthPlayerModel, PlayerId, LabyrinthId, Floor, Room, Route, PlayerRate, ExplorerLevel, HeroesCondition,
        EnemiesInDoors, ChallengePartyInfos)
};

struct EnemiesCondition {
    std::string HeroId;
    float HealthRatio = 0, EnergyRatio = 0;  // as fractions of the whole
    RECORD(EnemiesCondition, HeroId, HealthRatio, EnergyRatio)
};

RECORD_ROOT(LabyrinthChallengePartyFloor);
RECORD_KIND(LabyrinthChallengePartyAnyFloor, LabyrinthChallengePartyFloor);
struct LabyrinthChallengePartyOverrideFloor : LabyrinthChallengePartyFloor {
    int32_t Floor = 0;
    RECORD_OF(LabyrinthChallengePartyOverrideFloor, LabyrinthChallengePartyFloor, Floor)
};
struct LabyrinthChallengePartyDataModel : MongoModelWithFixSharding {
    std::vector<std::shared_ptr<HeroNPCWithRatio>> Members;
    std::shared_ptr<LabyrinthChallengePartyFloor> Floor;  // where it may stand
    RewardDataModel Reward;
    RECORD_OF(LabyrinthChallengePartyDataModel, MongoModelWithFixSharding, Members, Floor, Reward)
};

struct LabyrinthRewardModel : MongoModelWithFixSharding {
    std::string LabyrinthRewardId;
    int32_t Floor = 0;
    LabyrinthRoomType Type = LabyrinthRoomType::None;
    int32_t Value = 0;
    RewardDataModel Reward;
    RECORD_OF(LabyrinthRewardModel, MongoModelWithFixSharding, LabyrinthRewardId, Floor, Type, Value, Reward)
};
struct RoomRewardResponseGenerate {
    int32_t DoorNo = 0;
    RewardDataModel Reward;
    RECORD(RoomRewardResponseGenerate, DoorNo, Reward)
};

struct LabyrinthChallengePartySetting : GameSetting {
    bool IsChallengePartyActive = false;
    RECORD_OF(LabyrinthChallengePartySetting, GameSetting, IsChallengePartyActive)
};
struct LabyrinthResetSetting : GameSetting {
    std::string Key, Url;
    Engine::TimeSpan ExecuteTime;  // time of day
    RECORD_OF(LabyrinthResetSetting, GameSetting, Key, Url, ExecuteTime)
};

// The tower

enum class TowerType { None, Battle, Event };
ENUM_NAMES(TowerType, None, Battle, Event)

struct HeroTowerNPC : HeroNPC {
    bool IsBoss = false;
    RECORD_OF(HeroTowerNPC, HeroNPC, IsBoss)
};
struct TowerModel : MongoModelWithFixSharding {
    int32_t Floor = 0;
    std::vector<std::shared_ptr<HeroTowerNPC>> Enemies;
    RewardDataModel Reward;
    TowerType Type = TowerType::None;
    RECORD_OF(TowerModel, MongoModelWithFixSharding, Floor, Enemies, Reward, Type)
};
struct TowerSetting : GameSetting {
    int32_t FloorCap = 0;
    RECORD_OF(TowerSetting, GameSetting, FloorCap)
};

}  // namespace ZVK::Shared
