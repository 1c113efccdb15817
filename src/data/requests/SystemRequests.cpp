#include "data/requests/SystemRequests.h"

#include "data/requests/EndpointRecords.h"

namespace ZVK {

void InstallSystemRequests(Container& container) {
    container.Bind<SystemRequestManager>();
    container.Bind<ServerStatusRequestManager>();
    container.Bind<CostRequestManager>();
    container.Bind<DailyLoginRequestManager>();
    container.Bind<ReportRequestManager>();
    container.Bind<RedeemCodeRequestManager>();
    container.Bind<SettingRequestManager>();
    container.Bind<TopUpRequestManager>();
    container.Bind<RatingRequestManager>();
}

}  // namespace ZVK
