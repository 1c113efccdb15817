#pragma once

#include "records/Mudras.h"

// Friends, and the heroes that they lend each other.

namespace ZVK::Shared {

// What a player shows to others; each kind stands there once at most.
RECORD_ROOT(PlayerFriendInfo);
struct PlayerBorrowerNameInfo : PlayerFriendInfo {
    std::string Name;
    RECORD_OF(PlayerBorrowerNameInfo, PlayerFriendInfo, Name)
};
struct PlayerFriendAvatar : PlayerFriendInfo {
    std::string Avatar;
    RECORD_OF(PlayerFriendAvatar, PlayerFriendInfo, Avatar)
};
struct PlayerFriendBioInfo : PlayerFriendInfo {
    std::string Bio;
    RECORD_OF(PlayerFriendBioInfo, PlayerFriendInfo, Bio)
};
struct PlayerFriendFrame : PlayerFriendInfo {
    std::string Frame;
    RECORD_OF(PlayerFriendFrame, PlayerFriendInfo, Frame)
};
struct PlayerFriendHighestCP : PlayerFriendInfo {
    int32_t CombatPoint = 0;
    RECORD_OF(PlayerFriendHighestCP, PlayerFriendInfo, CombatPoint)
};
struct PlayerFriendLatestChapter : PlayerFriendInfo {
    int32_t Chapter = 0, Segment = 0;
    RECORD_OF(PlayerFriendLatestChapter, PlayerFriendInfo, Chapter, Segment)
};
struct PlayerFriendLevelInfo : PlayerFriendInfo {
    int32_t Level = 0;
    RECORD_OF(PlayerFriendLevelInfo, PlayerFriendInfo, Level)
};
struct PlayerLastLoginInfo : PlayerFriendInfo {
    Engine::DateTime LastLogin;
    RECORD_OF(PlayerLastLoginInfo, PlayerFriendInfo, LastLogin)
};

// Any player on the friends' screens.
struct IPlayerFriendData {
    std::string FriendCode, Name;
    std::vector<std::shared_ptr<PlayerFriendInfo>> Info;
    RECORD(IPlayerFriendData, FriendCode, Name, Info)
};
struct FriendDetail : IPlayerFriendData {
    std::string FriendRequestId;  // that made the friendship
    RECORD_OF(FriendDetail, IPlayerFriendData, FriendRequestId)
};
struct BlacklistItem : IPlayerFriendData {
    Engine::DateTime Time;
    RECORD_OF(BlacklistItem, IPlayerFriendData, Time)
};
RECORD_KIND(FriendSuggestionData, IPlayerFriendData);
struct PlayerFriendDataModel : IPlayerFriendData {
    std::vector<std::shared_ptr<BlacklistItem>> Blacklist;
    RECORD_OF(PlayerFriendDataModel, IPlayerFriendData, Blacklist)
};

struct FriendDataModel {
    std::string FriendRequestId, FriendCode;
    Engine::DateTime AcceptedAt;
    RECORD(FriendDataModel, FriendRequestId, FriendCode, AcceptedAt)
};
struct PlayerFriendList {
    std::string PlayerId, FriendCode;
    std::vector<std::shared_ptr<FriendDataModel>> Friends;
    RECORD(PlayerFriendList, PlayerId, FriendCode, Friends)
};

enum class FriendRequestStatus { Sent, Accepted, Declined, Expired, Blocked };
ENUM_NAMES(FriendRequestStatus, Sent, Accepted, Declined, Expired, Blocked)

enum class FriendRequestType { Sent, Received };
ENUM_NAMES(FriendRequestType, Sent, Received)

struct PlayerFriendRequest {
    std::string RequestId, SenderId, TargetId;
    FriendRequestStatus Status = FriendRequestStatus::Sent;
    RECORD(PlayerFriendRequest, RequestId, SenderId, TargetId, Status)
};
struct PlayerFriendRequestDetail {
    std::string RequestId;
    FriendRequestStatus Status = FriendRequestStatus::Sent;
    FriendRequestType Type = FriendRequestType::Sent;
    std::shared_ptr<PlayerFriendDataModel> FriendData;  // of the other player
    RECORD(PlayerFriendRequestDetail, RequestId, Status, Type, FriendData)
};

struct FriendSuggestionDataList {
    std::string PlayerId;
    std::vector<std::shared_ptr<FriendSuggestionData>> Suggestions;
    RECORD(FriendSuggestionDataList, PlayerId, Suggestions)
};

struct FriendSuggestionFilter {
    int32_t TakeCount = 0, SearchTarget = 0;
    RECORD_FAMILY(FriendSuggestionFilter, TakeCount, SearchTarget)
};
RECORD_KIND(FriendSuggestionChapterFilter, FriendSuggestionFilter);
struct FriendSuggestionCombatPointFilter : FriendSuggestionFilter {
    int32_t PointRange = 0;
    RECORD_OF(FriendSuggestionCombatPointFilter, FriendSuggestionFilter, PointRange)
};
struct FriendSuggestionSettings {
    int32_t Max = 0;
    std::vector<std::shared_ptr<FriendSuggestionFilter>> Filters;
    RECORD(FriendSuggestionSettings, Max, Filters)
};
RECORD_KIND(FriendSettings, StringValuePairOptionSetting);  // "max-friends", "max-sent-request"

// What is said of a lent hero; each kind stands there once at most.
RECORD_ROOT(LendHeroInfo);
struct LendHeroEquipments : LendHeroInfo {
    Engine::Dictionary<Hero::EquipSlotType, std::string> Equipments;  // item ids
    RECORD_OF(LendHeroEquipments, LendHeroInfo, Equipments)
};
struct LendHeroHeroId : LendHeroInfo {
    std::string HeroId;
    RECORD_OF(LendHeroHeroId, LendHeroInfo, HeroId)
};
struct LendHeroLevel : LendHeroInfo {
    int32_t Level = 0;
    bool Capped = false;
    RECORD_OF(LendHeroLevel, LendHeroInfo, Level, Capped)
};
struct LendHeroMudra : LendHeroInfo {
    std::vector<std::shared_ptr<PlayerMudraState>> MudraStates;
    RECORD_OF(LendHeroMudra, LendHeroInfo, MudraStates)
};
struct LendHeroRank : LendHeroInfo {
    int32_t Rank = 0;
    RECORD_OF(LendHeroRank, LendHeroInfo, Rank)
};
struct LendHeroSkin : LendHeroInfo {
    std::string Skin;
    RECORD_OF(LendHeroSkin, LendHeroInfo, Skin)
};

struct PlayerLendHeroItem {
    std::string RosterId, BorrowedBy;
    std::vector<std::shared_ptr<LendHeroInfo>> Info;
    std::vector<std::shared_ptr<PlayerFriendInfo>> BorrowerInfo;
    RECORD(PlayerLendHeroItem, RosterId, BorrowedBy, Info, BorrowerInfo)
};
struct PlayerLendHeroesDataModel {
    Engine::DateTime ActiveUntil;
    std::vector<std::shared_ptr<PlayerLendHeroItem>> LendHeroList;
    std::shared_ptr<FriendDetail> Detail;  // of the lender
    RECORD(PlayerLendHeroesDataModel, ActiveUntil, LendHeroList, Detail)
};

struct PlayerBorrowedHeroItem {
    std::string LenderId, RosterId;
    Engine::DateTime AvailableUntil;
    bool Won = false;  // with this hero
    std::vector<std::shared_ptr<LendHeroInfo>> Info;
    std::vector<std::shared_ptr<PlayerFriendInfo>> LenderInfo;
    RECORD(PlayerBorrowedHeroItem, LenderId, RosterId, AvailableUntil, Won, Info, LenderInfo)
};
struct PlayerBorrowedHeroesDataModel {
    std::string PlayerId, FriendCode;
    std::vector<std::shared_ptr<PlayerBorrowedHeroItem>> BorrowedList;
    std::vector<std::shared_ptr<PlayerLendHeroesDataModel>> LenderFriends;  // to borrow from
    RECORD(PlayerBorrowedHeroesDataModel, PlayerId, FriendCode, BorrowedList, LenderFriends)
};
RECORD_KIND(RentHeroesSetting, StringValuePairOptionSetting);

}  // namespace ZVK::Shared
