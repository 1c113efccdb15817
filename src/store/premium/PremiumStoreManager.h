#pragma once

#include "data/requests/EventRequests.h"
#include "data/requests/StoreRequests.h"
#include "foundation/GameState.h"
#include "heroes/HeroFeatures.h"
#include "store/premium/PremiumStoreSignals.h"
#include "store/premium/Receipts.h"

#include <deque>

namespace Engine {
class Clock;
class Device;
}  // namespace Engine
namespace QXT {
class PurchasingManager;
}

namespace ZVK {

class EventStoreDataManager;
class PlayerDataManager;
class PlayerOffers;
class ShardHelper;
class SubscriptionDataManager;
struct SettingRequestManager;

namespace Item {
class ItemDataLibrary;
}

// Videos that are rewarded when they were watched to their end. Absent while there are none.
struct IRewardedVideos {
    virtual ~IRewardedVideos() = default;
    virtual void Show(Callback<bool, bool> done) = 0;  // whether it was watched, and whether it was clicked
};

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

// Everything that is sold for real money: gems, deals, special offers, skins, gifts, and the deals of event stores. A
// purchase is paid at the platform's store, then the game's server checks the receipt and gives what was bought; only
// after that the platform is told that it is done. So nothing paid is lost, whenever the game ends.
class PremiumStoreManager : public Service,
                            public IInitializable,
                            public IPurchasing,
                            public ISkinShop,
                            public QXT::IPurchasingHandler {
public:
    using PremiumStores = std::vector<std::shared_ptr<Shared::PremiumStoreDataModel>>;
    using SpecialOfferList = std::vector<std::shared_ptr<Shared::SpecialOfferDataModel>>;

    void Initialize() override;
    void InitShopData();

    bool Ready() const { return _isReady; }  // the platform's store answers
    bool IsReadyToPurchase() const override { return _isReady; }
    bool HasFailed() const { return _hasFailed; }
    const PremiumStores& GetPremiumStores() const { return _premiumStores; }
    const SpecialOfferList& SpecialOffers() const { return _specialOffers; }
    const std::vector<std::shared_ptr<Shared::SkinStoreDataModel>>& SkinStores() const { return _skinStores; }
    std::shared_ptr<const Shared::SkinStoreDataModel> GetSkinFromStore(std::string_view skinItemId) const;
    std::string ProductOfSkin(std::string_view skinItemId) const override {
        auto deal = GetSkinFromStore(skinItemId);
        return deal ? deal->ProductId : "";
    }

    std::string GetPriceString(std::string_view productId) const;      // "N/A" when the platform doesn't sell it
    std::string GetFakePriceString(std::string_view productId) const;  // before a special offer's discount
    std::string GetItemName(const Shared::RewardItem* item) const;

    TimeSpan GetSpecialOfferDuration(std::string_view offerId) const;
    // Offers are shown as a group when there are just three of them.
    bool IsSpecialOfferIsOnGroup(const Shared::SpecialOfferDataModel& offer) const;
    SpecialOfferList FindSpecialOfferOnGroup(const Shared::SpecialOfferDataModel& offer) const;
    static bool IsSpecialOfferSkinGroup(const Shared::SpecialOfferDataModel& offer);

    // While a purchase waits for its confirmation, no other may begin.
    bool IncompletePurchaseExists() { return _receiptCache->IsReceiptExists(); }
    // Whether one may. If not, a popup of that kind, "deals" or "deals_dia", says why. Without a network, its button
    // tries again.
    bool CanBegin(const std::string& kind, Callback<> retry);
    void Purchase(const std::shared_ptr<const Shared::PremiumStoreItem>& item);
    void Purchase(const std::string& productId);
    void RestorePurchases() override;

    void OnInitializeSuccess(const QXT::PurchasingItems& items) override;
    void OnInitializeFailed(const std::string& reason) override;
    bool ProcessPurchase(const QXT::StoreProduct& product, QXT::ProcessingResult& result) override;
    void OnPurchaseSuccess(const QXT::PurchasingItem&) override {}
    void OnPurchaseFailed(const QXT::PurchasingItem& item, QXT::PurchasingFailureReason reason) override;
    void OnPurchaseDeferred(const QXT::StoreProduct& product) override;

private:
    // A purchase on its way to the game's server.
    struct Payment {
        IngameStoreDetail Detail;
        std::string ProductId, Receipt;
        DateTime Begun;
        int32_t GemsBefore = 0;
    };

    void LoadWhatIsMissing();
    void LoadProductIds();
    void LoadPremiumStores();
    void LoadSpecialOffers();
    void LoadSkins();
    void BindEventDeals();
    void ConfirmDelivered();
    std::shared_ptr<QXT::PurchasingItem> FindItem(std::string_view productId) const;

    void OfferDoubleReward(const std::shared_ptr<const Shared::PremiumStoreItem>& item);
    void StartPurchase(const Shared::PremiumStoreItem& item);

    void Confirm(const std::string& productId, const std::string& receipt, bool isPaid);
    void Send(Payment payment);
    void SendNext();
    void OnReply(const HttpRequest::BaseResponse& reply);
    void OnConfirmed(const Payment& payment, const HttpRequest::BaseResponse& reply);
    void OnDealConfirmed(const Payment& payment);
    void OnRefused(const Payment& payment, const HttpRequest::BaseResponse& reply);
    void AskToCollect(const Shared::EventStoreDeal& deal);
    void Forget(const Payment& payment);
    void CompletePendingPurchase(const std::string& productId);
    void TellGift(const Payment& payment);
    void GetDoubleReward(const Payment& payment);

    void TrackPurchase(const char* event, const QXT::PurchasingItem& item);
    std::string TrackerKey() const;
    std::string TakeClientTransactionId(std::string_view productId);
    EventPayload Describe(const QXT::PurchasingItem& item, const std::string& trigger, int gems, int gemsBefore) const;

    Inject<SignalManager> _signalManager;
    Inject<StoreRequestManager> _requests;
    Inject<SettingRequestManager> _settingRequests;
    Inject<MailRequestManager> _mailRequests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerOffers> _playerOffers;
    Inject<QXT::PurchasingManager> _purchasing;
    Inject<ReceiptCache> _receiptCache;
    Inject<EventStoreDataManager> _eventStores;
    Inject<SubscriptionDataManager> _subscriptions;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ShardHelper> _shardHelper;
    Inject<IRewardedVideos, Maybe> _videos;
    Inject<Settings> _settings;
    Inject<Clock> _clock;
    Inject<Device> _device;

    Dictionary<std::string, IngameStoreDetail> _productBindings;
    std::vector<QXT::PurchasingItemDefinition> _products;
    PremiumStores _premiumStores;
    SpecialOfferList _specialOffers;
    Dictionary<std::string, std::shared_ptr<Shared::SpecialOfferDuration>> _specialOfferDurations;
    std::vector<std::shared_ptr<Shared::SkinStoreDataModel>> _skinStores;
    std::vector<QXT::StoreProduct> _autoRestores;  // delivered before it was known what they buy
    std::deque<Payment> _payments;                 // the first one is with the server
    bool _isReady = false, _hasFailed = false;
    bool _isRewardedAds = false;  // an advert was watched for the purchase in progress
};

}  // namespace ZVK
