#include "data/requests/HeroRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallHeroRequests(Container& container) {
    container.Bind<ZiviRequestManager>();
    container.Bind<SummoningRequestManager>();
    container.Bind<AltarRequestManager>();
}

}  // namespace ZVK
