#pragma once

#include "engine/Dictionary.h"
#include "records/ArenaRules.h"

// What is read from the records of the fight club.

namespace ZVK {

class PlayerHeroes;
struct IHeroFrontLibrary;

namespace Battle {
class BattleFormationData;
}
namespace Hero {
struct HeroFrontData;
}  // namespace Hero

// The first item of a kind of a player's record or an opponent's. Null when there is none, also of no record.
template <class T, class Owner>
std::shared_ptr<T> GetItem(const std::shared_ptr<Owner>& owner) {
    if (owner)
        for (const auto& item : owner->Items)
            if (auto found = std::dynamic_pointer_cast<T>(item)) return found;
    return nullptr;
}
template <class T>
void RemoveItem(const std::shared_ptr<Shared::PlayerFightClubDataModel>& record) {
    if (auto item = GetItem<T>(record)) std::erase(record->Items, item);
}

std::vector<std::string> GetRosterIds(const Shared::PlayerHeroFormation& formation);  // by its places
// Of the player's guard, by its places, and of an opponent's.
std::vector<std::string> GetFormationRosterIds(const std::shared_ptr<Shared::PlayerFightClubDataModel>& record);
std::vector<std::string> GetFormationHeroIds(const Shared::MatchingOpponent& opponent);
int GetCombatPoint(const std::shared_ptr<Shared::PlayerFightClubDataModel>& record);
std::string DescribeChange(int points);  // "+23", "−8"

// Null for those whom the player doesn't own.
std::vector<const Hero::HeroFrontData*> GetHeroData(
    const std::vector<std::string>& rosterIds, const PlayerHeroes& owned, const IHeroFrontLibrary& heroes);
// Puts those whom the player owns into the formation.
Battle::BattleFormationData& Init(
    Battle::BattleFormationData& formation, const std::vector<std::string>& party, const PlayerHeroes& owned);

// Whether other opponents must be found.
bool IsExpired(const Shared::PlayerMatchingOpponents* list, Engine::DateTime now);
// Of the next refill of tokens, in diamonds.
int GetCostAmount(const Shared::RefillCost* refill, const Shared::PlayerFightClubDataModel* record);
// Whether every party may fight there.
bool NoFormationRestriction(const Shared::FightClubArenaDataModel* arena);
std::string GetTierName(const Shared::FightClubTierDataModel* tier);  // empty without one
// "Seeker#4f31d" for whoever has none.
std::string GetPlayerName(const Shared::PlayerNameItem* name, const std::string& playerId);

}  // namespace ZVK
