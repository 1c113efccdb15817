#pragma once

#include "foundation/BaseUiHandler.h"
#include "store/offers/SpecialOfferManager.h"

namespace Engine {
class Button;
class LongList;
class Text;
}  // namespace Engine

namespace ZVK {

class Countdown;
class DealView;
class IconManager;

// An offer in the list of all: a deal as in every store, with its end, its price before, and the points that it brings.
class LimitedDealItemView : public Component {
    COMPONENT(LimitedDealItemView, Component)
public:
    void Init(const RunningOffer& running, size_t place, Callback<> onEnd);

private:
    Ref<DealView> _deal;
    Ref<Countdown> _timeLimitText;
    Ref<Text> _fakePriceText, _vipPointText;

    Inject<SignalManager> _signalManager;
    Inject<PremiumStoreManager> _premiumStoreManager;
    Inject<IconManager> _iconManager;
};

// All special offers that run, the first to end on top.
class LimitedDealsMenuUIHandler : public BaseScreenUiHandler {
    COMPONENT(LimitedDealsMenuUIHandler, BaseScreenUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowItems();
    void Refresh();  // when it has changed what runs

    Ref<Button> _backButton;
    Ref<LongList> _itemTray;

    Inject<SpecialOfferManager> _offers;
    std::vector<RunningOffer> _shown;
};

}  // namespace ZVK
