#include "store/premium/PremiumPayments.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "engine/Digest.h"
#include "engine/Settings.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "records/ErrorCodes.h"
#include "store/events/EventStoreDataManager.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;
using Kind = IngameStoreDetail::Kind;

static bool IsGift(std::string_view productId) { return ToLower(productId).find("gifts") != std::string::npos; }

// As the clocks show it in Jakarta.
static std::string WriteReceiptDate(DateTime moment) {
    std::string text = ToZVKLocalTime(moment).ToText();
    text.back() = '+';  // it ends with the Z of UTC
    return text + "07:00";
}

// ---- What products buy

IngameStoreDetail IngameStoreDetail::Of(const SavedReceipt& receipt) {
    IngameStoreDetail detail{receipt.StoreId, receipt.StoreItemId};
    detail.Buys = receipt.IsDealItem             ? Kind::EventDeal
                  : receipt.StoreId == SkinDeals ? Kind::SkinDeal
                  : receipt.StoreItemId.empty()  ? Kind::SpecialOffer
                                                 : Kind::PremiumItem;
    return detail;
}

std::string IngameStoreDetail::EventId() const { return StoreId.substr(0, StoreId.find('.')); }

EventStoreDeal IngameStoreDetail::ToEventDeal() const {
    EventStoreDeal deal;
    deal.StoreId = StoreId.substr(StoreId.find('.') + 1);
    deal.StoreDealId = StoreItemId;
    return deal;
}

// ---- Confirming with the game's server

void PremiumPayments::Confirm(const std::string& productId, const std::string& receipt, bool isPaid) {
    const IngameStoreDetail* detail = _store->FindDetail(productId);
    if (!detail) return _signalManager->Fire(PurchaseEndedSignal());
    if (isPaid) Keep({*detail, productId, receipt});
    bool isDoubled = !productId.empty() && productId == _doubledProduct;
    if (isDoubled) {
        _doubledProduct.clear();
        _hasLookedForPortion = true;
        _settings->SetText(SecondPortionKey(), detail->StoreId + "/" + detail->StoreItemId);
        _settings->Flush();
    }
    Send({*detail, productId, receipt, isDoubled});
}

void PremiumPayments::Restore(const SavedReceipt& saved) {
    Send({IngameStoreDetail::Of(saved), saved.ProductId, saved.Receipt});
}

// One after the other, since the platform may deliver several at once, or the same twice.
void PremiumPayments::Send(Payment payment) {
    if (std::ranges::count(_payments, payment.Receipt, &Payment::Receipt) > 0) return;
    _payments.push_back(std::move(payment));
    if (_payments.size() == 1) SendNext();
}

void PremiumPayments::SendNext() {
    if (_payments.empty()) return;
    Payment& payment = _payments.front();
    payment.Begun = _clock->UtcNow();
    payment.GemsBefore = _player->GetCurrency(CurrencyType::Premium);
    const IngameStoreDetail& detail = payment.Detail;
    const std::string& player = _player->PlayerId();
    std::string token = GetPurchaseToken(payment.Receipt), store = GetStore(payment.Receipt);
    auto answer = [this](const auto& reply) { OnReply(*reply); };
    switch (detail.Buys) {
        case Kind::PremiumItem:
            return _requests->BuyPremium({player, detail.StoreId, detail.StoreItemId, token, store}, On(answer));
        case Kind::SpecialOffer: return _requests->BuySpecialOffer({player, detail.StoreId, token, store}, On(answer));
        case Kind::SkinDeal: return _requests->BuySkinItem({player, detail.StoreItemId, token, store}, On(answer));
        case Kind::EventDeal:
            return _eventStores->ConfirmPurchaseDeal(detail.ToEventDeal(), detail.EventId(), token, store, On(answer));
    }
}

// Whether nothing more will come of it: it was given, now or before, or the server doesn't want it. A refusal without a
// code is of somebody between here and there.
static bool IsSettled(const BaseResponse& reply) {
    return reply.IsSuccess || reply.ErrorCode == ErrorCodes::ReceiptUsed ||
           (reply.StatusCode == 400 && reply.ErrorCode != 0 && !HasPopupOfItsOwn(reply));
}

// Until it is settled, it stays open everywhere, and can be restored.
void PremiumPayments::OnReply(const BaseResponse& reply) {
    Payment payment = std::move(_payments.front());
    _payments.pop_front();
    if (IsSettled(reply)) {
        CompletePendingPurchase(payment.ProductId);
        Forget(payment);
        if (payment.IsSecondPortion) _settings->Delete(SecondPortionKey());
    } else if (!payment.IsSecondPortion && !IsFreeProduct(payment.ProductId)) {
        Keep(payment);  // it may have come beside another one
    }
    if (!reply.IsSuccess)
        OnRefused(payment, reply);
    else if (payment.Detail.Buys == Kind::EventDeal)
        OnDealConfirmed(payment);
    else
        OnConfirmed(payment, reply);
    _signalManager->Fire(PurchaseEndedSignal());
    SendNext();
}

// There is room for one. The platform delivers others again with the next start.
void PremiumPayments::Keep(const Payment& payment) {
    const IngameStoreDetail& detail = payment.Detail;
    if (!_receiptCache->IsRecieptExists())
        _receiptCache->SaveReceipt(
            {detail.StoreId, payment.Receipt, payment.ProductId, detail.StoreItemId, detail.Buys == Kind::EventDeal});
}

void PremiumPayments::Forget(const Payment& payment) {
    const auto& saved = _receiptCache->GetReceipt();
    if (saved && saved->ProductId == payment.ProductId) _receiptCache->Clear();
}

// The platform doesn't deliver it again.
void PremiumPayments::CompletePendingPurchase(const std::string& productId) {
    if (!_store->Ready() || IsFreeProduct(productId)) return;
    if (auto item = _purchasing->GetPurchasingItem(productId)) _purchasing->ConfirmPendingPurchase(*item);
}

void PremiumPayments::OnConfirmed(const Payment& payment, const BaseResponse& reply) {
    const IngameStoreDetail& detail = payment.Detail;
    std::string transaction = GetTransactionId(payment.Receipt);
    auto item = _store->FindPaidItem(payment.ProductId);
    if (item && detail.Buys != Kind::SkinDeal) {
        EventPayload payload = Describe(*item, IsGift(payment.ProductId) ? "Gifts" : "Deals",
            _player->GetCurrency(CurrencyType::Premium), payment.GemsBefore);
        payload.Add("store_tx_id", transaction);
        payload.Add("receipt_date", WriteReceiptDate(payment.Begun));
        payload.Add("receipt_info", "N/A");
        payload.Add("id", TakeClientTransactionId(payment.ProductId));
        _signalManager->Fire(TransactionCompletedSignal(payload));
    }
    const IngameStoreDetail* bound = _store->FindDetail(payment.ProductId);
    _player->Player().Store.Point += bound ? bound->VIPPoint : 0;
    if (detail.Buys == Kind::SpecialOffer) {
        _playerOffers->NotEligible(detail.StoreId);
        _signalManager->Fire(PurchaseSpecialOfferSuccessSignal(transaction, item));
    }
    if (detail.Buys == Kind::PremiumItem) {
        TellGift(payment);
        _playerOffers->AddStorePurchased({detail.StoreId, detail.StoreItemId});
        _signalManager->Fire(PurchasePremiumSuccessSignal(transaction, item));
    }
    if (item && detail.Buys != Kind::SkinDeal)
        TrackPurchase(detail.Buys == Kind::SpecialOffer ? "iap_special_purchase_success" : "iap_purchase", *item);
    _signalManager->Fire(PlayerDataUpdatedSignal());
    Callback<> showRewards;
    auto gains = reply.Get<RewardsAttachment>();
    if (gains) {
        _player->AddRewards(gains->Rewards.Rewards);
        showRewards = On([this, gains] { _signalManager->Fire(DisplayRewardPopupSignal(gains->Rewards.Rewards)); });
    }
    if (payment.IsDoubled) _portions.emplace();
    if (!_portions || (!payment.IsDoubled && !payment.IsSecondPortion))
        return _signalManager->Fire(ShowPopupSignal("popup.deals_complete", {}, showRewards));
    if (gains) AddTo(*_portions, gains->Rewards);
    if (payment.IsDoubled)
        GetDoubleReward(payment);
    else if (std::ranges::none_of(_payments, &Payment::IsSecondPortion))
        ShowPortions();
}

void PremiumPayments::OnRefused(const Payment& payment, const BaseResponse& reply) {
    if (payment.IsSecondPortion) ShowPortions();
    // Another try may still complete it.
    if (auto item = IsSettled(reply) ? _store->FindPaidItem(payment.ProductId) : nullptr) {
        std::string trigger = payment.Detail.Buys == Kind::SkinDeal       ? IngameStoreDetail::SkinDeals
                              : payment.Detail.Buys == Kind::SpecialOffer ? "SpecialOffer"
                              : IsGift(payment.ProductId)                 ? "Gifts"
                                                                          : "Deals";
        EventPayload payload = Describe(*item, trigger, 0, _player->GetCurrency(CurrencyType::Premium));
        payload.Add("store_tx_id", GetTransactionId(payment.Receipt));
        payload.Add("receipt_date", WriteReceiptDate(_clock->UtcNow()));
        payload.Add("receipt_info", "N/A");
        payload.Add("tx_error", std::to_string(reply.StatusCode));
        TakeClientTransactionId(payment.ProductId);
        _signalManager->Fire(TransactionFailedSignal(payload));
    }
    _player->ReloadPlayerData(true);  // the answer that brought it may have been lost
    if (IsSettled(reply)) {
        Callback<> next = payment.IsDoubled ? On([this, payment] { GetDoubleReward(payment); }) : Callback<>();
        return _signalManager->Fire(ShowPopupSignal("popup.restore_purchase_complete", {}, next));
    }
    if (payment.IsDoubled)  // nothing was given yet, and nothing would come by itself
        return _signalManager->Fire(
            ShowChoicePopupSignal("popup.get_doubled_item_failed", {}, On([this, payment] { Send(payment); })));
    if (payment.IsSecondPortion) return OfferSecondPortionAgain(On([this, payment] { Send(payment); }));
    if (HasPopupOfItsOwn(reply, true)) return;
    if (IsFreeProduct(payment.ProductId)) return _signalManager->Fire(ShowTimedPopupSignal("popup.request_retry"));
    _signalManager->Fire(
        ShowChoicePopupSignal("popup.restore_purchase_unknown", {}, On([this, payment] { Send(payment); })));
}

void PremiumPayments::OnDealConfirmed(const Payment& payment) {
    EventStoreDeal deal = payment.Detail.ToEventDeal();
    AskToCollect(deal);
    auto item = _store->FindPaidItem(payment.ProductId);
    if (item) TrackPurchase("iap_purchase", *item);
    _signalManager->Fire(
        PurchaseEventDealSuccessSignal(GetTransactionId(payment.Receipt), item, payment.Detail.EventId(), deal));
    if (item)
        _signalManager->Fire(TrackAnalyticSignal(
            "EventDeals_Purchase", {{"event_ID", payment.Detail.EventId()}, {"package_name", item->Definition.IapID},
                                       {"currency", item->Metadata.Currency}, {"price", item->Metadata.PriceValue}}));
}

// What was bought comes by mail, which may be opened at once.
void PremiumPayments::AskToCollect(const EventStoreDeal& deal) {
    auto update = [this] { _signalManager->Fire(PlayerDataUpdatedSignal()); };
    auto collect = [this, deal, update] {
        _mailRequests->CollectEventDealMail({_player->PlayerId(), deal.StoreId, deal.StoreDealId},
            On([this, update](std::shared_ptr<CollectEventDealMailResponse> reply) {
                auto gains = reply->Get<RewardsAttachment>();
                if (gains && !gains->Rewards.Rewards.empty()) {
                    _player->AddRewards(gains->Rewards.Rewards);
                    _signalManager->Fire(DisplayRewardPopupSignal(gains->Rewards.Rewards));
                }
                if (!reply->IsSuccess)  // it stays in the inbox
                    TellRefusal(*_signalManager, *reply, "popup.mail_claim_failed");
                update();
            }));
    };
    _signalManager->Fire(ShowChoicePopupSignal("popup.event_deals_complete", {}, On(collect), On(update)));
}

// ---- The second portion

static bool AreAlike(const RewardItem& one, const RewardItem& other) {
    auto currency = dynamic_cast<const CurrencyRewardItem*>(&one);
    auto otherCurrency = dynamic_cast<const CurrencyRewardItem*>(&other);
    if (currency && otherCurrency) return currency->Type == otherCurrency->Type;
    auto item = dynamic_cast<const GameItemRewardItem*>(&one);
    auto otherItem = dynamic_cast<const GameItemRewardItem*>(&other);
    return item && otherItem && item->ItemId == otherItem->ItemId;
}

void PremiumPayments::AddTo(RewardDataModel& sum, const RewardDataModel& portion) {
    auto copy = ReadJson<RewardDataModel>(WriteJson(portion));  // others keep the portion's own
    for (const auto& reward : copy->Rewards) {
        auto same = std::ranges::find_if(sum.Rewards, [&](const auto& known) { return AreAlike(*known, *reward); });
        if (same == sum.Rewards.end())
            sum.Rewards.push_back(reward);
        else
            (*same)->Amount += reward->Amount;
    }
}

void PremiumPayments::ShowPortions() {
    if (auto all = std::exchange(_portions, std::nullopt)) _signalManager->Fire(DisplayRewardPopupSignal(all->Rewards));
}

// Where the device remembers the deal until both portions are given.
std::string PremiumPayments::SecondPortionKey() const { return _player->PlayerId() + "_second_portion"; }

void PremiumPayments::GiveMissingPortion() {
    if (std::exchange(_hasLookedForPortion, true)) return;
    std::string deal = _settings->GetText(SecondPortionKey());
    size_t line = deal.find('/');
    if (line != deal.npos) GetDoubleReward({.Detail = {deal.substr(0, line), deal.substr(line + 1)}});
}

void PremiumPayments::GetDoubleReward(const Payment& payment) {
    auto receive = [this, payment](std::shared_ptr<GetStoreSubItemsResponse> reply) {
        if (!reply->IsSuccess || reply->SubItems.empty()) ShowPortions();
        if (!reply->IsSuccess && IsSettled(*reply)) return _settings->Delete(SecondPortionKey());  // there is none
        if (!reply->IsSuccess) return OfferSecondPortionAgain(On([this, payment] { GetDoubleReward(payment); }));
        for (const auto& item : reply->SubItems)
            Send({{payment.Detail.StoreId, item->StoreItemId}, item->ProductId, NewGuid(), false, true});
        if (reply->SubItems.empty() || reply->SubItems.front()->Reward.Rewards.empty()) return;
        const RewardItem& first = *reply->SubItems.front()->Reward.Rewards.front();
        _signalManager->Fire(AdsRewardEvent({{"name", _store->GetItemName(&first)}, {"amount", first.Amount}}));
    };
    _requests->GetSubItemFor({_player->PlayerId(), payment.Detail.StoreId, payment.Detail.StoreItemId}, On(receive));
}

// It is still the player's: the server gives it until it was taken.
void PremiumPayments::OfferSecondPortionAgain(Callback<> retry) {
    _signalManager->Fire(ShowChoicePopupSignal("popup.get_sub_premium_item_failed", {}, std::move(retry)));
}

// ---- For analytics

void PremiumPayments::TellBegun(const QXT::PurchasingItem& item) {
    std::string id = NewGuid();
    _settings->SetText(TrackerKey(), id + "_" + item.Definition.IapID);
    EventPayload payload = Describe(item, "Deals", 0, _player->GetCurrency(CurrencyType::Premium));
    payload.Add("id", id);
    _signalManager->Fire(TransactionInitiatedSignal(payload));
}

void PremiumPayments::TellGift(const Payment& payment) {
    if (!IsGift(payment.ProductId)) return;
    const std::string& id = payment.Detail.StoreItemId;
    auto model = _subscriptions->GetSubscriptionModel(id);
    _signalManager->Fire(IAPGiftPurchase(model ? model->ItemId : id,
        ToLower(payment.ProductId).find("deluxe") == std::string::npos ? "Monthly" : "Deluxe",
        _subscriptions->GetBenefitTime(id) == -1 ? "Purchase" : "Renewal"));
}

void PremiumPayments::TrackPurchase(const char* event, const QXT::PurchasingItem& item) {
    _signalManager->Fire(TrackAnalyticSignal(
        event, {{"item_name", item.Metadata.Title + "(" + item.Definition.IapID + ")"},
                   {"currency", item.Metadata.Currency}, {"price", static_cast<int>(item.Metadata.PriceValue)}}));
}

EventPayload PremiumPayments::Describe(
    const QXT::PurchasingItem& item, const std::string& trigger, int gems, int gemsBefore) const {
    const std::string& id = item.Definition.IapID;
    return {{"amount", item.Metadata.PriceValue}, {"trigger", trigger}, {"currency", item.Metadata.Currency},
        {"product_id", id}, {"gems", gems}, {"gems_before", gemsBefore}, {"sku", id}, {"store", "Playstore"}};
}

std::string PremiumPayments::TrackerKey() const { return _player->PlayerId() + "_kelv_tracker"; }

std::string PremiumPayments::TakeClientTransactionId(std::string_view productId) {
    std::string text = _settings->GetText(TrackerKey());
    _settings->SetText(TrackerKey(), "");
    size_t line = text.find('_');
    std::string product = line == text.npos ? "" : text.substr(line + 1);
    return !product.empty() && ToLower(product) == ToLower(productId) ? text.substr(0, line) : "N/A";
}

}  // namespace ZVK
