#pragma once

#include "records/Bases.h"

// Records of the game server that say nothing but their name. No client has had a use for them yet.

namespace ZVK::Shared {

RECORD_EMPTY(ResultWithReward);
RECORD_EMPTY(CompareOrder);
RECORD_EMPTY(FilterResult);
RECORD_EMPTY(EmptyFilterResult);
RECORD_EMPTY(FakeResult);
RECORD_EMPTY(PlayerUpdater);
RECORD_EMPTY(PlayerGuildData);
RECORD_EMPTY(PlayerVipData);
RECORD_EMPTY(FriendCodeGenerator);
RECORD_EMPTY(FriendSuggestionResult);

}  // namespace ZVK::Shared
