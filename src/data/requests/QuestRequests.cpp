#include "data/requests/QuestRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallQuestRequests(Container& container) {
    container.Bind<QuestRequestManager>();
    container.Bind<CommunityQuestRequestManager>();
    container.Bind<ErrandRequestManager>();
}

}  // namespace ZVK
