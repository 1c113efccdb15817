#pragma once

#include "data/requests/EventRequests.h"
#include "data/requests/StoreRequests.h"
#include "store/premium/PremiumStoreSignals.h"
#include "store/premium/Receipts.h"

#include <deque>

namespace Engine {
class Settings;
}  // namespace Engine
namespace QXT {
class PurchasingManager;
struct PurchasingItem;
}  // namespace QXT

namespace ZVK {

class EventStoreDataManager;
class GameClock;
class PlayerDataManager;
class PlayerOffers;
class PremiumStoreManager;
class SubscriptionDataManager;

// What a product of the platform's store buys.
struct IngameStoreDetail {
    enum class Kind { PremiumItem, SpecialOffer, SkinDeal, EventDeal };
    static constexpr char SkinDeals[] = "SKIN_DEALS";

    // A premium store's id; that of a special offer, which has no item; or an event's with its store's: "event.store".
    std::string StoreId, StoreItemId;
    int32_t VIPPoint = 0;
    Kind Buys = Kind::PremiumItem;

    static IngameStoreDetail Of(const SavedReceipt& receipt);
    std::string EventId() const;
    Shared::EventStoreDeal ToEventDeal() const;
};

// What was paid at the platform's store is confirmed here: the game's server checks the receipt and gives what was
// bought; only after that the platform is told that it is done. So nothing paid is lost, whenever the game ends.
class PremiumPayments : public Service {
public:
    void TellBegun(const QXT::PurchasingItem& item);  // before the player pays
    // An advert was watched for the purchase of that product which begins now. Empty: for none.
    void ExpectDouble(const std::string& productId) { _doubledProduct = productId; }
    void Confirm(const std::string& productId, const std::string& receipt, bool isPaid);
    void Restore(const SavedReceipt& saved);
    // Once, on the main menu: what the game's end kept from the player.
    void GiveMissingPortion();

private:
    // A purchase on its way to the game's server.
    struct Payment {
        IngameStoreDetail Detail;
        std::string ProductId, Receipt;
        bool IsDoubled = false;        // a second portion follows
        bool IsSecondPortion = false;  // which the shop doesn't sell
        DateTime Begun;
        int32_t GemsBefore = 0;
    };

    void Send(Payment payment);
    void SendNext();
    void OnReply(const HttpRequest::BaseResponse& reply);
    void OnConfirmed(const Payment& payment, const HttpRequest::BaseResponse& reply);
    void OnDealConfirmed(const Payment& payment);
    void OnRefused(const Payment& payment, const HttpRequest::BaseResponse& reply);
    void AskToCollect(const Shared::EventStoreDeal& deal);
    void Keep(const Payment& payment);
    void Forget(const Payment& payment);
    void CompletePendingPurchase(const std::string& productId);
    void TellGift(const Payment& payment);
    void GetDoubleReward(const Payment& payment);
    void OfferSecondPortionAgain(Callback<> retry);
    static void AddTo(Shared::RewardDataModel& sum, const Shared::RewardDataModel& portion);
    void ShowPortions();
    std::string SecondPortionKey() const;

    void TrackPurchase(const char* event, const QXT::PurchasingItem& item);
    std::string TrackerKey() const;
    std::string TakeClientTransactionId(std::string_view productId);
    EventPayload Describe(const QXT::PurchasingItem& item, const std::string& trigger, int gems, int gemsBefore) const;

    Inject<SignalManager> _signalManager;
    Inject<StoreRequestManager> _requests;
    Inject<MailRequestManager> _mailRequests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerOffers> _playerOffers;
    Inject<PremiumStoreManager> _store;
    Inject<QXT::PurchasingManager> _purchasing;
    Inject<ReceiptCache> _receiptCache;
    Inject<EventStoreDataManager> _eventStores;
    Inject<SubscriptionDataManager> _subscriptions;
    Inject<Settings> _settings;
    Inject<GameClock> _clock;

    std::deque<Payment> _payments;  // the first one is with the server
    std::string _doubledProduct;
    std::optional<Shared::RewardDataModel> _portions;  // of a doubled deal, to be shown at once
    bool _hasLookedForPortion = false;
};

}  // namespace ZVK
