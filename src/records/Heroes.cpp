#include "records/Heroes.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(HeroRecords, HeroDataModel, AppearanceData, MiscellaneousData, HeroVisualDataModel, HeroPossession,
    HeroRosterData, HeroNPC, HeroNPCWithRatio, HeroCondition, HeroModifier, HeroSafelockDataModel)

}  // namespace ZVK::Shared
