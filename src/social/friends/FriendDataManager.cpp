#include "social/friends/FriendDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Log.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "records/ErrorCodes.h"
#include "social/friends/FriendSignals.h"

#include <algorithm>

namespace ZVK {

using Shared::FriendRequestType;

namespace {

// Who never told sorts after all others.
DateTime LastLogin(const std::shared_ptr<Shared::FriendDetail>& player) {
    auto login = GetInfo<Shared::PlayerLastLoginInfo>(player->Info);
    return login ? login->LastLogin : DateTime();
}

std::shared_ptr<const Shared::FriendSettings> UsualSettings() {
    auto settings = std::make_shared<Shared::FriendSettings>();
    settings->Options["max-friends"] = {std::to_string(MostFriends)};
    settings->Options["max-sent-request"] = {std::to_string(MostSentFriendRequests)};
    return settings;
}

}  // namespace

FriendDataManager::FriendDataManager() : _settings(UsualSettings()) {}

template <class Reply, class F>
Answer<Reply> FriendDataManager::Then(F apply) {
    return On([apply](std::shared_ptr<Reply> reply) {
        if (reply->IsSuccess) apply(*reply);
    });
}

template <class Reply, class F>
Answer<Reply> FriendDataManager::ThenOrTell(F apply) {
    return On([this, apply](std::shared_ptr<Reply> reply) {
        if (reply->IsSuccess)
            apply(*reply);
        else if (reply->ErrorCode == ErrorCodes::FriendListFull)
            _signalManager->Fire(ShowPopupSignal("popup.max_friend_notice"));
        else if (reply->ErrorCode == ErrorCodes::TooManyFriendRequests)
            _signalManager->Fire(ShowPopupSignal("popup.max_sent_request_notice"));
        else if (reply->ErrorCode == ErrorCodes::FriendAlready)
            _signalManager->Fire(ShowTimedPopupSignal("popup.friend_already"));
        else
            TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
        if (reply->ErrorCode == ErrorCodes::NoSuchFriendRequest ||
            reply->ErrorCode == ErrorCodes::FriendAlready) {  // the other one was faster
            GetFriendList();
            GetFriendRequestList();
        }
    });
}

// ---- What there is

std::shared_ptr<const Shared::FriendDetail> FriendDataManager::GetFriend(std::string_view friendCode) const {
    auto found = std::ranges::find(_friendList, friendCode, &Shared::FriendDetail::FriendCode);
    return found == _friendList.end() ? nullptr : *found;
}

std::shared_ptr<const Shared::PlayerFriendRequestDetail> FriendDataManager::GetRequest(
    std::string_view friendCode) const {
    auto found = std::ranges::find_if(_activeRequests,
        [&](const auto& request) { return request->FriendData && request->FriendData->FriendCode == friendCode; });
    return found == _activeRequests.end() ? nullptr : *found;
}

int FriendDataManager::CountRequests(FriendRequestType type) const {
    return static_cast<int>(std::ranges::count(_activeRequests, type, &Shared::PlayerFriendRequestDetail::Type));
}

int FriendDataManager::GetLimit(std::string_view name) const {
    const AnyValue* limit = _settings->Options.Find(name);
    return limit ? std::atoi(limit->Json.c_str()) : 0;
}

// ---- Loading

void FriendDataManager::Initialize(Loading how) {
    std::string playerId = _player->PlayerId();
    auto take = [this, playerId, how](const FriendListResponse& reply) {
        playerId == _player->PlayerId() ? Load(reply) : Initialize(how);
    };
    // A new day loads them anew, whatever the player is doing.
    _requests->GetFriendList.As(how)(
        {playerId}, how == Loading::Awaited ? ThenOrTell<FriendListResponse>(take) : Then<FriendListResponse>(take));
}

void FriendDataManager::Load(const FriendListResponse& reply) {
    _friendCode = reply.FriendData ? reply.FriendData->FriendCode : "";
    TakeLists(reply);
    GetFriendSuggestion();
    _signalManager->Fire(FriendDataInitializedSignal());
    _requests->GetFriendSetting(On([this](std::shared_ptr<FriendSettingReponse> reply) {
        _settings = reply->Settings ? reply->Settings : UsualSettings();
    }));
}

void FriendDataManager::TakeFriends(const List<Shared::FriendDetail>& friends) {
    _friendList = friends;
    std::ranges::stable_sort(_friendList, std::greater(), LastLogin);
}

void FriendDataManager::TakeLists(const FriendListResponse& reply) {
    TakeFriends(reply.Friends);
    _activeRequests = reply.ActiveRequest;
    std::ranges::stable_partition(
        _activeRequests, [](const auto& request) { return request->Type == FriendRequestType::Received; });
    _blacklist = reply.Blacklist;
}

void FriendDataManager::GetFriendList() {
    _requests->GetFriendListOnly(
        {_player->PlayerId()}, Then<FriendListResponse>([this](const FriendListResponse& reply) {
            TakeFriends(reply.Friends);
            // Who is there now has said yes.
            std::erase_if(_activeRequests, [this](const auto& request) {
                return request->Type == FriendRequestType::Sent && request->FriendData &&
                       GetFriend(request->FriendData->FriendCode);
            });
            _signalManager->Fire(FriendDataListUpdatedSignal());
        }));
}

// With the friends, for whose request was accepted is one of them now.
void FriendDataManager::GetFriendRequestList() {
    _requests->GetFriendList({_player->PlayerId()}, Then<FriendListResponse>([this](const FriendListResponse& reply) {
        TakeLists(reply);
        _signalManager->Fire(FriendRequestListUpdatedSignal());
    }));
}

void FriendDataManager::GetFriendSuggestion(Loading how) {
    bool isAwaited = how == Loading::Awaited;
    auto take = [this, isAwaited](const FriendSuggestionResponse& reply) {
        if (reply.Suggestions)
            _suggestions = reply.Suggestions->Suggestions;
        else
            _suggestions.clear();
        _signalManager->Fire(FriendSuggestionsUpdateSignal(isAwaited));
    };
    _requests->GetFriendSuggestions.As(how)({_player->PlayerId()},
        isAwaited ? ThenOrTell<FriendSuggestionResponse>(take) : Then<FriendSuggestionResponse>(take));
}

void FriendDataManager::SearchByName(const std::string& name) {
    _requests->SearchByName({.PlayerId = _player->PlayerId(), .Name = name}, OnFound());
}
void FriendDataManager::SearchByFriendCode(const std::string& friendCode) {
    _requests->SearchByCode({.PlayerId = _player->PlayerId(), .FriendCode = friendCode}, OnFound());
}

Answer<SearchPlayerResponse> FriendDataManager::OnFound() {
    return ThenOrTell<SearchPlayerResponse>([this](const SearchPlayerResponse& reply) {
        Log::Info("Friend Found: {}", reply.Results.size());
        _searchResult = reply.Results;
        _signalManager->Fire(FriendSearchResultSignal());
    });
}

// ---- Requests

void FriendDataManager::SendFriendRequest(const std::string& friendCode) {
    _requests->SendFriendRequest({_player->PlayerId(), friendCode},
        ThenOrTell<SendFriendRequestResponse>([this](const SendFriendRequestResponse& reply) {
            if (reply.Detail) _activeRequests.push_back(reply.Detail);
            _signalManager->Fire(FriendRequestSentSignal());
        }));
}

void FriendDataManager::AcceptFriendRequest(const std::string& requestId) {
    _requests->Accept({_player->PlayerId(), requestId}, OnAccepted(requestId));
}
void FriendDataManager::AcceptAllFriendRequest() { _requests->AcceptAll({_player->PlayerId()}, OnAccepted({})); }

Answer<AcceptFriendRequestResponse> FriendDataManager::OnAccepted(const std::string& requestId) {
    return ThenOrTell<AcceptFriendRequestResponse>([this, requestId](const AcceptFriendRequestResponse& reply) {
        _friendList.insert(_friendList.end(), reply.NewFriends.begin(), reply.NewFriends.end());
        size_t before = _activeRequests.size();
        EndRequests(requestId);
        // Who has too many friends himself still asks.
        if (reply.NewFriends.size() < before - _activeRequests.size()) GetFriendRequestList();
        _signalManager->Fire(FriendRequestAcceptedSignal(reply.NewFriends.size()));
    });
}

void FriendDataManager::DeclineFriendRequest(const std::string& requestId) {
    _requests->Decline({_player->PlayerId(), requestId}, OnDeclined(requestId));
}
void FriendDataManager::DeclineAllFriendRequest() { _requests->DeclineAll({_player->PlayerId()}, OnDeclined({})); }

Answer<DeclineFriendRequestResponse> FriendDataManager::OnDeclined(const std::string& requestId) {
    return ThenOrTell<DeclineFriendRequestResponse>([this, requestId](const DeclineFriendRequestResponse&) {
        EndRequests(requestId);
        _signalManager->Fire(FriendRequestDeclinedSignal());
    });
}

void FriendDataManager::EndRequests(const std::string& requestId) {
    std::erase_if(_activeRequests, [&](const auto& request) {
        return requestId.empty() ? request->Type == FriendRequestType::Received : request->RequestId == requestId;
    });
}

// ---- Partings

void FriendDataManager::RemoveFriend(const std::string& friendCode) {
    if (!GetFriend(friendCode)) return;
    _requests->RemoveFriend({_player->PlayerId(), friendCode},
        ThenOrTell<RemoveFriendFromListResponse>([this, friendCode](const RemoveFriendFromListResponse&) {
            std::erase_if(_friendList, [&](const auto& player) { return player->FriendCode == friendCode; });
            _signalManager->Fire(FriendRemovedSignal());
        }));
}

void FriendDataManager::AddToBlacklist(const std::string& friendCode) {
    _requests->AddToBlacklist({_player->PlayerId(), friendCode},
        ThenOrTell<BlacklistResponse>([this, friendCode](const BlacklistResponse& reply) {
            _blacklist = reply.BlacklistData;
            auto isBlocked = [&](const auto& player) { return player->FriendCode == friendCode; };
            std::erase_if(_friendList, isBlocked);
            std::erase_if(_searchResult, isBlocked);
            std::erase_if(_suggestions, isBlocked);
            std::erase_if(_activeRequests,
                [&](const auto& request) { return request->FriendData && isBlocked(request->FriendData); });
            _signalManager->Fire(AddedToBlackListSignal());
        }));
}

void FriendDataManager::RemoveFromBlacklist(const std::string& friendCode) {
    _requests->RemoveFromBlacklist(
        {_player->PlayerId(), friendCode}, ThenOrTell<BlacklistResponse>([this](const BlacklistResponse& reply) {
            _blacklist = reply.BlacklistData;
            _signalManager->Fire(RemoveFromBlackListSignal());
        }));
}

}  // namespace ZVK
