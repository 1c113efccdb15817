#include "store/offers/LimitedDealsMenuUIHandler.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Text.h"
#include "foundation/PlayerSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "store/DealView.h"
#include "store/premium/PremiumStoreManager.h"
#include "views/Countdown.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

// ---- An offer

DEFINE_COMPONENT(LimitedDealItemView, FIELDS(_deal, _timeLimitText, _fakePriceText, _vipPointText), EVENTS())

void LimitedDealItemView::Init(const RunningOffer& running, size_t place, Callback<> onEnd) {
    const Shared::SpecialOfferDataModel& offer = *running.Offer;
    DealFace face;
    face.Name = GetName(offer);
    face.Price = _premiumStoreManager->GetPriceString(offer.ProductId);
    face.Rewards = offer.Reward.Rewards;
    _deal->Display(face, place, On([this, id = offer.SpecialOfferId, product = offer.ProductId] {
        _signalManager->Fire(TryBuySpecialOfferSignal(id, product));
    }));
    _iconManager->LoadSpecialOfferBanner(offer, _deal->IntoPicture());
    _fakePriceText->SetValue(_premiumStoreManager->GetFakePriceString(offer.ProductId));
    auto points = GetInfo<Shared::SpecialOfferVipPoint>(offer.Items);
    _vipPointText->SetValue("+" + std::to_string(points ? points->Point : 0) + "<sprite=star>");
    _timeLimitText->CountTo(running.End, std::move(onEnd));
}

// ---- All of them

DEFINE_COMPONENT(LimitedDealsMenuUIHandler, FIELDS(_backButton, _itemTray), EVENTS())

void LimitedDealsMenuUIHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { CloseScreen(); }));
    _itemTray->SetFill(On([this](SceneObject& row, size_t place) {
        row.Get<LimitedDealItemView>()->Init(_shown[place], place, On(&LimitedDealsMenuUIHandler::Refresh));
    }));
    _signalManager->Subscribe<SpecialOfferOfferedUpdate>(this, &LimitedDealsMenuUIHandler::Refresh);
    _signalManager->Subscribe<PurchaseSpecialOfferSuccessSignal>(this, &LimitedDealsMenuUIHandler::Refresh);
}

void LimitedDealsMenuUIHandler::OnEnable() {
    ShowItems();
    _itemTray->ScrollTo(0);
}

void LimitedDealsMenuUIHandler::Refresh() {
    auto isSame = [](const RunningOffer& one, const RunningOffer& other) {
        return one.Offered->OfferedId == other.Offered->OfferedId;
    };
    auto running = _offers->Running();
    if (!IsActiveAndEnabled() || std::ranges::is_permutation(running, _shown, isSame)) return;
    ShowItems();
    if (_shown.empty() && !Object().IsLeaving) CloseScreen();
}

void LimitedDealsMenuUIHandler::ShowItems() {
    _shown = _offers->Running();
    std::ranges::stable_sort(_shown, {}, &RunningOffer::End);
    _itemTray->SetCount(_shown.size());
}

}  // namespace ZVK
