#include "data/requests/PlayerRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallPlayerRequests(Container& container) { container.Bind<PlayerRequestManager>(); }

}  // namespace ZVK
