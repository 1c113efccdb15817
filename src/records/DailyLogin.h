#pragma once

#include "records/Rewards.h"

// What coming back every day brings.

namespace ZVK::Shared {

RECORD_ROOT(DailyLoginDataInfo);
struct DetailInfo : DailyLoginDataInfo {
    std::string Name, Type, IconId, Description;
    RECORD_OF(DetailInfo, DailyLoginDataInfo, Name, Type, IconId, Description)
};

struct DailyLoginDataModel : MongoModelWithFixSharding {
    int32_t Day = 0;
    RewardDataModel Reward;
    std::vector<std::shared_ptr<DailyLoginDataInfo>> Infos;
    std::string Description;
    RECORD_OF(DailyLoginDataModel, MongoModelWithFixSharding, Day, Reward, Infos, Description)
};
RECORD_KIND(GenericDailyLoginDataModel, DailyLoginDataModel);  // the same day, 1 to 7, of every week

}  // namespace ZVK::Shared
