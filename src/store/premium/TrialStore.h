#pragma once

#include "engine/Container.h"
#include "integrations/purchasing/PlatformStore.h"

namespace ZVK {

using namespace Engine;

class PlayerDataManager;
class SignalManager;
struct TrialStoreRequestManager;

// Stands in for the platform's store where there is none. It asks before it "sells", and says that nobody pays.
class TrialStore : public QXT::PlatformStore {
public:
    void Initialize(const std::vector<QXT::PurchasingItemDefinition>& products, const std::string& publicKey,
        Ref<QXT::IPlatformStoreListener> listener) override;
    void Purchase(const std::string& productId) override;
    void ConfirmPendingPurchase(const std::string& productId) override;

private:
    static constexpr int ProductUnavailable = 2, UserCancelled = 4, Unknown = 7;  // its reasons
    void Open(const std::vector<QXT::PurchasingItemDefinition>& products);
    void Order(const std::string& productId);
    void Deliver(const std::string& productId, const std::string& receipt);

    Inject<TrialStoreRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<SignalManager> _signalManager;
    Ref<QXT::IPlatformStoreListener> _listener;
    Dictionary<std::string, QXT::PurchasingItemMetadata> _products;
};

}  // namespace ZVK
