#pragma once

#include "engine/DateTime.h"
#include "engine/Pictures.h"
#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "store/offers/OfferSignals.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class Countdown;
class GameClock;
class IconManager;
class LocalSettingsUtility;
class PlayerOffers;
class PremiumStoreManager;
class RewardListView;
class SituationalDealsPopupRewardSlotView;
class SpecialOfferManager;

// Where the art of an offer goes: nothing is to be seen there until it has come.
Callback<Sprite> IntoEmpty(IconManager& icons, Image& image);

// What both popups of special offers have in common. One that is open when the campaign goes on closes, and waits for
// the next good moment.
class SpecialOfferPopup : public BasePopupUiHandler {
    COMPONENT(SpecialOfferPopup, BasePopupUiHandler)
public:
    virtual void Init(OfferPtr offer) = 0;
    void SetDone(Callback<> done) { _done = std::move(done); }  // runs once when it closes
    void Hide() override;

protected:
    void OnCreate() override;
    void Leave();
    void ShowEnd(const std::optional<DateTime>& end);

    OfferPtr _storeItem;  // the offer that it was opened for
    Ref<Button> _closeButton;
    Ref<SceneObject> _rootTimer;
    Ref<Countdown> _availability;

    Inject<SpecialOfferManager> _offers;
    Inject<PremiumStoreManager> _premiumStoreManager;
    Inject<PlayerOffers> _playerOffers;
    Inject<IconManager> _iconManager;

private:
    Callback<> _done;
};

// A single offer: one large painting, with what is in it and what it costs.
class SpecialOfferPopupUIHandler : public SpecialOfferPopup {
    COMPONENT(SpecialOfferPopupUIHandler, SpecialOfferPopup)
public:
    void Init(OfferPtr offer) override;
    void Show() override;

protected:
    void OnCreate() override;

private:
    void UpdateUI();
    void OnBuyGatewayPackage();
    EventPayload NameOfItem() const;
    void TrackAnalytic(const char* event);

    Ref<Image> _banner, _header, _background;
    Rows<SituationalDealsPopupRewardSlotView> _rewardSlots;
    Ref<Button> _buyButton;
    Ref<Text> _priceBefore, _priceAfter, _caption, _captionDescription;

    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;
};

// The three offers of a group. The first is the large one.
class MultipleSpecialOfferPopUpUIHandler : public SpecialOfferPopup {
    COMPONENT(MultipleSpecialOfferPopUpUIHandler, SpecialOfferPopup)
public:
    void Init(OfferPtr offer) override;
    void Show() override;

protected:
    void OnCreate() override;

private:
    struct Deal {
        Ref<Image> Banner, Header;
        Ref<SceneObject> HeaderContainer, SoldOut;
        Ref<Text> Name, Price, NormalPrice;
        Ref<RewardListView> Rewards;
        Ref<Button> Purchase;
        RECORD(Deal, Banner, Header, HeaderContainer, SoldOut, Name, Price, NormalPrice, Rewards, Purchase)
    };
    void DisplayContent();
    void DisplayDeal(const Deal& deal, const Shared::SpecialOfferDataModel& offer);
    void UpdateUi();  // what is sold out, and how long the rest is to be had

    Ref<Image> _mainBanner;
    Ref<Text> _caption;
    std::vector<Deal> _deals;
    std::vector<Ref<SceneObject>> _mainDealLabel;  // popular, valued, new
    float _skinHeight = 0;                         // by which the large hero stands higher where skins are sold
    Vector3 _bannerPlace;

    std::vector<OfferPtr> _specialOffers;
};

// A button that buys a special offer. It waits while anything is being bought.
class OfferPurchaseButton : public Component {
    COMPONENT(OfferPurchaseButton, Component)
protected:
    void OnCreate() override;

private:
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
