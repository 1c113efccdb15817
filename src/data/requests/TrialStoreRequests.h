#pragma once

#include "records/TrialStore.h"
#include "data/requests/Endpoint.h"

namespace ZVK {

struct TrialStoreRequestManager : Service {
    Endpoint<OpenTrialStoreMessage, OpenTrialStoreResponse> Open{"OpenTrialStore", POST, Background};
    Endpoint<TrialPurchaseMessage, TrialPurchaseResponse> Purchase{"PurchaseTrialProduct", POST};
    Endpoint<TrialPurchaseMessage, BaseZvkResponse> Confirm{"ConfirmTrialPurchase", POST, Background};
};

}  // namespace ZVK
