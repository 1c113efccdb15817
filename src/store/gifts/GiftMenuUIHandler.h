#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "store/gifts/GiftManager.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class GameClock;
class IconManager;
class InventoryItemView;
class LocalizationObject;
class PremiumStoreManager;
class ShardHelper;

// A gift: what it brings at once and every day, and what it costs. Who has it claims today's part here.
class GiftView : public Component {
    COMPONENT(GiftView, Component)
public:
    void Display(const IngameGiftDetail& gift);
    Ref<Button> ClaimButton, PurchaseButton;

private:
    void ShowBanner(const std::string& productId);
    void ShowRewards(const Shared::ItemSubscription& gift);
    void ShowSum(const IngameGiftDetail& detail);
    std::string OtherRewards(const Shared::ItemSubscription& gift) const;
    std::string Benefits(const Shared::ItemSubscription& gift) const;

    Ref<Text> _name, _price, _vip, _benefits;
    Ref<LocalizationObject> _days, _summary, _state, _remaining, _claimLabel;
    Ref<SceneObject> _whenHeld;
    Ref<InventoryItemView> _instantItemView, _dailyClaimItemView;
    Ref<Image> _benefitImage;
    Inject<SubscriptionDataManager> _subscriptions;
    Inject<PremiumStoreManager> _premiumStore;
    Inject<SignalManager> _signalManager;
    Inject<IconManager> _iconManager;
    Inject<ShardHelper> _shardHelper;
    Inject<GameClock> _clock;
    std::string _productId;  // whose banner is shown, or on its way
};

// The gifts on sale.
class GiftMenuUIHandler : public BasePopupUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(GiftMenuUIHandler, BasePopupUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override { answer(_gifts->CountWaiting()); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowGifts();
    void Claim(const IngameGiftDetail& gift);
    void AskToPurchase(const IngameGiftDetail& gift);
    void Purchase(const std::string& productId);

    Rows<GiftView> _giftViews;
    Ref<SceneObject> _emptyNotice;
    Ref<Button> _informationButton, _backButton;
    Inject<HubFeatures> _features;
    Inject<GiftManager> _gifts;
    Inject<SubscriptionDataManager> _subscriptions;
    Inject<PremiumStoreManager> _premiumStore;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
