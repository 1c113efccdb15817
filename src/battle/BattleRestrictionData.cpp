/*
 * Works out which of the player's heroes the rules of a mode keep out of the party. Init comes
 * first for a battle: it gathers the rules and fills the static list. Each change of the formation
 * then rebuilds the dynamic list, and IsBanned searches both.
 */
#include "battle/BattleRestrictionData.h"

#include "data/player/PlayerHeroes.h"

#include <algorithm>

namespace ZVK::Battle {

using namespace Shared;

void BattleRestrictionData::Init(BattleType battleType) {
    StaticBannedRosterIdList.clear();
    DynamicBannedRosterIdList.clear();
    _noDuplicateRestrictionActive = false;

    std::vector<std::shared_ptr<const IFormationRestriction>> restrictions;
    if (_source) restrictions = _source->GetRestrictions(battleType);
    std::vector<const IFormationRestriction*> rules;
    for (const auto& restriction : restrictions) {
        // A bundle is split into its single rules. These are bare pointers, valid while the shared
        // pointers in the local list above live, so they must not be kept beyond this method.
        for (const IFormationRestriction* rule : restriction->Unbundled()) rules.push_back(rule);
        Restriction = restriction;
    }
    for (const IFormationRestriction* rule : rules)
        _noDuplicateRestrictionActive |= dynamic_cast<const IFormationNoDuplicatesRestriction*>(rule) != nullptr;
    for (const auto& [rosterId, hero] : _playerHeroes->HeroFrontDetails) {
        auto isAllowed = [&hero = *hero](const IFormationRestriction* rule) {
            return Allows(*rule, hero.HeroClassType(), hero.Faction(), hero.Rarity());
        };
        if (!std::ranges::all_of(rules, isAllowed)) StaticBannedRosterIdList.push_back(rosterId);
    }
    // A rule that bars none of the player's heroes does not count, unless it forbids duplicates.
    IsActive = !StaticBannedRosterIdList.empty() || _noDuplicateRestrictionActive;
}

bool BattleRestrictionData::IsBanned(std::string_view rosterId) const {
    return std::ranges::count(StaticBannedRosterIdList, rosterId) ||
           std::ranges::count(DynamicBannedRosterIdList, rosterId);
}

void BattleRestrictionData::OnPlayerZiviFormationChanged(const std::vector<std::string>& rosterIds) {
    if (!_noDuplicateRestrictionActive) return;
    DynamicBannedRosterIdList.clear();
    std::vector<std::string> heroIds;
    for (const std::string& rosterId : rosterIds)
        if (const auto* hero = _playerHeroes->HeroFrontDetails.Find(rosterId)) heroIds.push_back((*hero)->HeroId());
    // If roster entry A in the formation is hero 041 and B is another 041, B is banned. A itself
    // is not, so it can still be moved or taken out.
    for (const auto& [rosterId, hero] : _playerHeroes->HeroFrontDetails)
        if (std::ranges::count(heroIds, hero->HeroId()) && !std::ranges::count(rosterIds, rosterId) &&
            !std::ranges::count(StaticBannedRosterIdList, rosterId))
            DynamicBannedRosterIdList.push_back(rosterId);
}

}  // namespace ZVK::Battle
