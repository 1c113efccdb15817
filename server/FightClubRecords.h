#pragma once

#include "records/FightClub.h"
#include "records/Mudras.h"

// What the server keeps of the fight club, beyond the records that it shares with the client.

namespace Server {

// Somebody to fight when no other player stands near.
struct ClubBot {
    std::string BotId, Name, Avatar;
    int32_t Tier = 1, Level = 1;
    std::vector<std::string> Heroes;  // ids of its favourites; others take the places of those whom an arena bans
    RECORD(ClubBot, BotId, Name, Avatar, Tier, Level, Heroes)
};

// Six heroes by their places, free ones with an empty id, and the mudras among them.
struct ClubTeam {
    std::vector<std::shared_ptr<ZVK::Shared::HeroPossession>> Heroes;
    std::vector<std::shared_ptr<ZVK::Shared::PlayerMudraModel>> Mudras;
    RECORD(ClubTeam, Heroes, Mudras)
};

struct Duel {
    int32_t Seed = 0;
    std::string SeasonId, Device;  // on which it is fought
    std::shared_ptr<ZVK::Shared::MatchingOpponent> Opponent;
    ClubTeam Theirs, Ours;
    bool IsConfirmed = false;  // the party has set out, and the token is spent
    RECORD(Duel, Seed, SeasonId, Device, Opponent, Theirs, Ours, IsConfirmed)
};

// A player's place in the club, in the last season that he has joined.
struct Membership {
    std::shared_ptr<ZVK::Shared::PlayerFightClubDataModel> Player;  // null before the first
    std::vector<std::shared_ptr<ZVK::Shared::FightClubBattleHistoryDataModel>> History;
    std::shared_ptr<Duel> Pending;
    Engine::DateTime LastDay;     // when tokens and gems were given
    int32_t FreeTokens = 0;       // that are left of that day's; duels take them before any others
    Engine::DateTime LastAttack;  // on the player's guard
    bool HasSeasonReward = false;
    std::shared_ptr<ZVK::Shared::PlayerLeaderboardMember> Arena;  // the player's place in the older arena
    RECORD(Membership, Player, History, Pending, LastDay, FreeTokens, LastAttack, HasSeasonReward, Arena)
};

}  // namespace Server
