#pragma once

#include "data/requests/Endpoint.h"
#include "records/SpareMessages.h"

namespace ZVK {

// What the server can do, and no screen asks for yet.
struct SpareRequestManager : Service {
    Endpoint<GetPlayerPassiveIncomeMessage, GetPlayerPassiveIncomeResponse> GetPlayerPassiveIncome{
        "PlayerPassiveIncome", POST};
    Endpoint<FeaturedGachaMessage, FeaturedGachaResponse> FeaturedGacha{"", POST};  // has no address of its own
};

}  // namespace ZVK
