#pragma once

#include "data/requests/Endpoint.h"
#include "records/FriendMessages.h"

namespace ZVK {

struct FriendRequestManager : Service {
    Endpoint<None, FriendSettingReponse> GetFriendSetting{"GetFriendSetting", GET, Background};
    Endpoint<SearchPlayerRequestMessage, SearchPlayerResponse> SearchByName{"SearchPlayerByName", ASK};
    Endpoint<SearchPlayerRequestMessage, SearchPlayerResponse> SearchByCode{"SearchPlayerByFriendCode", ASK};
    DualEndpoint<GetFriendListRequestMessage, FriendListResponse> GetFriendList{"GetFriendList", POST, Seen};
    Endpoint<GetFriendListRequestMessage, FriendListResponse> GetFriendListOnly{"GetFriendListOnly", POST, Seen};
    Endpoint<GetFriendListRequestMessage, FriendRequestListResponse> GetFriendRequestList{
        "GetFriendRequestList", POST, Seen};
    DualEndpoint<HttpRequest::GetFriendSuggestions, FriendSuggestionResponse> GetFriendSuggestions{
        "GetFriendSuggestions", ASK};
    Endpoint<SendFriendRequestMessage, SendFriendRequestResponse> SendFriendRequest{"SendFriendRequest", POST};
    Endpoint<AcceptFriendRequestMessage, AcceptFriendRequestResponse> Accept{"AcceptFriendRequest", POST};
    Endpoint<AcceptAllFriendRequestMessage, AcceptFriendRequestResponse> AcceptAll{"AcceptAllFriendRequests", POST};
    Endpoint<DeclineFriendRequestMessage, DeclineFriendRequestResponse> Decline{"DeclineFriendRequest", POST};
    Endpoint<DeclineAllFriendRequestMessage, DeclineFriendRequestResponse> DeclineAll{"DeclineAllFriendRequest", POST};
    Endpoint<RemoveFriendFromListMessage, RemoveFriendFromListResponse> RemoveFriend{"RemoveFriendFromList", POST};
    Endpoint<AddToBlacklistRequestMessage, BlacklistResponse> AddToBlacklist{"AddToBlacklist", POST};
    Endpoint<RemoveFromBlacklistRequestMessage, BlacklistResponse> RemoveFromBlacklist{"RemoveFromBlacklist", POST};
};

// Heroes that friends lend each other.
struct HeroRentalRequestManager : Service {
    DualEndpoint<GetPlayerLendDataMessage, GetPlayerLendDataResponse> GetLendData{"GetPlayerLendData", ASK};
    Endpoint<UpdatePlayerLendDataMessage, GetPlayerLendDataResponse> UpdateLendData{"UpdatePlayerLendData", POST};
    Endpoint<GetPlayerLendDataMessage, GetPlayerLendDataResponse> ClaimLendReward{"ClaimLendRewards", POST};
    DualEndpoint<GetPlayerBorrowDataMessage, GetPlayerBorrowDataResponse> GetBorrowData{"PlayerGetBorrowedHeroes", ASK};
    DualEndpoint<FriendBorrowableHeroesMessage, GetPlayerBorrowDataResponse> GetFriendBorrowable{
        "GetFriendBorrowableHeroes", ASK};
    Endpoint<PlayerBorrowHeroRequestMessage, GetPlayerBorrowDataResponse> Borrow{"PlayerBorrowHero", POST};
};

}  // namespace ZVK
