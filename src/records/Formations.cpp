#include "records/Formations.h"

#include "records/Records.h"

#include <algorithm>

namespace ZVK::Shared {

bool Allows(
    const IFormationRestriction& rule, Hero::HeroClassType heroClass, Hero::FactionType faction, int32_t rarity) {
    if (auto only = dynamic_cast<const IFormationClassRestriction*>(&rule)) return heroClass == only->Class;
    if (auto only = dynamic_cast<const IFormationFactionRestriction*>(&rule)) return faction == only->Faction;
    if (auto only = dynamic_cast<const IFormationRaritiesRestriction*>(&rule))
        return std::ranges::count(only->AllowedRarities, rarity) > 0;
    return true;
}

RECORD_TABLE(FormationRecords, HeroFormationItem, HeroPossesionItem, HeroRosterReferenceItem, PlayerHeroFormation)

}  // namespace ZVK::Shared
