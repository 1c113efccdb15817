#include "store/offers/SpecialOfferPopups.h"

#include "data/player/PlayerOffers.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "store/DealView.h"
#include "store/offers/SpecialOfferManager.h"
#include "store/premium/PremiumStoreManager.h"
#include "story/StorySignals.h"
#include "views/Countdown.h"
#include "views/IconManager.h"
#include "views/RewardListView.h"
#include "views/popups/RewardPopups.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

Callback<Sprite> IntoEmpty(IconManager& icons, Image& image) {
    icons.Show(image, nullptr);
    image.SetEnabled(false);
    return {&image, [&image, into = icons.Into(image)](const Sprite& sprite) {
                into(sprite);
                image.SetEnabled(image.Shown != nullptr);
            }};
}

// ---- Both popups

DEFINE_COMPONENT(SpecialOfferPopup, FIELDS(_closeButton, _rootTimer, _availability), EVENTS())

void SpecialOfferPopup::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Add(On([this] { Cancel(); }));
    _signalManager->Subscribe<CampaignPlaySegmentSignal>(this, [this] {
        if (!IsActiveAndEnabled() || _playerOffers->PendingSpecialOffer) return;
        _playerOffers->PendingSpecialOffer = _storeItem;
        Hide();
    });
}

void SpecialOfferPopup::Hide() {
    BasePopupUiHandler::Hide();
    _done.RunOnce();
}

void SpecialOfferPopup::Leave() {
    if (IsActiveAndEnabled() && !Object().IsLeaving) FadeOut();
}

void SpecialOfferPopup::ShowEnd(const std::optional<DateTime>& end) {
    _rootTimer->SetActive(end.has_value());
    if (end) _availability->CountTo(*end, On(&SpecialOfferPopup::Leave));
}

// ---- A single offer

DEFINE_COMPONENT(SpecialOfferPopupUIHandler,
    FIELDS(_banner, _header, _background, _rewardSlots, _buyButton, _priceBefore, _priceAfter, _caption,
        _captionDescription),
    EVENTS())

void SpecialOfferPopupUIHandler::OnCreate() {
    SpecialOfferPopup::OnCreate();
    _buyButton->Clicked.Add(On(&SpecialOfferPopupUIHandler::OnBuyGatewayPackage));
    _signalManager->Subscribe<PurchaseSpecialOfferSuccessSignal>(this, &SpecialOfferPopupUIHandler::Leave);
}

void SpecialOfferPopupUIHandler::Init(OfferPtr offer) { _storeItem = std::move(offer); }

void SpecialOfferPopupUIHandler::Show() {
    if (!_premiumStoreManager->Ready())
        return Log::Info("Canceling special offer popup. Premium store manager not ready");
    if (!_storeItem) return Log::Info("Canceling special offer popup. store item is null");
    const std::string& product = _storeItem->ProductId;
    if (!_localSettings->IsSpecialOfferRevealed(product)) {
        EventPayload payload = NameOfItem();
        _signalManager->Fire(TrackAnalyticSignal("iap_special_reveal", payload));
        _signalManager->Fire(KelvRevealSpecialOfferSignal(payload));
        _localSettings->SaveSpecialOfferReveal(product);
    }
    _localSettings->SaveSpecialOfferOpenTimes(product);
    _localSettings->SaveSpecialOfferDate(product, _clock->UtcNow());
    SpecialOfferPopup::Show();
    UpdateUI();
    _signalManager->Fire(SpecialOfferPopUpSeenSignal({_storeItem}));
}

void SpecialOfferPopupUIHandler::UpdateUI() {
    const SpecialOfferDataModel& offer = *_storeItem;
    const auto& rewards = offer.Reward.Rewards;
    _rewardSlots.Show(rewards.size(), [&](SituationalDealsPopupRewardSlotView& slot, size_t place) {
        slot.Init(*rewards[place],
            On([this, reward = rewards[place]] { _signalManager->Fire(DisplayTooltipPopup(reward)); }));
    });
    if (!rewards.empty())
        _rewardSlots[0].Object().Parent()->SetScale(Vector3(1, 1, 1) * ScaleOfRewards(rewards.size()));
    _priceAfter->SetValue(_premiumStoreManager->GetPriceString(offer.ProductId));
    _priceBefore->SetValue(_premiumStoreManager->GetFakePriceString(offer.ProductId));
    _caption->SetValue(GetCaption(offer));
    _captionDescription->SetValue(GetDescription(offer));
    _iconManager->LoadSpecialOfferBanner(offer, IntoEmpty(*_iconManager, *_banner));
    _iconManager->LoadSpecialOfferHeader(offer, IntoEmpty(*_iconManager, *_header));
    _iconManager->LoadSpecialOfferBackground(offer, IntoEmpty(*_iconManager, *_background));
    auto running = _offers->FindRunning(offer.SpecialOfferId);
    ShowEnd(running ? std::optional(running->End) : std::nullopt);
}

void SpecialOfferPopupUIHandler::OnBuyGatewayPackage() {
    if (!_storeItem) return;
    _signalManager->Fire(TryBuySpecialOfferSignal(_storeItem->SpecialOfferId, _storeItem->ProductId));
    TrackAnalytic("iap_special_clickpurchase");
}

// What the platform doesn't sell has no name.
EventPayload SpecialOfferPopupUIHandler::NameOfItem() const {
    auto item = _premiumStoreManager->FindPaidItem(_storeItem->ProductId);
    if (!item) return {};
    return {{"item_name", item->Metadata.Title + "(" + item->Definition.IapID + ")"}};
}

void SpecialOfferPopupUIHandler::TrackAnalytic(const char* event) {
    const std::string& product = _storeItem->ProductId;
    EventPayload payload = NameOfItem();
    if (auto item = _premiumStoreManager->FindPaidItem(product)) payload.Add("currency", item->Metadata.Currency);
    DateTime firstShown = _localSettings->GetSpecialOfferDate(product);
    payload.Add("time_elapsed", firstShown == DateTime() ? -1.0 : (_clock->UtcNow() - firstShown).TotalMinutes());
    payload.Add("check_qty", _localSettings->GetSpecialOfferOpenTimes(product));
    _signalManager->Fire(TrackAnalyticSignal(event, payload));
}

// ---- A group

DEFINE_COMPONENT(
    MultipleSpecialOfferPopUpUIHandler, FIELDS(_mainBanner, _caption, _deals, _mainDealLabel, _skinHeight), EVENTS())

void MultipleSpecialOfferPopUpUIHandler::OnCreate() {
    SpecialOfferPopup::OnCreate();
    _bannerPlace = _deals.front().Banner->Object().Position();
    for (size_t i = 0; i < _deals.size(); ++i)
        _deals[i].Purchase->Clicked.Add(On([this, i] {
            const SpecialOfferDataModel& offer = *_specialOffers[i];
            _signalManager->Fire(TryBuySpecialOfferSignal(offer.SpecialOfferId, offer.ProductId));
        }));
    _signalManager->Subscribe<SpecialOfferOfferedUpdate>(this, &MultipleSpecialOfferPopUpUIHandler::UpdateUi);
    _signalManager->Subscribe<PurchaseSpecialOfferSuccessSignal>(this, [this] { UpdateUi(); });
}

void MultipleSpecialOfferPopUpUIHandler::Init(OfferPtr offer) {
    if (IsActiveAndEnabled()) return;
    _storeItem = std::move(offer);
    _specialOffers.clear();
    for (const auto& member : _premiumStoreManager->FindSpecialOfferOnGroup(*_storeItem))
        _specialOffers.push_back(member);
}

void MultipleSpecialOfferPopUpUIHandler::Show() {
    if (!_premiumStoreManager->Ready() || IsActiveAndEnabled() || _specialOffers.size() != _deals.size()) return;
    SpecialOfferPopup::Show();
    DisplayContent();
    _signalManager->Fire(SpecialOfferPopUpSeenSignal(_specialOffers));
}

void MultipleSpecialOfferPopUpUIHandler::DisplayContent() {
    const SpecialOfferGroupAssetInfo* look = nullptr;
    for (const OfferPtr& offer : _specialOffers) {
        auto own = GetInfo<SpecialOfferGroupAssetInfo>(offer->Items);
        if (!own || look) continue;
        look = own;
        _iconManager->LoadSpecialOfferGroupBackground(*offer, IntoEmpty(*_iconManager, *_mainBanner));
    }
    int label = look ? static_cast<int>(look->SpecialOfferItemLabel) : 0;
    for (size_t i = 0; i < _mainDealLabel.size(); ++i) _mainDealLabel[i]->SetActive(static_cast<int>(i) + 1 == label);
    _caption->SetValue(GetCaption(*_specialOffers.front()));
    for (size_t i = 0; i < _deals.size(); ++i) DisplayDeal(_deals[i], *_specialOffers[i]);
    bool isOfSkins = PremiumStoreManager::IsSpecialOfferSkinGroup(*_specialOffers.front());
    _deals.front().Banner->Object().SetPosition(_bannerPlace - Vector3(0, isOfSkins ? _skinHeight : 0));
    UpdateUi();
}

void MultipleSpecialOfferPopUpUIHandler::DisplayDeal(const Deal& deal, const SpecialOfferDataModel& offer) {
    deal.Name->SetValue(GetName(offer));
    deal.Price->SetValue(_premiumStoreManager->GetPriceString(offer.ProductId));
    deal.NormalPrice->SetValue(_premiumStoreManager->GetFakePriceString(offer.ProductId));
    deal.NormalPrice->Object().SetActive(_premiumStoreManager->FindPaidItem(offer.ProductId) != nullptr);
    deal.Rewards->Show(offer.Reward.Rewards, true);
    _iconManager->LoadSpecialOfferBanner(offer, IntoEmpty(*_iconManager, *deal.Banner));
    auto assets = GetInfo<SpecialOfferAssetInfo>(offer.Items);
    bool hasHeader = assets && !assets->Header.empty();
    deal.HeaderContainer->SetActive(hasHeader);
    if (hasHeader) _iconManager->LoadSpecialOfferHeader(offer, IntoEmpty(*_iconManager, *deal.Header));
}

void MultipleSpecialOfferPopUpUIHandler::UpdateUi() {
    if (!IsActiveAndEnabled()) return;
    std::optional<DateTime> end;  // they end together; one that was bought has no time any more
    for (size_t i = 0; i < _deals.size(); ++i) {
        auto running = _offers->FindRunning(_specialOffers[i]->SpecialOfferId);
        _deals[i].SoldOut->SetActive(!running);
        _deals[i].Purchase->Object().SetActive(running.has_value());
        if (running) end = running->End;
    }
    end ? ShowEnd(end) : Leave();
}

// ---- Buying

DEFINE_COMPONENT(OfferPurchaseButton, FIELDS(), EVENTS())

void OfferPurchaseButton::OnCreate() {
    auto set = [this](bool canBuy) { Object().Get<Button>()->SetInteractable(canBuy); };
    _signalManager->Subscribe<TryBuySpecialOfferSignal>(this, [set] { set(false); });
    _signalManager->Subscribe<PurchaseEndedSignal>(this, [set] { set(true); });
    _signalManager->Subscribe<PremiumStorePurchaseFailedSignal>(this, [set] { set(true); });
}

}  // namespace ZVK
