#include "records/History.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(HistoryRecords, RecordItem, BlacksmithRecordItem, CampaignRecordItem, ErrandRecordItem, HeroRecordItem,
    RemovedHeroRecordItem, IAPRecordItem, LabyrinthRecordItem, LoginRecordItem, PassiveIncomeRecordItem,
    TowerRecordItem, PlayerRecordDataModel, HistoryItem)

}  // namespace ZVK::Shared
