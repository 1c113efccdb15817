#include "data/records/Formations.h"

#include "data/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(FormationRecords, HeroFormationItem, HeroPossesionItem, HeroRosterReferenceItem, PlayerHeroFormation)

}  // namespace ZVK::Shared
