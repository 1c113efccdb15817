#include "data/requests/ItemRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallItemRequests(Container& container) {
    container.Bind<ItemRequestManager>();
    container.Bind<MudraRequestManager>();
    container.Bind<BlacksmithRequestManager>();
}

}  // namespace ZVK
