#include "store/gifts/GiftMenuUIHandler.h"

#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/GiftSignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using namespace Shared;

namespace {

int DaysLeft(const PlayerSubscriptionModel& held, const Clock& clock) {
    return static_cast<int>((held.ExpireAt - clock.UtcNow()).TotalDays());
}

// The one that is shown: a currency, where there is one.
std::shared_ptr<RewardItem> FirstOf(const SubscriptionRewards& rewards) {
    auto first = rewards.Items.empty() ? nullptr : rewards.Items.front();
    for (const auto& reward : rewards.Items)
        if (dynamic_cast<const CurrencyRewardItem*>(reward.get())) first = reward;
    return first;
}

int CountDiamonds(const std::vector<std::shared_ptr<RewardItem>>& rewards) {
    int count = 0;
    for (const auto& reward : rewards)
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get());
            currency && currency->Type == CurrencyType::Premium)
            count += currency->Amount;
    return count;
}

}  // namespace

// ---- A gift

DEFINE_COMPONENT(GiftView,
    FIELDS(ClaimButton, PurchaseButton, _name, _price, _vip, _benefits, _days, _summary, _state, _remaining,
        _claimLabel, _whenHeld, _instantItemView, _dailyClaimItemView, _benefitImage),
    EVENTS())

void GiftView::Display(const IngameGiftDetail& detail) {
    auto product = detail.StoreItem ? _premiumStore->FindPaidItem(detail.StoreItem->ProductId) : nullptr;
    Object().SetActive(product || detail.PlayerSubs);
    if (!Object().IsActive()) return;
    const ItemSubscription& gift = *detail.ItemSubs;
    _name->SetValue(GetName(gift));
    PurchaseButton->Object().SetActive(product != nullptr);
    _state->Object().SetActive(product != nullptr);
    if (product) _price->SetValue(Format("{0} {1}", product->Metadata.Currency, product->Metadata.PriceValue));
    _vip->SetValue(product ? Format("+{0}<sprite=star>", detail.StoreItem->VIPPoint) : "");
    _days->SetTagValue("[day]", Format("{0}", gift.ActiveDuration.TotalDays()));
    ShowRewards(gift);
    ShowSum(detail);
    _summary->SetStringID(gift.Benefits.empty() ? "LABEL_GIFT_SUMMARY" : "LABEL_GIFT_SUMMARY_BENEFITS");
    _benefits->SetValue(OtherRewards(gift) + Benefits(gift));

    const PlayerSubscriptionModel* held = detail.PlayerSubs.get();
    _whenHeld->SetActive(held != nullptr);
    _state->SetStringID(held ? "LABEL_RENEWAL" : "LABEL_PURCHASE");
    if (held) {
        int days = DaysLeft(*held, *_clock);
        _remaining->SetTagValue("[day]", std::to_string(days));
        _remaining->SetStringID(days > 0 ? "LABEL_REMAINING" : "LABEL_LAST_DAY");
    }
    bool isClaimed = _subscriptions->IsTodayGiftsClaimed(held);
    ClaimButton->SetInteractable(!isClaimed);
    _claimLabel->SetStringID(isClaimed ? "BUTTON_CLAIMED" : "BUTTON_CLAIM");
    ShowBanner(detail.StoreItem ? detail.StoreItem->ProductId : "");
}

void GiftView::ShowBanner(const std::string& productId) {
    if (productId == std::exchange(_productId, productId)) return;
    _benefitImage->Object().SetActive(false);
    auto show = _iconManager->Into(*_benefitImage, On([this] { _benefitImage->Object().SetActive(true); }));
    if (!productId.empty()) _iconManager->LoadGiftsBanner(productId, show);
}

void GiftView::ShowRewards(const ItemSubscription& gift) {
    for (const SubscriptionRewards& rewards : gift.Rewards) {
        if (rewards.Type == SubscriptionRewardType::None) continue;
        auto shown = FirstOf(rewards);
        (rewards.Type == SubscriptionRewardType::Daily ? _dailyClaimItemView : _instantItemView)
            ->Init(shown.get(), On([this, shown] { _signalManager->Fire(DisplayTooltipPopup(shown)); }));
    }
}

// "150 at once + 30 × 40 = 1350 diamonds"
void GiftView::ShowSum(const IngameGiftDetail& detail) {
    const ItemSubscription& gift = *detail.ItemSubs;
    int atOnce = detail.StoreItem ? CountDiamonds(detail.StoreItem->Reward.Rewards) : 0;  // what the purchase brings
    int daily = 0, days = gift.ActiveDuration.Days();
    for (const SubscriptionRewards& rewards : gift.Rewards) {
        if (rewards.Type == SubscriptionRewardType::Daily) daily += CountDiamonds(rewards.Items);
        if (rewards.Type == SubscriptionRewardType::Instant) atOnce += CountDiamonds(rewards.Items);
    }
    std::string parts =
        atOnce && daily
            ? ReplaceTag(Localize("GIFT", "LABEL_SUM"),
                  {{"now", std::to_string(atOnce)}, {"day", std::to_string(days)}, {"daily", std::to_string(daily)}})
            : "";
    _summary->SetTagValue("[sum]", parts);
    _summary->SetTagValue("[diamond]", std::to_string(atOnce + days * daily));
}

// What has no cell, and isn't in the sum.
std::string GiftView::OtherRewards(const ItemSubscription& gift) const {
    std::string lines;
    for (const SubscriptionRewards& rewards : gift.Rewards)
        for (const auto& reward : rewards.Items) {
            if (rewards.Type == SubscriptionRewardType::None || reward == FirstOf(rewards) || CountDiamonds({reward}))
                continue;
            std::string name = _shardHelper->GetRewardName(reward.get());
            if (reward->Amount > 1) name = Format("{} × {}", reward->Amount, name);
            bool isDaily = rewards.Type == SubscriptionRewardType::Daily;
            lines +=
                "<sprite=star> " +
                ReplaceTag(Localize("GIFT", isDaily ? "LABEL_MORE_DAILY" : "LABEL_MORE_INSTANT"), {{"item", name}}) +
                "\n";
        }
    return lines;
}

std::string GiftView::Benefits(const ItemSubscription& gift) const {
    std::string lines;
    for (const auto& benefit : gift.Benefits) {
        auto hours = dynamic_cast<const BenefitExtraPassiveIncomeHours*>(benefit.get());
        std::string text = hours ? ReplaceTag(Localize("PREFABS_GIFT_DEAL_LARGE_ITEM", "LABEL_BENEFIT_PASIVE_INCOME"),
                                       {{"defaultLimit", std::to_string(IncomeHours)},
                                           {"extendedLimit", std::to_string(hours->MaxHours + IncomeHours)}})
                                 : GetGiftBenefitDescription(gift, *benefit);
        lines += "<sprite=star> " + text + "\n";
    }
    return lines;
}

// ---- All of them

DEFINE_COMPONENT(GiftMenuUIHandler, FIELDS(_giftViews, _emptyNotice, _informationButton, _backButton), EVENTS())

void GiftMenuUIHandler::Initialize() { _features->Add(HubFeature::Gift, this); }

void GiftMenuUIHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Cancel(); }));
    _informationButton->Clicked.Add(On([this] { _signalManager->Fire(ShowInformationSignal(InformationType::Gift)); }));
    WhileShown<GiftDataUpdatedSignal>(*_signalManager, this, &GiftMenuUIHandler::ShowGifts);
    // Now they have a price.
    WhileShown<PremiumStoreManagerReadySignal>(*_signalManager, this, &GiftMenuUIHandler::ShowGifts);
    WhileShown<GiftDataRefusedSignal>(
        *_signalManager, this, [this] { _signalManager->Fire(ShowTimedPopupSignal("popup.not_done")); });
}

void GiftMenuUIHandler::OnEnable() {
    ShowGifts();
    _gifts->InitPlayerGiftData(false);
}

void GiftMenuUIHandler::OnDisable() {
    BasePopupUiHandler::OnDisable();
    _signalManager->Fire(CloseGiftPopupSignal());
}

void GiftMenuUIHandler::ShowGifts() {
    const auto& gifts = _gifts->Gifts();
    bool isEmpty = true;
    _giftViews.Show(gifts.size(), [&](GiftView& view, size_t place) {
        view.Display(gifts[place]);
        view.ClaimButton->Clicked.Set(On([this, place] { Claim(_gifts->Gifts().at(place)); }));
        view.PurchaseButton->Clicked.Set(On([this, place] { AskToPurchase(_gifts->Gifts().at(place)); }));
        isEmpty &= !view.Object().IsActive();
    });
    _emptyNotice->SetActive(isEmpty);
    _gifts->MarkAsSeen();
}

void GiftMenuUIHandler::Claim(const IngameGiftDetail& gift) {
    if (_subscriptions->IsTodayGiftsClaimed(gift.PlayerSubs.get())) return Log::Info("Already Claimed Today");
    if (!gift.PlayerSubs || !_subscriptions->IsRunning(*gift.PlayerSubs))
        return _signalManager->Fire(
            ShowPopupSignal("popup.expired_gift", {}, On([this] { _signalManager->Fire(GiftExpiredSignal()); })));
    _subscriptions->ClaimDaySubscription(gift.PlayerSubs->ItemId);
}

void GiftMenuUIHandler::AskToPurchase(const IngameGiftDetail& gift) {
    const std::string& product = gift.StoreItem->ProductId;
    if (!gift.PlayerSubs) return Purchase(product);
    int left = DaysLeft(*gift.PlayerSubs, *_clock);
    _signalManager->Fire(ShowChoicePopupSignal("popup.renew_gift",
        {{"subscriptionName", GetName(*gift.ItemSubs)}, {"daysLeft", std::to_string(left)},
            {"afterPurchase", Format("{0}", gift.ItemSubs->ActiveDuration.TotalDays() + left)}},
        On([this, product] { Purchase(product); })));
}

void GiftMenuUIHandler::Purchase(const std::string& productId) {
    if (_premiumStore->CanBegin("deals_dia", On([this, productId] { Purchase(productId); })))
        _subscriptions->PurchaseSubscribe(productId);
}

}  // namespace ZVK
