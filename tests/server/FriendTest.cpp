#include "Fixture.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/FriendMessages.h"
#include "records/ModeMessages.h"
#include "server/Friends.h"

namespace {

// One inhabitant asks new players at once, the other answers after ten minutes.
struct FriendServerTest : ServerTest {
    FriendServerTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              heroes.push_back(std::make_shared<Shared::HeroRosterData>(*heroes.front()));
              heroes[1]->Equipments[ZVK::Hero::EquipSlotType::Head] = "helmet";
              auto add = [&](const char* name, auto&&... when) {
                  tables.Inhabitants.push_back(std::make_shared<Server::Inhabitant>());
                  tables.Inhabitants.back()->FriendCode = tables.Inhabitants.back()->Name = name;
                  ((tables.Inhabitants.back().get()->*when.first = when.second), ...);
              };
              tables.Inhabitants.clear();
              add("Asker", std::pair(&Server::Inhabitant::AsksAfter, 0));
              add("Answerer", std::pair(&Server::Inhabitant::AnswersAfter, 10));
              auto guest = std::make_shared<Shared::HeroRosterData>(*heroes[1]);
              guest->RosterId = "guest";
              guest->Level = 60;
              guest->Rank = 2;
              tables.Inhabitants[0]->Guard.Heroes = {guest};
              tables.Inhabitants[0]->Lends = {"guest"};
              for (auto currency : {Shared::CurrencyType::Gold, Shared::CurrencyType::XP})
                  tables.NewPlayer.Currency.Currencies[currency] = 1000;
          }) {}
    std::string Id = NewPlayer();

    // Each with his place: "+" friend, "?" asks, "!" was asked, "-" blocked.
    std::string Known() { return KnownTo(Id); }
    std::string KnownTo(const std::string& id) {
        auto list = Ask<FriendListResponse>("GetFriendList", GetFriendListRequestMessage{id});
        std::string known;
        for (const auto& one : list->Friends) known += "+" + one->Name;
        for (const auto& one : list->ActiveRequest)
            known += (one->Type == Shared::FriendRequestType::Sent ? "!" : "?") + one->FriendData->Name;
        for (const auto& one : list->Blacklist) known += "-" + one->Name;
        return known;
    }
    template <class Kind>
    int News() {  // in any reply
        auto reply = Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{Id});
        auto unread = reply->Get<UnreadItemAttachment>();
        return unread ? static_cast<int>(std::ranges::count_if(unread->Unreads,
                            [](const auto& one) { return std::dynamic_pointer_cast<Kind>(one) != nullptr; }))
                      : 0;
    }
};

TEST_F(FriendServerTest, InhabitantsAskAndAnswerInTheirOwnTime) {
    EXPECT_EQ(Known(), "?Asker");  // when the player has just been made, and hasn't looked yet
    EXPECT_EQ(News<Shared::NewFriendRequestReadStatus>(), 1);
    EXPECT_EQ(Known(), "?Asker");  // when the client starts: the player hasn't looked yet
    EXPECT_EQ(News<Shared::NewFriendRequestReadStatus>(), 1);
    Known();
    EXPECT_EQ(Known(), "?Asker");
    EXPECT_EQ(News<Shared::NewFriendRequestReadStatus>(), 0);

    ASSERT_TRUE(Ask<SendFriendRequestResponse>("SendFriendRequest", SendFriendRequestMessage{Id, "Answerer"}));
    EXPECT_EQ(Refused("SendFriendRequest", SendFriendRequestMessage{Id, "Answerer"}), 11103);
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{Id, "Answerer"}), 11102);
    EXPECT_EQ(Known(), "?Asker!Answerer");
    Now = Now + TimeSpan::FromMinutes(10);
    EXPECT_EQ(News<Shared::NewFriendReadStatus>(), 1);
    EXPECT_EQ(Known(), "+Answerer?Asker");

    auto accepted = Ask<AcceptFriendRequestResponse>("AcceptAllFriendRequests", AcceptAllFriendRequestMessage{Id});
    ASSERT_EQ(accepted->NewFriends.size(), 1u);
    EXPECT_EQ(Known(), "+Answerer+Asker");
}

// One more asks than fit.
struct CrowdTest : ServerTest {
    CrowdTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.Inhabitants.clear();
              for (int i = 0; i <= 30; ++i) {
                  auto one = tables.Inhabitants.emplace_back(std::make_shared<Server::Inhabitant>());
                  one->FriendCode = one->Name = "Fan" + std::to_string(i);
                  one->AsksAfter = 0;
              }
          }) {}
};

TEST_F(CrowdTest, FriendsAreAsManyAsFit) {
    std::string id = NewPlayer();
    AcceptAllFriendRequestMessage all{id};
    EXPECT_EQ(Refused("AcceptAllFriendRequests", all), 11104);
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{id, "Fan0"}), 0);
    EXPECT_EQ(Refused("DeclineFriendRequest", DeclineFriendRequestMessage{id, "Fan1"}), 0);
    EXPECT_EQ(Refused("AcceptAllFriendRequests", all), 0);

    std::string other = NewPlayer();
    AcceptAllFriendRequestMessage othersAll{other};
    EXPECT_EQ(Refused("DeclineAllFriendRequest", DeclineAllFriendRequestMessage{other}), 0);
    EXPECT_EQ(Refused("SendFriendRequest", SendFriendRequestMessage{id, Server::FriendCodeOf(other)}), 0);
    EXPECT_EQ(Refused("AcceptAllFriendRequests", othersAll), 11106);
    auto left = Ask<RemoveFriendFromListResponse>("RemoveFriendFromList", RemoveFriendFromListMessage{id, "Fan0"});
    EXPECT_EQ(left->PlayerFriendList->Friends.size(), 29u);
    EXPECT_EQ(Refused("AcceptAllFriendRequests", othersAll), 0);
}

TEST_F(FriendServerTest, WhoWasSentAwayDoesNotComeBackByHimself) {
    ASSERT_TRUE(Ask<BaseResponse>("DeclineFriendRequest", DeclineFriendRequestMessage{Id, "Asker"}));
    EXPECT_EQ(Known(), "");
    auto find = [&](const char* name) {
        SearchPlayerRequestMessage body{.PlayerId = Id, .Name = name};
        return Ask<SearchPlayerResponse>("SearchPlayerByName", body)->Results.size();
    };
    EXPECT_EQ(find("ASK"), 1u);
    ASSERT_TRUE(Ask<BlacklistResponse>("AddToBlacklist", AddToBlacklistRequestMessage{Id, "Asker"}));
    EXPECT_EQ(find("ASK"), 0u);
    EXPECT_EQ(Known(), "-Asker");
    auto left = Ask<BlacklistResponse>("RemoveFromBlacklist", RemoveFromBlacklistRequestMessage{Id, "Asker"});
    EXPECT_TRUE(left->BlacklistData.empty());
    EXPECT_EQ(Known(), "");
}

TEST_F(FriendServerTest, NoGuestIsAboveThePlayersBestHero) {
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{Id, "Asker"}), 0);
    PlayerBorrowHeroRequestMessage wish{Id, "Asker", "guest"};
    auto reply = Ask<GetPlayerBorrowDataResponse>("PlayerBorrowHero", wish);
    auto came = reply->PlayerBorrowHeroes->BorrowedList.at(0)->Info;
    EXPECT_EQ(ZVK::GetInfo<Shared::LendHeroLevel>(came)->Level, 1);
    EXPECT_EQ(ZVK::GetInfo<Shared::LendHeroRank>(came)->Rank, 0);
    EXPECT_TRUE(ZVK::GetInfo<Shared::LendHeroEquipments>(came)->Equipments.empty());

    // He stays so, also when that one grows.
    HeroLevelUpMessage training{Player(Id)->Heroes.Heroes[0]->RosterId, Id, 2};
    EXPECT_EQ(Refused("HeroLevelUp", training), 0);
    reply = Ask<GetPlayerBorrowDataResponse>("GetFriendBorrowableHeroes", FriendBorrowableHeroesMessage{Id});
    auto shown = reply->PlayerBorrowHeroes->LenderFriends.at(0)->LendHeroList.at(0)->Info;
    EXPECT_EQ(ZVK::GetInfo<Shared::LendHeroLevel>(shown)->Level, 1);
}

TEST_F(FriendServerTest, PlayersOfOneServerFindAndBefriendEachOther) {
    std::string bo = Ask<CreatePlayerResponse>("CreatePlayer", CreatePlayerMessage{"Bo"})->Player->PlayerId;
    auto find = [&](const std::string& id, const char* name) {
        SearchPlayerRequestMessage body{.PlayerId = id, .Name = name};
        auto results = Ask<SearchPlayerResponse>("SearchPlayerByName", body)->Results;
        return results.size() == 1 ? results[0]->FriendCode : "";
    };
    for (const std::string& id : {Id, bo})
        ASSERT_TRUE(Ask<BaseResponse>("DeclineFriendRequest", DeclineFriendRequestMessage{id, "Asker"}));
    std::string bosCode = find(Id, "bO"), kisCode = find(bo, "ki");
    ASSERT_FALSE(bosCode.empty() || kisCode.empty());
    EXPECT_EQ(find(Id, "Ki"), "");  // himself
    SearchPlayerRequestMessage byCode{.PlayerId = Id, .FriendCode = ZVK::ToLower(bosCode)};
    EXPECT_EQ(Ask<SearchPlayerResponse>("SearchPlayerByFriendCode", byCode)->Results.at(0)->Name, "Bo");

    auto ask = [&] { return Refused("SendFriendRequest", SendFriendRequestMessage{Id, bosCode}); };
    EXPECT_EQ(ask(), 0);
    EXPECT_EQ(KnownTo(Id) + KnownTo(bo), "!Bo?Ki");
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{bo, kisCode}), 0);
    EXPECT_EQ(News<Shared::NewFriendReadStatus>(), 1);
    EXPECT_EQ(KnownTo(Id) + KnownTo(bo), "+Bo+Ki");

    // Friends lend each other heroes, each of them to one player.
    std::vector<std::string> lent;
    auto lender = Player(bo);
    for (const auto& hero : lender->Heroes.Heroes) lent.push_back(hero->RosterId);
    PlayerBorrowHeroRequestMessage wish{Id, bosCode, lent.at(1)};
    EXPECT_EQ(Refused("PlayerBorrowHero", wish), 11212);
    EXPECT_EQ(Refused("UpdatePlayerLendData", UpdatePlayerLendDataMessage{bo, lent}), 0);
    Now = Now + TimeSpan::FromHours(1);
    auto borrowed = Ask<GetPlayerBorrowDataResponse>("PlayerBorrowHero", wish)->PlayerBorrowHeroes;
    ASSERT_EQ(borrowed->BorrowedList.size(), 1u);
    EXPECT_EQ(borrowed->BorrowedList[0]->LenderId, bosCode);
    auto worn = ZVK::GetInfo<Shared::LendHeroEquipments>(borrowed->BorrowedList[0]->Info);
    EXPECT_EQ(worn->Equipments.ValueOr(ZVK::Hero::EquipSlotType::Head, ""), "helmet");
    EXPECT_EQ(Refused("PlayerBorrowHero", wish), 11212);
    auto heroes = Ask<GetPlayerLendDataResponse>("GetPlayerLendData", GetPlayerLendDataMessage{bo})
                      ->PlayerLendHeroes->LendHeroList;
    EXPECT_EQ(heroes.at(0)->BorrowedBy + heroes.at(1)->BorrowedBy, kisCode);

    // Lent anew, he is still with the same player.
    Now = Now + TimeSpan::FromHours(7.5);
    EXPECT_EQ(Refused("ClaimLendRewards", GetPlayerLendDataMessage{bo}), 0);
    EXPECT_EQ(Refused("UpdatePlayerLendData", UpdatePlayerLendDataMessage{bo, lent}), 0);
    EXPECT_EQ(Refused("PlayerBorrowHero", wish), 11212);

    // A battle that began in his time may end later, and be told of within a week.
    CompleteRoomBattleMessage battle;
    battle.PlayerId = Id;
    battle.EventId = "paper-orchard-dungeon";
    battle.RoomId = "orchard-1";
    auto own = Player(Id);
    const std::string first = own->Heroes.Heroes.at(0)->RosterId, second = own->Heroes.Heroes.at(1)->RosterId;
    Now = Now + TimeSpan::FromHours(9);
    for (const auto& party : {std::vector{first, second}, std::vector{lent.at(1), first}}) {
        battle.Formation = party;
        EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 0);
    }
    auto dungeon = Ask<EnterDungeonResponse>("DungeonEnter", EnterDungeonMessage{Id, battle.EventId});
    EXPECT_EQ(dungeon->PlayerDungeon->Formation, (std::vector{second, first})) << "a guest costs nobody his place";
    Now = Now + TimeSpan::FromDays(7);
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 10953);

    // Both have quests about it.
    auto counted = [&](const std::string& id) {
        std::string all;
        for (const char* task : {"ASK", "ACCEPT", "FRIENDS", "LEND", "BORROW", "GUEST", "GUESTWIN"})
            all += std::to_string(Achieved(id, "NEIGHBOURS", task));
        return all;
    };
    EXPECT_EQ(counted(Id), "1010110");
    EXPECT_EQ(counted(bo), "0112000");

    EXPECT_TRUE(Ask<BaseResponse>("AddToBlacklist", AddToBlacklistRequestMessage{bo, kisCode}));
    EXPECT_EQ(KnownTo(Id) + KnownTo(bo), "-Ki");
    EXPECT_EQ(ask(), 0);
    EXPECT_EQ(KnownTo(Id) + KnownTo(bo), "!Bo-Ki");  // he hears nothing of it
    EXPECT_TRUE(Ask<ResetAccountResponse>("ResetAccount", ResetAccountMessage{bo}));
    EXPECT_EQ(KnownTo(Id), "");
}

}  // namespace
