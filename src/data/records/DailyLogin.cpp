#include "data/records/DailyLogin.h"

#include "data/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(DailyLoginRecords, DailyLoginDataInfo, DetailInfo, DailyLoginDataModel, GenericDailyLoginDataModel)

}  // namespace ZVK::Shared
