#include "data/requests/RequestManagers.h"

#include "data/requests/EndpointRecords.h"
#include "data/requests/HttpRequestWorker.h"
#include "data/requests/RequestRetryManager.h"
#include "data/requests/SpareRequests.h"
#include "data/requests/UnsentResult.h"
#include "foundation/ClientIdentity.h"

namespace ZVK {

// Each file of requests binds its managers.
void InstallSystemRequests(Container&), InstallPlayerRequests(Container&), InstallHeroRequests(Container&),
    InstallItemRequests(Container&), InstallCampaignRequests(Container&), InstallModeRequests(Container&),
    InstallQuestRequests(Container&), InstallEventRequests(Container&), InstallStoreRequests(Container&),
    InstallFriendRequests(Container&);

void InstallRequestManagers(Container& container) {
    container.Bind<ClientIdentity>();
    container.Bind<HttpRequestWorker>();
    container.Bind<RequestRetryManager>();
    container.Bind<UnsentResult>();
    container.Bind<MasterDataStorageManager>();
    container.Bind<SpareRequestManager>();
    for (auto install : {InstallSystemRequests, InstallPlayerRequests, InstallHeroRequests, InstallItemRequests,
             InstallCampaignRequests, InstallModeRequests, InstallQuestRequests, InstallEventRequests,
             InstallStoreRequests, InstallFriendRequests})
        install(container);
}

}  // namespace ZVK
