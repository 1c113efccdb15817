#include "data/requests/CampaignRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallCampaignRequests(Container& container) {
    container.Bind<CampaignRequestManager>();
    container.Bind<BattleRequestManager>();
    container.Bind<ChronicleRequestManager>();
}

}  // namespace ZVK
