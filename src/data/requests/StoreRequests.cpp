#include "data/requests/StoreRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallStoreRequests(Container& container) {
    container.Bind<StoreRequestManager>();
    container.Bind<SubscriptionRequestManager>();
}

}  // namespace ZVK
