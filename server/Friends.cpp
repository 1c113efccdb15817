#include "server/Friends.h"

#include "engine/Digest.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/FriendMessages.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"

#include <algorithm>

namespace Server {

using Shared::FriendRequestType;

namespace {

constexpr size_t SuggestionCount = 6, SearchCount = 20;

Engine::TimeSpan Minutes(int32_t minutes) { return Engine::TimeSpan::FromMinutes(minutes); }

// Null for a stranger.
Acquaintance* FindAcquaintance(Ledger& notes, const std::string& friendCode) {
    auto& all = notes.Acquaintances;
    auto found = std::ranges::find(all, friendCode, &Acquaintance::FriendCode);
    return found == all.end() ? nullptr : &*found;
}
Acquaintance* FindAcquaintance(const Call& call, const std::string& friendCode) {
    return FindAcquaintance(call.Notes(), friendCode);
}

bool Is(const Call& call, const std::string& friendCode, Standing standing) {
    const Acquaintance* known = FindAcquaintance(call, friendCode);
    return known && known->Standing == standing;
}

bool HasRoomFor(const Call& call, size_t newcomers) {
    return FriendsOf(call.Notes()).size() + newcomers <= ZVK::MostFriends;
}

template <class Kind>
void Announce(Ledger& notes, const std::string& friendCode) {
    auto news = std::make_shared<Kind>();
    news->ItemIdentifier = friendCode;
    notes.Unread.push_back(news);
}

void Set(Ledger& notes, const Acquaintance& known) {
    std::erase_if(notes.Acquaintances, [&](const auto& old) { return old.FriendCode == known.FriendCode; });
    notes.Acquaintances.push_back(known);
}

// Another player sees it from the other side. Who has blocked this one hears nothing of him.
void Reflect(const Call& call, const Acquaintance& known) {
    auto notes = call.Store.LoadLedger(known.PlayerId);
    std::string code = FriendCodeOf(call.PlayerId());
    if (const Acquaintance* old = FindAcquaintance(*notes, code); old && old->Standing == Standing::Blocked) return;
    Standing standing = known.Standing == Standing::Asked    ? Standing::Asks
                        : known.Standing == Standing::Friend ? Standing::Friend
                                                             : Standing::Past;
    Set(*notes, {code, standing, call.Now, call.PlayerId()});
    if (standing == Standing::Asks) Announce<Shared::NewFriendRequestReadStatus>(*notes, code);
    if (standing == Standing::Friend) Announce<Shared::NewFriendReadStatus>(*notes, code);
    call.Store.SaveLedger(known.PlayerId, *notes);
    if (standing != Standing::Friend) return;
    auto other = call.Store.Load(known.PlayerId);
    Did<Shared::GetFriendQuestItem>(call, *other);
    call.Store.Save(*other);
}

// The id of another player is needed for a stranger only.
void Set(const Call& call, const std::string& friendCode, Standing standing, std::string playerId = "") {
    if (const Acquaintance* old = FindAcquaintance(call, friendCode)) playerId = old->PlayerId;
    Acquaintance known{friendCode, standing, call.Now, playerId};
    Set(call.Notes(), known);
    if (!playerId.empty()) Reflect(call, known);
}

// Another player, as inhabitants are.
Inhabitant Portray(const Call& call, const std::string& playerId) {
    auto player = call.Store.Load(playerId);
    auto notes = call.Store.LoadLedger(playerId);
    Inhabitant one;
    one.FriendCode = FriendCodeOf(playerId);
    one.Name = player->PlayerInfo.Name;
    one.HoursAway = (call.Now - std::max(notes->LoadedAt, notes->LastDay)).TotalHours();
    auto tell = [&one]<class T, class Value>(Value T::* field, const Value& value) {
        auto info = std::make_shared<T>();
        (*info).*field = value;
        one.Info.push_back(info);
    };
    tell(&Shared::PlayerFriendLevelInfo::Level, player->Level);
    tell(&Shared::PlayerFriendAvatar::Avatar, player->PlayerInfo.AvatarId);
    tell(&Shared::PlayerFriendFrame::Frame, player->PlayerInfo.AvatarFrameId);
    tell(&Shared::PlayerFriendBioInfo::Bio, player->PlayerInfo.Bio);
    tell(&Shared::PlayerFriendHighestCP::CombatPoint, player->Heroes.HighestCombatPoint);
    tell(&Shared::PlayerFriendLatestChapter::Chapter, player->Campaign.ChapterId);
    std::static_pointer_cast<Shared::PlayerFriendLatestChapter>(one.Info.back())->Segment = player->Campaign.SegmentId;
    return one;
}

// The id of another player; empty for an inhabitant.
std::string PlayerBehind(const Call& call, const std::string& friendCode) {
    if (FindInhabitant(call, friendCode)) return "";
    for (const std::string& id : call.Store.PlayersNamed())
        if (id != call.PlayerId() && FriendCodeOf(id) == friendCode) return id;
    throw Refusal{11101, "Nobody has this friend code"};
}

template <class Kind>
void MarkAsSeen(const Call& call) {
    std::erase_if(
        call.Notes().Unread, [](const auto& news) { return std::dynamic_pointer_cast<Kind>(news) != nullptr; });
}

// There is never more than one request between two players, so its id is the other one's code.
template <class T>
std::shared_ptr<T> RecordOf(const Call& call, const Acquaintance& known) {
    auto record = known.PlayerId.empty() ? Introduce<T>(*FindInhabitant(call, known.FriendCode), call.Now)
                                         : Introduce<T>(Portray(call, known.PlayerId), call.Now);
    if constexpr (std::is_same_v<T, Shared::FriendDetail>) record->FriendRequestId = known.FriendCode;
    if constexpr (std::is_same_v<T, Shared::BlacklistItem>) record->Time = known.Since;
    return record;
}

// All who stand so with the player.
template <class T>
std::vector<std::shared_ptr<T>> All(const Call& call, Standing standing) {
    std::vector<std::shared_ptr<T>> records;
    for (const Acquaintance& known : call.Notes().Acquaintances)
        if (known.Standing == standing) records.push_back(RecordOf<T>(call, known));
    return records;
}

std::shared_ptr<Shared::PlayerFriendRequestDetail> RequestOf(const Call& call, const Acquaintance& known) {
    auto request = std::make_shared<Shared::PlayerFriendRequestDetail>();
    request->RequestId = known.FriendCode;
    request->Type = known.Standing == Standing::Asked ? FriendRequestType::Sent : FriendRequestType::Received;
    request->FriendData = RecordOf<Shared::PlayerFriendDataModel>(call, known);
    return request;
}

std::vector<std::string> Asking(const Call& call) {
    std::vector<std::string> codes;
    for (const Acquaintance& known : call.Notes().Acquaintances)
        if (known.Standing == Standing::Asks) codes.push_back(known.FriendCode);
    return codes;
}

std::vector<std::shared_ptr<Shared::PlayerFriendRequestDetail>> OpenRequests(const Call& call) {
    std::vector<std::shared_ptr<Shared::PlayerFriendRequestDetail>> open;
    for (const Acquaintance& known : call.Notes().Acquaintances)
        if (known.Standing == Standing::Asked || known.Standing == Standing::Asks)
            open.push_back(RequestOf(call, known));
    return open;
}

// Inhabitants always have room for one more.
bool HasRoomAtOther(const Call& call, const std::string& friendCode) {
    const Acquaintance* known = FindAcquaintance(call, friendCode);
    return !known || known->PlayerId.empty() ||
           FriendsOf(*call.Store.LoadLedger(known->PlayerId)).size() < ZVK::MostFriends;
}

std::shared_ptr<Shared::FriendDetail> Befriend(
    Call& call, Shared::PlayerDataModel& player, const std::string& friendCode) {
    if (!Is(call, friendCode, Standing::Asks))
        throw Refusal{ErrorCodes::NoSuchFriendRequest, "There is no such request"};
    if (!HasRoomAtOther(call, friendCode)) throw Refusal{11106, "The other one has no room for more friends"};
    Set(call, friendCode, Standing::Friend);
    Did<Shared::FriendAcceptRequestQuestItem>(call, player);
    Did<Shared::GetFriendQuestItem>(call, player);
    return RecordOf<Shared::FriendDetail>(call, *FindAcquaintance(call, friendCode));
}

// ---- Lists

void GetSettings(Call&, FriendSettingReponse& reply) {
    reply.Settings = std::make_shared<Shared::FriendSettings>();
    reply.Settings->Options["max-friends"] = {std::to_string(ZVK::MostFriends)};
    reply.Settings->Options["max-sent-request"] = {std::to_string(ZVK::MostSentFriendRequests)};
}

void GetFriends(Call& call, const GetFriendListRequestMessage& body, FriendListResponse& reply) {
    call.Player(body.PlayerId);
    reply.Friends = All<Shared::FriendDetail>(call, Standing::Friend);
    MarkAsSeen<Shared::NewFriendReadStatus>(call);
}

// Clients ask for all of it when they start, long before anybody looks.
void GetAll(Call& call, const GetFriendListRequestMessage& body, FriendListResponse& reply) {
    call.Player(body.PlayerId);
    reply.Friends = All<Shared::FriendDetail>(call, Standing::Friend);
    reply.FriendData = std::make_shared<Shared::PlayerFriendDataModel>();
    reply.FriendData->FriendCode = FriendCodeOf(body.PlayerId);
    reply.FriendData->Name = call.Player(body.PlayerId).PlayerInfo.Name;
    reply.Blacklist = All<Shared::BlacklistItem>(call, Standing::Blocked);
    reply.ActiveRequest = OpenRequests(call);
    if (std::exchange(call.Notes().IsClientStarting, false)) return;
    MarkAsSeen<Shared::NewFriendRequestReadStatus>(call);
}

void GetOpenRequests(Call& call, const GetFriendListRequestMessage& body, FriendRequestListResponse& reply) {
    call.Player(body.PlayerId);
    reply.ActiveRequest = OpenRequests(call);
    MarkAsSeen<Shared::NewFriendRequestReadStatus>(call);
}

void Suggest(Call& call, const GetFriendSuggestions& body, FriendSuggestionResponse& reply) {
    call.Player(body.PlayerId);
    std::vector<const Inhabitant*> strangers;
    for (const auto& one : call.Content.Inhabitants)
        if (const Acquaintance* known = FindAcquaintance(call, one->FriendCode);
            !known || known->Standing == Standing::Past)
            strangers.push_back(one.get());
    reply.Suggestions = std::make_shared<Shared::FriendSuggestionDataList>();
    reply.Suggestions->PlayerId = body.PlayerId;
    while (strangers.size() > SuggestionCount) {
        const Inhabitant* left = call.Draw(strangers);
        std::erase(strangers, left);
    }
    std::ranges::sort(strangers, {}, &Inhabitant::HoursAway);  // the lesson points at the first
    for (const Inhabitant* one : strangers)
        reply.Suggestions->Suggestions.push_back(Introduce<Shared::FriendSuggestionData>(*one, call.Now));
}

void Search(Call& call, const SearchPlayerRequestMessage& body, SearchPlayerResponse& reply) {
    call.Player(body.PlayerId);
    const std::string wanted = ZVK::ToUpper(body.FriendCode.value_or(""));  // nobody types it in capitals
    for (const auto& one : call.Content.Inhabitants) {
        bool isMeant = body.FriendCode
                           ? ZVK::ToUpper(one->FriendCode) == wanted
                           : ZVK::ToLower(one->Name).find(ZVK::ToLower(body.Name.value_or(""))) != std::string::npos;
        if (isMeant && !Is(call, one->FriendCode, Standing::Blocked))
            reply.Results.push_back(Introduce<Shared::PlayerFriendDataModel>(*one, call.Now));
    }
    for (const std::string& id : call.Store.PlayersNamed(body.Name.value_or(""))) {
        if (reply.Results.size() >= SearchCount) break;
        std::string code = FriendCodeOf(id);
        if (id != body.PlayerId && (!body.FriendCode || code == wanted) && !Is(call, code, Standing::Blocked))
            reply.Results.push_back(Introduce<Shared::PlayerFriendDataModel>(Portray(call, id), call.Now));
    }
}

// ---- Requests

void Ask(Call& call, const SendFriendRequestMessage& body, SendFriendRequestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    std::string playerId = PlayerBehind(call, body.FriendCode);
    if (const Acquaintance* known = FindAcquaintance(call, body.FriendCode); known && known->Standing != Standing::Past)
        throw Refusal{ErrorCodes::FriendAlready, "These two know each other already"};
    auto sent = std::ranges::count(call.Notes().Acquaintances, Standing::Asked, &Acquaintance::Standing);
    if (sent >= ZVK::MostSentFriendRequests)
        throw Refusal{ErrorCodes::TooManyFriendRequests, "Too many requests are open"};
    Set(call, body.FriendCode, Standing::Asked, playerId);
    Did<Shared::FriendSendRequestQuestItem>(call, player);
    reply.Detail = RequestOf(call, *FindAcquaintance(call, body.FriendCode));
}

void Accept(Call& call, const AcceptFriendRequestMessage& body, AcceptFriendRequestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!HasRoomFor(call, 1)) throw Refusal{ErrorCodes::FriendListFull, "There is no room for more friends"};
    reply.NewFriends = {Befriend(call, player, body.RequestId)};
}

void AcceptAll(Call& call, const AcceptAllFriendRequestMessage& body, AcceptFriendRequestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    std::vector<std::string> asking = Asking(call);
    if (!HasRoomFor(call, asking.size()))
        throw Refusal{ErrorCodes::FriendListFull, "There is no room for more friends"};
    for (const std::string& code : asking)
        if (HasRoomAtOther(call, code))  // the others still ask
            reply.NewFriends.push_back(Befriend(call, player, code));
    if (reply.NewFriends.empty() && !asking.empty()) throw Refusal{11106, "They have no room for more friends"};
}

void Decline(Call& call, const DeclineFriendRequestMessage& body, DeclineFriendRequestResponse&) {
    call.Player(body.PlayerId);
    if (!Is(call, body.RequestId, Standing::Asks))
        throw Refusal{ErrorCodes::NoSuchFriendRequest, "There is no such request"};
    Set(call, body.RequestId, Standing::Past);
}

void DeclineAll(Call& call, const DeclineAllFriendRequestMessage& body, DeclineFriendRequestResponse&) {
    call.Player(body.PlayerId);
    for (const std::string& code : Asking(call)) Set(call, code, Standing::Past);
}

// ---- Partings

void Remove(Call& call, const RemoveFriendFromListMessage& body, RemoveFriendFromListResponse& reply) {
    call.Player(body.PlayerId);
    if (Is(call, body.FriendCode, Standing::Friend)) Set(call, body.FriendCode, Standing::Past);
    reply.PlayerFriendList = std::make_shared<Shared::PlayerFriendList>();
    reply.PlayerFriendList->PlayerId = body.PlayerId;
    reply.PlayerFriendList->FriendCode = FriendCodeOf(body.PlayerId);
    for (const Acquaintance& known : FriendsOf(call.Notes()))
        reply.PlayerFriendList->Friends.push_back(std::make_shared<Shared::FriendDataModel>(
            Shared::FriendDataModel{known.FriendCode, known.FriendCode, known.Since}));
}

void Block(Call& call, const AddToBlacklistRequestMessage& body, BlacklistResponse& reply) {
    call.Player(body.PlayerId);
    Set(call, body.FriendCode, Standing::Blocked, PlayerBehind(call, body.FriendCode));
    reply.BlacklistData = All<Shared::BlacklistItem>(call, Standing::Blocked);
}

void Unblock(Call& call, const RemoveFromBlacklistRequestMessage& body, BlacklistResponse& reply) {
    call.Player(body.PlayerId);
    if (Is(call, body.FriendCode, Standing::Blocked)) Set(call, body.FriendCode, Standing::Past);
    reply.BlacklistData = All<Shared::BlacklistItem>(call, Standing::Blocked);
}

}  // namespace

std::string FriendCodeOf(const std::string& playerId) {
    return ZVK::ToUpper(Engine::ToHex(Engine::Md5(playerId)).substr(0, 16));
}

const Inhabitant* FindInhabitant(const Call& call, const std::string& friendCode) {
    for (const auto& one : call.Content.Inhabitants)
        if (one->FriendCode == friendCode) return one.get();
    return nullptr;
}

std::vector<Acquaintance> FriendsOf(const Ledger& notes) {
    std::vector<Acquaintance> friends;
    std::ranges::copy_if(notes.Acquaintances, std::back_inserter(friends),
        [](const auto& known) { return known.Standing == Standing::Friend; });
    return friends;
}

std::shared_ptr<Shared::FriendDetail> DetailOf(const Call& call, const Acquaintance& known) {
    return RecordOf<Shared::FriendDetail>(call, known);
}

void LeaveFriends(const Call& call) {
    for (const Acquaintance& known : call.Notes().Acquaintances) {
        if (known.PlayerId.empty()) continue;
        auto notes = call.Store.LoadLedger(known.PlayerId);
        std::erase_if(notes->Acquaintances, [&](const auto& other) { return other.PlayerId == call.PlayerId(); });
        call.Store.SaveLedger(known.PlayerId, *notes);
    }
}

void MeetInhabitants(Call& call, Shared::PlayerDataModel& player) {
    std::erase_if(call.Notes().Acquaintances,
        [&](const auto& known) { return known.PlayerId.empty() && !FindInhabitant(call, known.FriendCode); });
    for (const auto& one : call.Content.Inhabitants) {
        const Acquaintance* known = FindAcquaintance(call, one->FriendCode);
        if (!known && one->AsksAfter && player.StartDay + Minutes(*one->AsksAfter) <= call.Now) {
            Set(call, one->FriendCode, Standing::Asks);
            Announce<Shared::NewFriendRequestReadStatus>(call.Notes(), one->FriendCode);
        } else if (known && known->Standing == Standing::Asked && one->AnswersAfter &&
                   known->Since + Minutes(*one->AnswersAfter) <= call.Now && HasRoomFor(call, 1)) {
            Set(call, one->FriendCode, Standing::Friend);
            Did<Shared::GetFriendQuestItem>(call, player);
            Announce<Shared::NewFriendReadStatus>(call.Notes(), one->FriendCode);
        }
    }
}

void AddFriends(Endpoints& endpoints) {
    endpoints.Add("GetFriendSetting", GetSettings);
    endpoints.Add("GetFriendList", GetAll);
    endpoints.Add("GetFriendListOnly", GetFriends);
    endpoints.Add("GetFriendRequestList", GetOpenRequests);
    endpoints.Add("GetFriendSuggestions", Suggest);
    endpoints.Add("SearchPlayerByName", Search);
    endpoints.Add("SearchPlayerByFriendCode", Search);
    endpoints.Add("SendFriendRequest", Ask);
    endpoints.Add("AcceptFriendRequest", Accept);
    endpoints.Add("AcceptAllFriendRequests", AcceptAll);
    endpoints.Add("DeclineFriendRequest", Decline);
    endpoints.Add("DeclineAllFriendRequest", DeclineAll);
    endpoints.Add("RemoveFriendFromList", Remove);
    endpoints.Add("AddToBlacklist", Block);
    endpoints.Add("RemoveFromBlacklist", Unblock);
}

}  // namespace Server
