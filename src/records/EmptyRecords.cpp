#include "records/EmptyRecords.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(EmptyRecords, ResultWithReward, CompareOrder, FilterResult, EmptyFilterResult, FakeResult, PlayerUpdater,
    PlayerGuildData, PlayerVipData, FriendCodeGenerator, FriendSuggestionResult)

}  // namespace ZVK::Shared
