#pragma once

#include "records/Rewards.h"

// What the server remembers of a player's doings.

namespace ZVK::Shared {

struct RecordItem {
    Engine::DateTime RecordedTime;
    RECORD_FAMILY(RecordItem, RecordedTime)
};
struct BlacksmithRecordItem : RecordItem {
    int32_t Craft = 0;  // pieces made
    RECORD_OF(BlacksmithRecordItem, RecordItem, Craft)
};
struct CampaignRecordItem : RecordItem {
    int32_t Chapter = 0, Segment = 0;
    RECORD_OF(CampaignRecordItem, RecordItem, Chapter, Segment)
};
struct ErrandRecordItem : RecordItem {
    int32_t CompletedTimes = 0;
    RECORD_OF(ErrandRecordItem, RecordItem, CompletedTimes)
};
struct HeroRecordItem : RecordItem {
    std::string HeroId, From;
    RECORD_OF(HeroRecordItem, RecordItem, HeroId, From)
};
struct RemovedHeroRecordItem : RecordItem {
    std::string RemovedHeroId, At;
    RECORD_OF(RemovedHeroRecordItem, RecordItem, RemovedHeroId, At)
};
struct IAPRecordItem : RecordItem {
    RewardDataModel ItemPurchased;
    std::string PackageName;
    RECORD_OF(IAPRecordItem, RecordItem, ItemPurchased, PackageName)
};
struct LabyrinthRecordItem : RecordItem {
    int32_t RoomTraverse = 0, FloorTraverse = 0;
    Engine::Dictionary<int32_t, int32_t> BossBeaten;  // by floor
    int32_t CurrentRoom = 0, CurrentFloor = 0;
    RECORD_OF(LabyrinthRecordItem, RecordItem, RoomTraverse, FloorTraverse, BossBeaten, CurrentRoom, CurrentFloor)
};
struct LoginRecordItem : RecordItem {
    int32_t Days = 0;
    Engine::DateTime LastLogin;
    RECORD_OF(LoginRecordItem, RecordItem, Days, LastLogin)
};
struct PassiveIncomeRecordItem : RecordItem {
    int32_t ClaimCount = 0;
    RECORD_OF(PassiveIncomeRecordItem, RecordItem, ClaimCount)
};
struct TowerRecordItem : RecordItem {
    int32_t Floor = 0;
    RECORD_OF(TowerRecordItem, RecordItem, Floor)
};

struct PlayerRecordDataModel {
    std::string PlayerId, RecordId;
    std::vector<std::shared_ptr<RecordItem>> Records;
    RECORD(PlayerRecordDataModel, PlayerId, RecordId, Records)
};

struct HistoryItem {
    int32_t Index = 0;
    Engine::DateTime DateTime;
    RECORD(HistoryItem, Index, DateTime)
};

}  // namespace ZVK::Shared
