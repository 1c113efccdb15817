#include "server/Rental.h"

#include "data/heroes/LentHeroes.h"
#include "foundation/RecordRules.h"
#include "records/Attachments.h"
#include "records/FriendMessages.h"
#include "server/Friends.h"
#include "server/Heroes.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"
#include "server/Rewards.h"
#include "simulation/StatGrowth.h"

#include <algorithm>

namespace Server {

using Shared::PlayerBorrowedHeroItem;
using Shared::PlayerLendHeroItem;

namespace {

Engine::TimeSpan Period(const Call& call) { return Engine::TimeSpan::FromHours(call.Content.Settings.LendingHours); }

std::vector<std::shared_ptr<Shared::PlayerFriendInfo>> NameTag(const std::string& name) {
    auto info = std::make_shared<Shared::PlayerBorrowerNameInfo>();
    info->Name = name;
    return {info};
}

// ---- Lending

// The heroes that a player lends, and who has them: other players, and his friends among the inhabitants, of whom one
// comes every half hour for the next hero.
std::vector<std::shared_ptr<PlayerLendHeroItem>> LentBy(
    const Call& call, const Shared::PlayerDataModel& player, const Ledger& notes) {
    std::vector<const Inhabitant*> neighbours;
    for (const Acquaintance& known : FriendsOf(notes))
        if (const Inhabitant* one = FindInhabitant(call, known.FriendCode)) neighbours.push_back(one);
    std::vector<std::shared_ptr<PlayerLendHeroItem>> lent;
    for (size_t place = 0; place < notes.LentHeroes.size(); ++place) {
        const std::string& id = notes.LentHeroes[place];
        auto hero = std::ranges::find(player.Heroes.Heroes, id, &Shared::HeroRosterData::RosterId);
        if (hero == player.Heroes.Heroes.end()) continue;
        auto taken = std::ranges::find(notes.TakenHeroes, id, &PlayerLendHeroItem::RosterId);
        bool isWithPlayer = taken != notes.TakenHeroes.end();
        auto item = lent.emplace_back(
            std::make_shared<PlayerLendHeroItem>(isWithPlayer ? **taken : PlayerLendHeroItem{.RosterId = id}));
        item->Info = ZVK::ToLendInfo(**hero);
        auto comes =
            notes.LentUntil - Period(call) + Engine::TimeSpan::FromMinutes(30 * (static_cast<double>(place) + 1));
        if (isWithPlayer || place >= neighbours.size() || comes > call.Now) continue;
        item->BorrowedBy = neighbours[place]->FriendCode;
        item->BorrowerInfo = NameTag(neighbours[place]->Name);
    }
    return lent;
}

std::shared_ptr<Shared::PlayerLendHeroesDataModel> Lent(const Call& call, const Shared::PlayerDataModel& player) {
    auto lent = std::make_shared<Shared::PlayerLendHeroesDataModel>();
    lent->ActiveUntil = call.Notes().LentUntil;
    lent->LendHeroList = LentBy(call, player, call.Notes());
    return lent;
}

void GetLent(Call& call, const GetPlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    reply.PlayerLendHeroes = Lent(call, call.Player(body.PlayerId));
}

void Lend(Call& call, const UpdatePlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!call.Notes().LentHeroes.empty()) throw Refusal{ErrorCodes::PlayerOutdated, "Other heroes are lent already"};
    auto ids = body.RosterIds;
    std::ranges::sort(ids);
    if (ids.size() != ZVK::HeroesLentAtOnce || std::ranges::adjacent_find(ids) != ids.end())
        throw Refusal{11202, "Three heroes are lent together"};
    for (const std::string& id : ids) OwnedHero(player, id);
    call.Notes().LentHeroes = body.RosterIds;
    call.Notes().LentUntil = call.Now + Period(call);
    Did<Shared::RentLendUpdateQuestItem>(call, player);
    reply.PlayerLendHeroes = Lent(call, player);
}

void ClaimLending(Call& call, const GetPlayerLendDataMessage& body, GetPlayerLendDataResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (call.Notes().LentHeroes.empty() || call.Notes().LentUntil > call.Now)
        throw Refusal{ErrorCodes::PlayerOutdated, "There is no reward yet"};
    call.Notes().LentHeroes.clear();
    call.Notes().TakenHeroes.clear();
    GiveAndTell(call, player, call.Content.Settings.LendingReward, reply);
    reply.PlayerLendHeroes = Lent(call, player);
}

// ---- Borrowing

// Whose time ran out counts for another week: the battle may have begun before, and clients tell that late of one that
// was won while the server didn't answer.
bool IsGone(const Call& call, const PlayerBorrowedHeroItem& item) {
    return item.AvailableUntil + Engine::TimeSpan::FromDays(7) <= call.Now;
}

// Who has won goes home.
bool IsHere(const Call& call, const PlayerBorrowedHeroItem& item) {
    return !item.Won && item.AvailableUntil > call.Now;
}

const PlayerBorrowedHeroItem* FindHeld(const Call& call, const std::string& rosterId) {
    for (const auto& item : call.Notes().BorrowedHeroes)
        if (item->RosterId == rosterId && item->AvailableUntil > call.Now) return item.get();
    return nullptr;
}

// Inhabitants lend some of those who stand guard for them, in all that they wear.
std::vector<std::shared_ptr<PlayerLendHeroItem>> LentBy(const Inhabitant& one) {
    std::vector<std::shared_ptr<PlayerLendHeroItem>> lent;
    for (const std::string& id : one.Lends)
        for (const auto& guard : one.Guard.Heroes)
            if (auto hero = dynamic_cast<const Shared::HeroRosterData*>(guard.get()); hero && hero->RosterId == id)
                lent.push_back(std::make_shared<PlayerLendHeroItem>(
                    PlayerLendHeroItem{.RosterId = id, .Info = ZVK::ToLendInfo(*hero)}));
    return lent;
}

// What a friend has to lend; the heroes that somebody has already say so. Null when there is nothing.
std::shared_ptr<Shared::PlayerLendHeroesDataModel> OfferOf(const Call& call, const Acquaintance& lender) {
    auto offer = std::make_shared<Shared::PlayerLendHeroesDataModel>();
    if (const Inhabitant* inhabitant = FindInhabitant(call, lender.FriendCode)) {
        offer->ActiveUntil = call.Now + Period(call);
        offer->LendHeroList = LentBy(*inhabitant);
    } else {
        auto notes = call.Store.LoadLedger(lender.PlayerId);
        offer->ActiveUntil = notes->LentUntil;
        if (notes->LentUntil > call.Now) offer->LendHeroList = LentBy(call, *call.Store.Load(lender.PlayerId), *notes);
    }
    // Who is above the player's best hero comes at that one's level, with no higher rank than it needs, and with
    // nothing but his hands: one alone could win the campaign otherwise.
    const int32_t highest = call.Notes().HighestHeroLevel;
    for (const auto& item : offer->LendHeroList)
        if (auto hero = ZVK::ToRosterData(item->RosterId, item->Info); hero && hero->Level > highest) {
            hero->Level = highest;
            hero->Rank = std::min(hero->Rank, ZVK::Battle::GetHighestRank(highest));
            hero->Equipments = {};
            item->Info = ZVK::ToLendInfo(*hero);
            for (const auto& info : item->Info)
                if (auto level = dynamic_cast<Shared::LendHeroLevel*>(info.get())) level->Capped = true;
        }
    // Who has won is at home again, and comes only once.
    std::erase_if(offer->LendHeroList, [&](const auto& item) {
        const PlayerBorrowedHeroItem* held = FindHeld(call, item->RosterId);
        return held && held->Won;
    });
    if (offer->LendHeroList.empty()) return nullptr;
    // Whom the player still has can't be borrowed again, also when he has been lent anew.
    for (const auto& item : offer->LendHeroList)
        if (const PlayerBorrowedHeroItem* held = FindHeld(call, item->RosterId)) {
            item->BorrowedBy = FriendCodeOf(call.PlayerId());
            item->Info = held->Info;  // the player's best hero may have grown since
        }
    offer->Detail = DetailOf(call, lender);
    return offer;
}

std::shared_ptr<Shared::PlayerBorrowedHeroesDataModel> Borrowed(Call& call, const std::string& playerId) {
    const Shared::PlayerDataModel& player = call.Player(playerId);
    auto borrowed = std::make_shared<Shared::PlayerBorrowedHeroesDataModel>();
    borrowed->PlayerId = playerId;
    borrowed->FriendCode = FriendCodeOf(playerId);
    std::ranges::copy_if(call.Notes().BorrowedHeroes, std::back_inserter(borrowed->BorrowedList),
        [&](const auto& item) { return IsHere(call, *item); });
    for (const Acquaintance& lender : FriendsOf(call.Notes())) {
        auto offer = OfferOf(call, lender);
        if (!offer) continue;
        for (const auto& item : offer->LendHeroList)
            if (item->BorrowedBy == borrowed->FriendCode) item->BorrowerInfo = NameTag(player.PlayerInfo.Name);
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
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto friends = FriendsOf(call.Notes());
    auto lender = std::ranges::find(friends, body.LenderFriendCode, &Acquaintance::FriendCode);
    if (lender == friends.end()) throw Refusal{11211, "Only friends lend heroes"};
    auto offer = OfferOf(call, *lender);
    auto heroes = offer ? offer->LendHeroList : std::vector<std::shared_ptr<PlayerLendHeroItem>>();
    auto hero = std::ranges::find(heroes, body.RosterId, &PlayerLendHeroItem::RosterId);
    if (hero == heroes.end() || !(*hero)->BorrowedBy.empty())
        throw Refusal{ErrorCodes::HeroNotThere, "This hero isn't there any more"};
    auto& held = call.Notes().BorrowedHeroes;
    if (std::ranges::count_if(held, [&](const auto& item) { return IsHere(call, *item); }) >= ZVK::HeroesLentAtOnce)
        throw Refusal{11213, "The player has borrowed enough heroes"};
    std::erase_if(held, [&](const auto& item) { return IsGone(call, *item) || item->RosterId == body.RosterId; });
    auto item = held.emplace_back(std::make_shared<PlayerBorrowedHeroItem>());
    item->LenderId = lender->FriendCode;
    item->RosterId = body.RosterId;
    item->AvailableUntil = call.Now + Period(call);
    item->Info = (*hero)->Info;
    item->LenderInfo = NameTag(offer->Detail->Name);
    if (!lender->PlayerId.empty()) {
        auto notes = call.Store.LoadLedger(lender->PlayerId);
        auto taken = notes->TakenHeroes.emplace_back(std::make_shared<PlayerLendHeroItem>());
        taken->RosterId = body.RosterId;
        taken->BorrowedBy = FriendCodeOf(body.PlayerId);
        taken->BorrowerInfo = NameTag(player.PlayerInfo.Name);
        call.Store.SaveLedger(lender->PlayerId, *notes);
    }
    Did<Shared::RentBorrowHeroQuestItem>(call, player);
    reply.PlayerBorrowHeroes = Borrowed(call, body.PlayerId);
}

}  // namespace

const PlayerBorrowedHeroItem* FindBorrowed(const Call& call, const std::string& rosterId) {
    for (const auto& item : call.Notes().BorrowedHeroes)
        if (item->RosterId == rosterId && !item->Won && !IsGone(call, *item)) return item.get();
    return nullptr;
}

void CountGuests(
    const Call& call, Shared::PlayerDataModel& player, const std::vector<std::string>& formation, bool isWin) {
    if (std::ranges::none_of(formation, [&](const std::string& id) { return FindBorrowed(call, id) != nullptr; }))
        return;
    Did<Shared::RentBattleBorrowHeroQuestItem>(call, player);
    if (isWin) Did<Shared::RentBattleWinBorrowHeroQuestItem>(call, player);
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
