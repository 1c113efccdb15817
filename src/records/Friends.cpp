#include "records/Friends.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(FriendRecords, PlayerFriendInfo, PlayerBorrowerNameInfo, PlayerFriendAvatar, PlayerFriendBioInfo,
    PlayerFriendFrame, PlayerFriendHighestCP, PlayerFriendLatestChapter, PlayerFriendLevelInfo, PlayerLastLoginInfo,
    IPlayerFriendData, FriendDetail, BlacklistItem, FriendSuggestionData, PlayerFriendDataModel, FriendDataModel,
    PlayerFriendList, PlayerFriendRequest, PlayerFriendRequestDetail, FriendSuggestionDataList, FriendSuggestionFilter,
    FriendSuggestionChapterFilter, FriendSuggestionCombatPointFilter, FriendSuggestionSettings, FriendSettings,
    LendHeroInfo, LendHeroEquipments, LendHeroHeroId, LendHeroLevel, LendHeroMudra, LendHeroRank, LendHeroSkin,
    PlayerLendHeroItem, PlayerLendHeroesDataModel, PlayerBorrowedHeroItem, PlayerBorrowedHeroesDataModel,
    RentHeroesSetting)

}  // namespace ZVK::Shared
