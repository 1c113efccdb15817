#include "records/Errands.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(ErrandRecords, ErrandRequirement, ClassErrandRequirement, FactionErrandRequirement,
    RarityErrandRequirement, ErrandDataModel, PlayerErrandDataModel, ErrandAvailability, ErrandLevelUpRequirement,
    ErrandSetting)

}  // namespace ZVK::Shared
