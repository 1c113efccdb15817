#pragma once

#include "data/requests/FriendRequests.h"

namespace ZVK {

class PlayerDataManager;

// The client's copy of the player's friends, requests and blocked players, and the only way to change them: every
// action asks the server, and once it has agreed, the lists change and a signal of FriendSignals.h tells. A refusal
// changes nothing.
class FriendDataManager : public Service {
public:
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;

    FriendDataManager();
    // Loads everything anew, for whoever plays now.
    void Initialize(Loading how = Loading::Quiet);
    void GetFriendList();
    void GetFriendRequestList();
    void GetFriendSuggestion(Loading how = Loading::Quiet);
    void SearchByName(const std::string& name);
    void SearchByFriendCode(const std::string& friendCode);

    void SendFriendRequest(const std::string& friendCode);
    void AcceptFriendRequest(const std::string& requestId);
    void AcceptAllFriendRequest();
    void DeclineFriendRequest(const std::string& requestId);
    void DeclineAllFriendRequest();
    void RemoveFriend(const std::string& friendCode);
    void AddToBlacklist(const std::string& friendCode);
    void RemoveFromBlacklist(const std::string& friendCode);

    const std::string& FriendCode() const { return _friendCode; }  // the player's own; empty until it has come
    // Who was there last comes first; new ones come last, until the list is loaded again.
    const List<Shared::FriendDetail>& FriendList() const { return _friendList; }
    const List<Shared::PlayerFriendRequestDetail>& ActiveRequests() const { return _activeRequests; }
    const List<Shared::FriendSuggestionData>& Suggestions() const { return _suggestions; }
    const List<Shared::PlayerFriendDataModel>& SearchResult() const { return _searchResult; }  // of the last search
    const List<Shared::BlacklistItem>& Blacklist() const { return _blacklist; }

    // Null when there is none.
    std::shared_ptr<const Shared::FriendDetail> GetFriend(std::string_view friendCode) const;
    std::shared_ptr<const Shared::PlayerFriendRequestDetail> GetRequest(std::string_view friendCode) const;
    int CountRequests(Shared::FriendRequestType type) const;
    int MaxFriend() const { return GetLimit("max-friends"); }
    int MaxSentRequest() const { return GetLimit("max-sent-request"); }

private:
    // A refusal ends there: in silence when nobody has asked for it, with a popup after what the player did.
    template <class Reply, class F>
    Answer<Reply> Then(F apply);
    template <class Reply, class F>
    Answer<Reply> ThenOrTell(F apply);
    int GetLimit(std::string_view name) const;
    void TakeFriends(const List<Shared::FriendDetail>& friends);
    void TakeLists(const FriendListResponse& reply);
    void Load(const FriendListResponse& reply);
    Answer<SearchPlayerResponse> OnFound();
    // Of the request with that id, or of all that were received for an empty one.
    Answer<AcceptFriendRequestResponse> OnAccepted(const std::string& requestId);
    Answer<DeclineFriendRequestResponse> OnDeclined(const std::string& requestId);
    void EndRequests(const std::string& requestId);

    Inject<FriendRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<SignalManager> _signalManager;

    std::string _friendCode;
    List<Shared::FriendDetail> _friendList;
    List<Shared::PlayerFriendRequestDetail> _activeRequests;
    List<Shared::FriendSuggestionData> _suggestions;
    List<Shared::PlayerFriendDataModel> _searchResult;
    List<Shared::BlacklistItem> _blacklist;
    std::shared_ptr<const Shared::FriendSettings> _settings;
};

}  // namespace ZVK
