#include "server/Rental.h"

#include "data/heroes/LentHeroes.h"
#include "records/Attachments.h"
#include "records/FriendMessages.h"
#include "server/Friends.h"
#include "server/Heroes.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

using Shared::PlayerBorrowedHeroItem;
using Shared::PlayerLendHeroItem;

namespace {

constexpr size_t SetSize = 3;  // lent at once, and borrowed at once

Engine::TimeSpan Period(const Call& call) { return Engine::TimeSpan::FromHours(call.Content.Settings.LendingHours); }

std::vector<std::shared_ptr<Shared::PlayerFriendInfo>> NameTag(const std::string& name) {
    auto info = std::make_shared<Shared::PlayerBorrowerNameInfo>();
    info->Name = name;
    return {info};
}

// ---- Lending

// Every half hour one of the player's friends takes the next of the heroes.
std::shared_ptr<Shared::PlayerLendHeroesDataModel> Lent(Call& call, Shared::PlayerDataModel& player) {
    auto lent = std::make_shared<Shared::PlayerLendHeroesDataModel>();
    lent->ActiveUntil = call.Notes().LentUntil;
    auto friends = FriendsOf(call);
    for (const std::string& id : call.Notes().LentHeroes) {
        auto item = std::make_shared<PlayerLendHeroItem>();
        item->RosterId = id;
        item->Info = ZVK::ToLendInfo(OwnedHero(player, id));
        size_t place = lent->LendHeroList.size();
        auto taken =
            lent->ActiveUntil - Period(call) + Engine::TimeSpan::FromMinutes(30 * (static_cast<double>(place) + 1));
        if (place < friends.size() && taken <= call.Now) {
            item->BorrowedBy = friends[place]->FriendCode;
            item->BorrowerInfo = NameTag(friends[place]->Name);
        }
        lent->LendHeroList.push_back(item);
    }
    return lent;
}

void GetLent(Call& call, const GetPlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    reply.PlayerLendHeroes = Lent(call, call.Player(body.PlayerId));
}

void Lend(Call& call, const UpdatePlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!call.Notes().LentHeroes.empty()) throw Refusal{11201, "Other heroes are lent already"};
    auto ids = body.RosterIds;
    std::ranges::sort(ids);
    if (ids.size() != SetSize || std::ranges::adjacent_find(ids) != ids.end())
        throw Refusal{11202, "Three heroes are lent together"};
    for (const std::string& id : ids) OwnedHero(player, id);
    call.Notes().LentHeroes = body.RosterIds;
    call.Notes().LentUntil = call.Now + Period(call);
    reply.PlayerLendHeroes = Lent(call, player);
}

void ClaimLending(Call& call, const GetPlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (call.Notes().LentHeroes.empty() || call.Notes().LentUntil > call.Now)
        throw Refusal{11203, "There is no reward yet"};
    call.Notes().LentHeroes.clear();
    GiveAndTell(call, player, call.Content.Settings.LendingReward, reply);
    reply.PlayerLendHeroes = Lent(call, player);
}

// ---- Borrowing

const PlayerBorrowedHeroItem* FindHeld(const Call& call, const std::string& rosterId) {
    for (const auto& item : call.Notes().BorrowedHeroes)
        if (item->RosterId == rosterId && item->AvailableUntil > call.Now) return item.get();
    return nullptr;
}

std::shared_ptr<Shared::PlayerBorrowedHeroesDataModel> Borrowed(Call& call, const std::string& playerId) {
    const Shared::PlayerDataModel& player = call.Player(playerId);
    auto borrowed = std::make_shared<Shared::PlayerBorrowedHeroesDataModel>();
    borrowed->PlayerId = playerId;
    borrowed->FriendCode = FriendCodeOf(playerId);
    std::ranges::copy_if(call.Notes().BorrowedHeroes, std::back_inserter(borrowed->BorrowedList),
        [&](const auto& item) { return item->AvailableUntil > call.Now; });
    for (const Inhabitant* lender : FriendsOf(call)) {
        if (lender->Lends.empty()) continue;
        auto offer = std::make_shared<Shared::PlayerLendHeroesDataModel>();
        offer->Detail = Introduce<Shared::FriendDetail>(*lender, call.Now);
        offer->ActiveUntil = call.Now + Period(call);
        for (const auto& hero : lender->Lends) {
            auto item = offer->LendHeroList.emplace_back(std::make_shared<PlayerLendHeroItem>(*hero));
            if (!FindHeld(call, hero->RosterId)) continue;
            item->BorrowedBy = borrowed->FriendCode;
            item->BorrowerInfo = NameTag(player.PlayerInfo.Name);
        }
        borrowed->LenderFriends.push_back(offer);
    }
    return borrowed;
}

void GetBorrowed(Call& call, const GetPlayerBorrowDataMessage& body, GetPlayerBorrowDataResponse& reply) {
    reply.PlayerBorrowHeroes = Borrowed(call, body.PlayerId);
}
void GetBorrowable(Call& call, const FriendBorrowableHeroesMessage& body, GetPlayerBorrowDataResponse& reply) {
    reply.PlayerBorrowHeroes = Borrowed(call, body.PlayerId);
}

void Borrow(Call& call, const PlayerBorrowHeroRequestMessage& body, GetPlayerBorrowDataResponse& reply) {
    call.Player(body.PlayerId);
    auto friends = FriendsOf(call);
    auto lender = std::ranges::find(friends, body.LenderFriendCode, &Inhabitant::FriendCode);
    if (lender == friends.end()) throw Refusal{11211, "Only friends lend heroes"};
    auto hero = std::ranges::find((*lender)->Lends, body.RosterId, &PlayerLendHeroItem::RosterId);
    if (hero == (*lender)->Lends.end() || FindHeld(call, body.RosterId))
        throw Refusal{11212, "This hero isn't there any more"};
    auto& held = call.Notes().BorrowedHeroes;
    if (std::ranges::count_if(held, [&](const auto& item) { return item->AvailableUntil > call.Now; }) >=
        static_cast<std::ptrdiff_t>(SetSize))
        throw Refusal{11213, "The player has borrowed enough heroes"};
    std::erase_if(held, [&](const auto& item) { return item->AvailableUntil + Period(call) <= call.Now; });
    auto item = held.emplace_back(std::make_shared<PlayerBorrowedHeroItem>());
    item->LenderId = (*lender)->FriendCode;
    item->RosterId = body.RosterId;
    item->AvailableUntil = call.Now + Period(call);
    item->Info = (*hero)->Info;
    item->LenderInfo = NameTag((*lender)->Name);
    reply.PlayerBorrowHeroes = Borrowed(call, body.PlayerId);
}

}  // namespace

const PlayerBorrowedHeroItem* FindBorrowed(const Call& call, const std::string& rosterId) {
    for (const auto& item : call.Notes().BorrowedHeroes)
        if (item->RosterId == rosterId && !item->Won) return item.get();
    return nullptr;
}

void SendHome(Call& call, const std::vector<std::string>& formation, BaseResponse& reply) {
    auto news = std::make_shared<BorrowUpdateItemAttachment>();
    for (const auto& item : call.Notes().BorrowedHeroes)
        if (!item->Won && std::ranges::count(formation, item->RosterId)) {
            item->Won = true;
            news->RosterIds.push_back(item->RosterId);
        }
    if (!news->RosterIds.empty()) reply.AddAttach(news);
}

void AddRental(Endpoints& endpoints) {
    endpoints.Add("GetPlayerLendData", GetLent);
    endpoints.Add("UpdatePlayerLendData", Lend);
    endpoints.Add("ClaimLendRewards", ClaimLending);
    endpoints.Add("PlayerGetBorrowedHeroes", GetBorrowed);
    endpoints.Add("GetFriendBorrowableHeroes", GetBorrowable);
    endpoints.Add("PlayerBorrowHero", Borrow);
}

}  // namespace Server
