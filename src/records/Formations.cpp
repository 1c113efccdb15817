#include "records/Formations.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(FormationRecords, HeroFormationItem, HeroPossesionItem, HeroRosterReferenceItem, PlayerHeroFormation)

}  // namespace ZVK::Shared
