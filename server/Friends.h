#pragma once

#include "records/Friends.h"
#include "server/Call.h"
#include "server/Ledger.h"

namespace Server {

// What friends know the player by. Not his id: whoever knows that can play in his place.
std::string FriendCodeOf(const std::string& playerId);

// Lets the inhabitants ask and answer whose time for it has come.
void MeetInhabitants(Call& call, Shared::PlayerDataModel& player);
// The eldest friendship first.
std::vector<Acquaintance> FriendsOf(const Ledger& notes);
const Inhabitant* FindInhabitant(const Call& call, const std::string& friendCode);  // null for another player
std::shared_ptr<Shared::FriendDetail> DetailOf(const Call& call, const Acquaintance& known);
// Other players forget the one who begins anew.
void LeaveFriends(const Call& call);

// An inhabitant as one of the records that show a player to others.
template <class T>
std::shared_ptr<T> Introduce(const Inhabitant& one, Engine::DateTime now) {
    auto record = std::make_shared<T>();
    static_cast<Shared::IPlayerFriendData&>(*record) = one;
    auto login = std::make_shared<Shared::PlayerLastLoginInfo>();
    login->LastLogin = now - Engine::TimeSpan::FromHours(one.HoursAway);
    record->Info.push_back(login);
    return record;
}

}  // namespace Server
