#include "records/Settings.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(SettingRecords, GameSetting, ChangeBioSetting, ChangeNameSetting, StringBasedOptionSetting,
    CountryListSetting, ShardKeysListSetting, StringValuePairOptionSetting, ShardKeyCodesPairs, SystemHook,
    ConditionalActionBase, MultipleConditions, TimeConditionBase, ExactDateConditional, ExactDayConditional,
    LimitedHourConditional)

}  // namespace ZVK::Shared
