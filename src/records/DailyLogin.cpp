#include "records/DailyLogin.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(DailyLoginRecords, DailyLoginDataInfo, DetailInfo, DailyLoginDataModel, GenericDailyLoginDataModel)

}  // namespace ZVK::Shared
