#pragma once

#include "data/requests/Endpoint.h"
#include "records/TrialStore.h"

namespace ZVK {

struct TrialStoreRequestManager : Service {
    Endpoint<OpenTrialStoreMessage, OpenTrialStoreResponse> Open{"OpenTrialStore", ASK, Background};
    Endpoint<TrialPurchaseMessage, TrialPurchaseResponse> Purchase{"PurchaseTrialProduct", POST};
    Endpoint<TrialPurchaseMessage, BaseZvkResponse> Confirm{"ConfirmTrialPurchase", POST, Background};
};

}  // namespace ZVK
