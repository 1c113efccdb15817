#include "data/requests/StoreRequests.h"

#include "data/requests/EndpointRecords.h"
#include "data/requests/TrialStoreRequests.h"

namespace ZVK {

void InstallStoreRequests(Container& container) {
    container.Bind<StoreRequestManager>();
    container.Bind<SubscriptionRequestManager>();
    container.Bind<TrialStoreRequestManager>();
}

}  // namespace ZVK
