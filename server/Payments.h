#pragma once

#include "server/Call.h"

namespace Server {

// What was bought for real money is given once for each receipt. Free products have none. Refuses what wasn't paid.
void SpendReceipt(Call& call, const std::string& productId, const std::string& token);

}  // namespace Server
