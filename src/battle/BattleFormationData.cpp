#include "battle/BattleFormationData.h"

#include <algorithm>

namespace ZVK::Battle {

void BattleFormationData::Reset() {
    EnemyList.clear();
    TempPlayerRosters.clear();
    TempPlayerParty.assign(6, {});
}

const BattleFormationData::TempPlayerRoster* BattleFormationData::GetTempPlayerRoster(std::string_view rosterId) const {
    auto placed = std::ranges::find(TempPlayerRosters, rosterId, &TempPlayerRoster::RosterId);
    return rosterId.empty() || placed == TempPlayerRosters.end() ? nullptr : &*placed;
}

std::vector<std::shared_ptr<Hero::HeroFrontDetail>> BattleFormationData::GetHeroDetails() const {
    std::vector<std::shared_ptr<Hero::HeroFrontDetail>> details;
    for (const TempPlayerRoster& placed : TempPlayerRosters) details.push_back(placed.HeroDetail);
    return details;
}

int BattleFormationData::GetPlayerTemporaryRosterRating(const TempPlayerRoster* tempRosterData) {
    if (!tempRosterData || !tempRosterData->HeroDetail) return 0;
    // Of the hero as the battle will have it, so that it can be held against the enemies' rating.
    BattleStat stat = tempRosterData->HeroDetail->HeroDetail->BattleStat.Copy(tempRosterData->StatMultiplier);
    return GetRating(stat);
}

int BattleFormationData::GetTotalPlayerPartyRating(const std::vector<std::string>& party) const {
    int total = 0;
    for (size_t slot = 0; slot < std::min<size_t>(6, party.size()); ++slot)
        total += GetPlayerTemporaryRosterCombatPoint(party[slot]);
    return total;
}

int BattleFormationData::GetTotalEnemyPartyRating() const {
    int total = 0;
    for (const auto& enemy : EnemyList)
        if (enemy) total += GetRating(enemy->BattleStat);
    return total;
}

}  // namespace ZVK::Battle
