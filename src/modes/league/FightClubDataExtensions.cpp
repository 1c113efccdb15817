#include "modes/league/FightClubDataExtensions.h"

#include "battle/BattleFormationData.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordRules.h"

namespace ZVK {

using namespace Shared;

std::vector<std::string> GetRosterIds(const PlayerHeroFormation& formation) {
    std::vector<std::string> ids;
    for (const auto& item : formation.Items)
        if (auto hero = dynamic_cast<const HeroRosterReferenceItem*>(item.get())) ids.push_back(hero->RosterId);
    return ids;
}

std::vector<std::string> GetFormationRosterIds(const std::shared_ptr<PlayerFightClubDataModel>& record) {
    auto guard = GetItem<PlayerDefenseFormation>(record);
    return guard ? GetRosterIds(guard->Formation) : std::vector<std::string>();
}

std::vector<std::string> GetFormationHeroIds(const MatchingOpponent& opponent) {
    std::vector<std::string> ids;
    for (const auto& item : opponent.Formation.Items)
        if (auto hero = dynamic_cast<const HeroPossesionItem*>(item.get()); hero && hero->Hero)
            ids.push_back(hero->Hero->HeroId);
    return ids;
}

int GetCombatPoint(const std::shared_ptr<PlayerFightClubDataModel>& record) {
    auto item = GetItem<PlayerCombatPoint>(record);
    return item ? item->Point : 0;
}

std::string DescribeChange(int points) {
    return (points < 0 ? "−" : points > 0 ? "+" : "") + std::to_string(std::abs(points));
}

std::vector<const Hero::HeroFrontData*> GetHeroData(
    const std::vector<std::string>& rosterIds, const PlayerHeroes& owned, const IHeroFrontLibrary& heroes) {
    std::vector<const Hero::HeroFrontData*> found;
    for (const std::string& id : rosterIds) {
        auto hero = owned.HeroRosterDictionary.ValueOr(id, nullptr);
        found.push_back(hero ? heroes.TryGetHeroFrontData(hero->HeroId) : nullptr);
    }
    return found;
}

Battle::BattleFormationData& Init(
    Battle::BattleFormationData& formation, const std::vector<std::string>& party, const PlayerHeroes& owned) {
    for (const std::string& id : party)
        if (const auto* hero = owned.HeroFrontDetails.Find(id)) formation.TempPlayerRosters.push_back({id, *hero, {}});
    return formation;
}

bool IsExpired(const PlayerMatchingOpponents* list, Engine::DateTime now) {
    return !list || list->Opponents.empty() || (list->ExpiredAt && *list->ExpiredAt <= now);
}

int GetCostAmount(const RefillCost* refill, const PlayerFightClubDataModel* record) {
    return Shared::GetCostAmount(refill, record ? record->NumberRefresh.value_or(0) : 0);
}

bool NoFormationRestriction(const FightClubArenaDataModel* arena) {
    if (!arena || !arena->Restriction || dynamic_cast<const IgnoreEquipment*>(arena->Restriction.get())) return true;
    auto several = dynamic_cast<const MultipleArenaRestriction*>(arena->Restriction.get());
    return several && several->Restrictions.empty();
}

std::string GetTierName(const FightClubTierDataModel* tier) {
    if (!tier) return "";
    auto name = GetInfo<TierName>(tier->Info);
    return Localize("FIGHT_CLUB_TIER", std::to_string(tier->Tier) + "_NAME", name ? name->Name : "");
}

std::string GetPlayerName(const PlayerNameItem* name, const std::string& playerId) {
    return name && !name->Name.empty() ? name->Name : "Seeker#" + playerId.substr(0, 5);
}

}  // namespace ZVK
