#pragma once

#include "records/Envelope.h"
#include "records/Friends.h"

// Friends, and the heroes that they lend each other.

namespace ZVK::HttpRequest {

PLAYER_MESSAGE(GetFriendListRequestMessage);
struct FriendListResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerFriendDataModel> FriendData;  // the player's own
    std::vector<std::shared_ptr<Shared::FriendDetail>> Friends;
    std::vector<std::shared_ptr<Shared::PlayerFriendRequestDetail>> ActiveRequest;
    std::vector<std::shared_ptr<Shared::BlacklistItem>> Blacklist;
    RECORD_OF(FriendListResponse, BaseResponse, FriendData, Friends, ActiveRequest, Blacklist)
};
struct FriendRequestListResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::PlayerFriendRequestDetail>> ActiveRequest;
    RECORD_OF(FriendRequestListResponse, BaseZvkResponse, ActiveRequest)
};
struct FriendSettingReponse : BaseZvkResponse {
    std::shared_ptr<Shared::FriendSettings> Settings;
    RECORD_OF(FriendSettingReponse, BaseZvkResponse, Settings)
};

PLAYER_MESSAGE(GetFriendSuggestions);
struct FriendSuggestionResponse : BaseZvkResponse {
    std::shared_ptr<Shared::FriendSuggestionDataList> Suggestions;
    RECORD_OF(FriendSuggestionResponse, BaseZvkResponse, Suggestions)
};

// By name or by friend code; the other is null.
struct SearchPlayerRequestMessage {
    std::string PlayerId;
    std::optional<std::string> Name, FriendCode;
    RECORD(SearchPlayerRequestMessage, PlayerId, Name, FriendCode)
};
struct SearchPlayerResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::PlayerFriendDataModel>> Results;
    RECORD_OF(SearchPlayerResponse, BaseZvkResponse, Results)
};

struct SendFriendRequestMessage {
    std::string PlayerId, FriendCode;
    RECORD(SendFriendRequestMessage, PlayerId, FriendCode)
};
struct SendFriendRequestResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerFriendRequestDetail> Detail;
    RECORD_OF(SendFriendRequestResponse, BaseZvkResponse, Detail)
};
struct AcceptFriendRequestMessage {
    std::string PlayerId, RequestId;
    RECORD(AcceptFriendRequestMessage, PlayerId, RequestId)
};
PLAYER_MESSAGE(AcceptAllFriendRequestMessage);
struct AcceptFriendRequestResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FriendDetail>> NewFriends;
    RECORD_OF(AcceptFriendRequestResponse, BaseZvkResponse, NewFriends)
};
struct DeclineFriendRequestMessage {
    std::string PlayerId, RequestId;
    RECORD(DeclineFriendRequestMessage, PlayerId, RequestId)
};
PLAYER_MESSAGE(DeclineAllFriendRequestMessage);
RECORD_KIND(DeclineFriendRequestResponse, BaseZvkResponse);

struct RemoveFriendFromListMessage {
    std::string PlayerId, FriendCode;
    RECORD(RemoveFriendFromListMessage, PlayerId, FriendCode)
};
struct RemoveFriendFromListResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerFriendList> PlayerFriendList;
    RECORD_OF(RemoveFriendFromListResponse, BaseZvkResponse, PlayerFriendList)
};
struct AddToBlacklistRequestMessage {
    std::string PlayerId, FriendCode;
    RECORD(AddToBlacklistRequestMessage, PlayerId, FriendCode)
};
struct RemoveFromBlacklistRequestMessage {
    std::string PlayerId, FriendCode;
    RECORD(RemoveFromBlacklistRequestMessage, PlayerId, FriendCode)
};
struct BlacklistResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::BlacklistItem>> BlacklistData;
    RECORD_OF(BlacklistResponse, BaseZvkResponse, BlacklistData)
};

// Lending and borrowing

PLAYER_MESSAGE(GetPlayerLendDataMessage);
struct UpdatePlayerLendDataMessage {
    std::string PlayerId;
    std::vector<std::string> RosterIds;
    RECORD(UpdatePlayerLendDataMessage, PlayerId, RosterIds)
};
struct GetPlayerLendDataResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerLendHeroesDataModel> PlayerLendHeroes;
    RECORD_OF(GetPlayerLendDataResponse, BaseZvkResponse, PlayerLendHeroes)
};

PLAYER_MESSAGE(GetPlayerBorrowDataMessage);
PLAYER_MESSAGE(FriendBorrowableHeroesMessage);
struct PlayerBorrowHeroRequestMessage {
    std::string PlayerId, LenderFriendCode;
    std::string RosterId;  // the lender's
    RECORD(PlayerBorrowHeroRequestMessage, PlayerId, LenderFriendCode, RosterId)
};
struct GetPlayerBorrowDataResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerBorrowedHeroesDataModel> PlayerBorrowHeroes;
    RECORD_OF(GetPlayerBorrowDataResponse, BaseZvkResponse, PlayerBorrowHeroes)
};

}  // namespace ZVK::HttpRequest
