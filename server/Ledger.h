#pragma once

#include "records/Campaign.h"
#include "records/Dungeons.h"
#include "records/Friends.h"
#include "records/Heroes.h"
#include "records/Items.h"
#include "records/Labyrinth.h"
#include "records/Mails.h"
#include "records/Mudras.h"
#include "records/Quests.h"
#include "records/Store.h"
#include "server/FightClubRecords.h"
#include "server/Offers.h"

namespace Server {

// In the store where nobody pays.
struct Order {
    std::string ProductId, OrderId, Token;
    bool IsSpent = false;      // given by the game
    bool IsConfirmed = false;  // to the store
    RECORD(Order, ProductId, OrderId, Token, IsSpent, IsConfirmed)
};

// How a player stands with somebody else on the server, whom he has `Asked` to be friends, or who `Asks` him. Who was
// declined or removed stays as `Past`, so that he doesn't ask again by himself.
enum class Standing { Past, Asked, Asks, Friend, Blocked };
ENUM_NAMES(Standing, Past, Asked, Asks, Friend, Blocked)
struct Acquaintance {
    std::string FriendCode;
    Server::Standing Standing = Server::Standing::Past;
    Engine::DateTime Since;
    std::string PlayerId;  // empty for an inhabitant. Never told: whoever knows it can play in his place
    RECORD(Acquaintance, FriendCode, Standing, Since, PlayerId)
};

// How far a player has come in a dungeon, which begins anew whenever its event does.
struct DungeonRun {
    Engine::DateTime OpenedAt;
    std::shared_ptr<ZVK::Shared::PlayerDungeonEventDataModel> Player;
    RECORD(DungeonRun, OpenedAt, Player)
};

// What the server remembers of a player beyond the record that it shares with the client. A time that something waits
// for also stands in `SetRight` (Call.cpp), or it may wait for years after the device's clock was ahead.
struct Ledger {
    Engine::DateTime LastDay;                  // when daily things were renewed
    Engine::DateTime LoadedAt;                 // by the player's client, which shows that day until it loads him again
    Engine::DateTime AheadSince;               // when the clock was found to have been ahead; 0 when it wasn't
    bool IsClientStarting = false;             // until it has asked for the friends
    std::vector<std::string> LockedHeroes;     // roster ids
    std::vector<std::string> CollectedHeroes;  // hero ids, also of those that are gone
    int32_t HighestHeroLevel = 0;              // likewise
    Engine::Dictionary<ZVK::Shared::CurrencyType, int64_t> MoneyCollected;  // in all, whatever became of it
    std::string Successor;                                                  // the player who began anew in his place
    std::vector<std::shared_ptr<ZVK::Shared::PlayerMudraModel>> Mudras;
    int32_t HighestMudraLevel = 0, HighestMudraRank = 0, MudraRankUps = 0;  // also of those that went with their heroes
    std::vector<std::string> ErrandBoard;                                   // ids of those on offer or under way
    std::vector<std::string> ClaimedMilestones;
    std::vector<std::shared_ptr<ZVK::Shared::MailDataModel>> Mails;
    std::vector<std::string> MailsSent;  // ids, also of those that are gone
    std::vector<std::shared_ptr<ZVK::Shared::PlayerReadStatusItemDataModel>> Unread;
    ZVK::Shared::PlayerChronicleDataModel Chronicles;
    std::vector<Acquaintance> Acquaintances;
    std::vector<std::string> LentHeroes;                                        // roster ids
    std::vector<std::shared_ptr<ZVK::Shared::PlayerLendHeroItem>> TakenHeroes;  // those of them that other players have
    Engine::DateTime LentUntil;
    std::vector<std::shared_ptr<ZVK::Shared::PlayerBorrowedHeroItem>> BorrowedHeroes;
    Engine::Dictionary<std::string, bool> UsedBanners;  // of summons
    Engine::Dictionary<std::string, bool> Visited;      // places outside of the game
    // Of the quests that all players fill together, by event.
    Engine::Dictionary<std::string, std::vector<ZVK::Shared::PlayerCommunityClaimData>> CommunityClaims;
    int32_t Rating = 0;  // of the game, in stars; 0 until it was given
    Engine::DateTime AskRatingFrom;
    std::shared_ptr<ZVK::Shared::PlayerStoreDataModel> Store;       // what lies there
    Engine::DateTime StoreDay;                                      // since when
    Engine::Dictionary<std::string, Engine::DateTime> StoreCycles;  // when deals could last be bought anew, by store
    std::vector<std::string> SecondPortions;  // of free deals from before that nobody took, as "store/deal"
    std::vector<Order> Orders;
    std::vector<std::shared_ptr<ZVK::Shared::PlayerSubscriptionModel>> Subscriptions;
    std::vector<std::shared_ptr<ZVK::Shared::PlayerEventStoreModel>> EventStores;
    Engine::Dictionary<std::string, Engine::DateTime> EventStoresSince;  // the event's beginning, by "event.store"
    // What has gathered in the chest beside currencies; what isn't whole yet waits for the next time.
    Engine::Dictionary<std::string, double> ItemIncome;  // by item
    double ExpIncome = 0;
    int32_t TowerFloor = 0;  // how many are cleared
    std::shared_ptr<ZVK::Shared::LabyrinthPlayerModel> Labyrinth, LabyrinthBefore;
    int32_t LabyrinthBosses = 0;  // defeated in all labyrinths
    std::vector<DungeonRun> Dungeons;
    Membership Club;
    int32_t HighestClubPoints = 0;  // in all seasons
    OfferBook Offers;
    RECORD(Ledger, LastDay, LoadedAt, AheadSince, IsClientStarting, LockedHeroes, CollectedHeroes, HighestHeroLevel,
        MoneyCollected, Successor, Mudras, HighestMudraLevel, HighestMudraRank, MudraRankUps, ErrandBoard,
        ClaimedMilestones, Mails, MailsSent, Unread, Chronicles, Acquaintances, LentHeroes, TakenHeroes, LentUntil,
        BorrowedHeroes, UsedBanners, Visited, CommunityClaims, Rating, AskRatingFrom, Store, StoreDay, StoreCycles,
        SecondPortions, Orders, Subscriptions, EventStores, EventStoresSince, ItemIncome, ExpIncome, TowerFloor,
        Labyrinth, LabyrinthBefore, LabyrinthBosses, Dungeons, Club, HighestClubPoints, Offers)
};

}  // namespace Server
