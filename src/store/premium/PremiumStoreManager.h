#pragma once

#include "data/requests/StoreRequests.h"
#include "foundation/GameState.h"
#include "heroes/HeroFeatures.h"
#include "store/premium/PremiumPayments.h"

#include <set>

namespace QXT {
class ConnectivityManager;
class PurchasingManager;
}  // namespace QXT

namespace ZVK {

class EventStoreDataManager;
class GameClock;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerHeroes;
class PlayerOffers;
class ShardHelper;
struct SettingRequestManager;

namespace Item {
class ItemDataLibrary;
}

// Everything that is sold for real money: gems, deals, special offers, skins, gifts, and the deals of event stores. It
// is paid at the platform's store; what follows is up to `PremiumPayments`.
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
    bool HasFailed() const override { return _hasFailed; }
    const PremiumStores& GetPremiumStores() const { return _premiumStores; }
    const SpecialOfferList& SpecialOffers() const { return _specialOffers; }
    const std::vector<std::shared_ptr<Shared::SkinStoreDataModel>>& SkinStores() const { return _skinStores; }
    std::shared_ptr<const Shared::SkinStoreDataModel> GetSkinFromStore(std::string_view skinItemId) const;
    // The first skin in it that the player has already, in the bag or on a hero. Nobody should pay twice by mistake.
    const Shared::ItemSkin* FindOwnedSkin(const Shared::RewardDataModel& reward) const;
    // Asks before he does, or before he pays for a skin whose hero he doesn't have. `leave` runs after a No.
    void AskAboutSkins(const Shared::RewardDataModel& reward, const Callback<>& pay, const Callback<>& leave);
    std::string ProductOfSkin(std::string_view skinItemId) const override {
        auto deal = GetSkinFromStore(skinItemId);
        return deal ? deal->ProductId : "";
    }

    // What the platform sells under that id; nothing for what is free.
    std::shared_ptr<QXT::PurchasingItem> FindPaidItem(std::string_view productId) const;
    const IngameStoreDetail* FindDetail(std::string_view productId) const { return _productBindings.Find(productId); }
    std::string GetPriceString(std::string_view productId) const;      // "N/A" when the platform doesn't sell it
    std::string GetFakePriceString(std::string_view productId) const;  // before a special offer's discount
    std::string GetItemName(const Shared::RewardItem* item) const;

    TimeSpan GetSpecialOfferDuration(std::string_view offerId) const;
    TimeSpan GetSpecialOfferDuration(const Shared::SpecialOfferOffered& offered) const;  // as it was when it was made
    // Offers are shown as a group when there are just three of them.
    bool IsSpecialOfferIsOnGroup(const Shared::SpecialOfferDataModel& offer) const;
    SpecialOfferList FindSpecialOfferOnGroup(const Shared::SpecialOfferDataModel& offer) const;
    static bool IsSpecialOfferSkinGroup(const Shared::SpecialOfferDataModel& offer);

    // While a purchase waits for its confirmation, no other may begin.
    bool IncompletePurchaseExists() { return _receiptCache->IsRecieptExists(); }
    // Whether one may. If not, a popup of that kind, "deals" or "deals_dia", says why. Without a network, it offers to
    // try again.
    bool CanBegin(const std::string& kind, Callback<> retry);
    // Says that the server doesn't sell it now; or no more than that it failed, if the server is in trouble.
    void TellNotSold(const std::string& kind, const HttpRequest::BaseResponse& refusal);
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
    void LoadWhatIsMissing();
    void LoadProductIds();
    void LoadPremiumStores();
    void LoadSpecialOffers();
    void RenewDurations();
    void LoadSkins();
    void BindEventDeals();
    // Whether there is a skin in it that none of the player's heroes can wear.
    bool IsHeroMissing(const Shared::RewardDataModel& reward) const;
    void ConfirmDelivered();
    void Confirm(const QXT::StoreProduct& product);  // later, while nobody knows what it buys

    void OfferDoubleReward(const std::shared_ptr<const Shared::PremiumStoreItem>& item);
    // Twice, when an advert was watched for it.
    void StartPurchase(const Shared::PremiumStoreItem& item, bool isDoubled);

    Inject<SignalManager> _signalManager;
    Inject<StoreRequestManager> _requests;
    Inject<SettingRequestManager> _settingRequests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerOffers> _playerOffers;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<QXT::PurchasingManager> _purchasing;
    Inject<PremiumPayments> _payments;
    Inject<ReceiptCache> _receiptCache;
    Inject<EventStoreDataManager> _eventStores;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ShardHelper> _shardHelper;
    Inject<IRewardedVideos> _videos;
    Inject<QXT::ConnectivityManager> _connectivity;
    Inject<GameClock> _clock;

    Dictionary<std::string, IngameStoreDetail> _productBindings;
    std::vector<QXT::PurchasingItemDefinition> _products;
    PremiumStores _premiumStores;
    SpecialOfferList _specialOffers;
    Dictionary<std::string, std::shared_ptr<Shared::SpecialOfferDuration>> _specialOfferDurations;
    std::set<std::string> _renewedFor;  // offers that came with an unknown end
    std::vector<std::shared_ptr<Shared::SkinStoreDataModel>> _skinStores;
    std::vector<QXT::StoreProduct> _autoRestores;  // delivered before it was known what they buy
    bool _isReady = false, _hasFailed = false;
};

}  // namespace ZVK
