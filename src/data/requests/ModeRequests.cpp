#include "data/requests/ModeRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallModeRequests(Container& container) {
    container.Bind<DungeonRequestManager>();
    container.Bind<FightClubRequestManager>();
    container.Bind<ArenaRequestManager>();
    container.Bind<LabyrinthRequestManager>();
    container.Bind<TowerRequestManager>();
}

}  // namespace ZVK
