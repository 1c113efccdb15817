#include "data/requests/FriendRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallFriendRequests(Container& container) {
    container.Bind<FriendRequestManager>();
    container.Bind<HeroRentalRequestManager>();
}

}  // namespace ZVK
