#include "data/requests/EventRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallEventRequests(Container& container) {
    container.Bind<MailRequestManager>();
    container.Bind<EventRequestManager>();
}

}  // namespace ZVK
