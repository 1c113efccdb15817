#pragma once

#include "data/requests/StoreRequests.h"

namespace ZVK {

class AnalyticDataManager;
class PlayerDataManager;

// What the player pays for in the general store: its goods, and new ones. It outlives the store's screen, so that
// nothing is lost when the player leaves meanwhile.
class GeneralStorePurchases : public Service {
public:
    // A refusal is told to the player, and changes nothing.
    void Buy(const std::string& storeItemId, Callback<> onBought);
    // Has the merchant unpack new goods for so many gems, and answers whether he did.
    void ResetStore(int cost, const std::string& storeId, Callback<bool> done);

private:
    void UpdatePlayerData(const BuyStoreResponse& reply);

    Inject<StoreRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<AnalyticDataManager> _analytics;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
