#include "store/premium/PremiumStoreManager.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "data/requests/SystemRequests.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/Checklist.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "records/ErrorCodes.h"
#include "store/events/EventStoreDataManager.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;
using Kind = IngameStoreDetail::Kind;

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

// ---- Catalogues

void PremiumStoreManager::Initialize() {
    _signalManager->CreateChecklist()
        .Add<ProductIdLoaded>()
        .Add<PremiumStoreDataUpdatedSignal>()
        .Add<SpecialOfferLoaded>()
        .SetHandler(this, [this] { _purchasing->Init(this, _products); });
    _signalManager->Subscribe<UpdatePremiumStoreDataSignal>(this, &PremiumStoreManager::LoadWhatIsMissing);
    _signalManager->Subscribe<EventStoreReadySignal>(this, [this] { BindEventDeals(); });
    _signalManager->Subscribe<GameValidationDoneSignal>(this, [this] { InitShopData(); });
}

void PremiumStoreManager::InitShopData() {
    LoadProductIds();
    LoadPremiumStores();
    LoadSpecialOffers();
    LoadSkins();
}

// The stores change, so they are always asked for. The others come once, unless they were refused.
void PremiumStoreManager::LoadWhatIsMissing() {
    LoadPremiumStores();
    if (!_signalManager->IsInHistory<ProductIdLoaded>()) LoadProductIds();
    if (!_signalManager->IsInHistory<SpecialOfferLoaded>()) LoadSpecialOffers();
    if (!_signalManager->IsInHistory<SkinStoreDataUpdatedSignal>()) LoadSkins();
}

void PremiumStoreManager::LoadProductIds() {
    if (_requests->GetIapProductIds.IsRequesting()) return;
    _requests->GetIapProductIds({this, [this](std::shared_ptr<GetIapProductIdResponse> reply) {
        if (!reply->IsSuccess) return _signalManager->Fire(StorePurchasingInitFailedSignal());
        for (const std::string& id : reply->ProductIds)
            if (!std::ranges::count(_products, id, &QXT::PurchasingItemDefinition::IapID)) _products.push_back({id});
        _signalManager->Fire(ProductIdLoaded());
    }});
}

void PremiumStoreManager::LoadPremiumStores() {
    if (!_player->IsPlayerDataAvailable() || _requests->GetPremium.IsRequesting()) return;
    _requests->GetPremium({_player->PlayerId()}, {this, [this](std::shared_ptr<GetPremiumStoreResponse> reply) {
        if (!reply->IsSuccess) return;
        _premiumStores = reply->PremiumStores;
        for (const auto& store : _premiumStores)
            for (const auto& entry : store->Items)
                if (auto item = dynamic_cast<PremiumStoreItem*>(entry.get()))
                    _productBindings[item->ProductId] = {store->StoreId, item->StoreItemId, item->VIPPoint};
        _signalManager->Fire(PremiumStoreDataUpdatedSignal());
        ConfirmDelivered();
    }});
}

void PremiumStoreManager::LoadSpecialOffers() {
    if (_requests->GetSpecialOffer.IsRequesting()) return;
    _specialOffers.clear();
    _requests->GetSpecialOffer({this, [this](std::shared_ptr<GetSpecialOfferResponse> reply) {
        if (!reply->IsSuccess) return;
        _specialOffers = reply->SpecialOffers;
        _specialOfferDurations = reply->Durations;
        for (const auto& offer : _specialOffers)
            _productBindings[offer->ProductId] = {offer->SpecialOfferId, "", 0, Kind::SpecialOffer};
        _signalManager->Fire(SpecialOfferLoaded());
        ConfirmDelivered();
    }});
}

void PremiumStoreManager::LoadSkins() {
    if (_requests->GetSkinItem.IsRequesting()) return;
    _requests->GetSkinItem({this, [this](std::shared_ptr<GetSkinItemResponse> reply) {
        if (!reply->IsSuccess) return;
        _skinStores = reply->SkinStores;
        for (const auto& skin : _skinStores)
            _productBindings[skin->ProductId] = {
                IngameStoreDetail::SkinDeals, skin->SkinStoreItemId, 0, Kind::SkinDeal};
        _signalManager->Fire(SkinStoreDataUpdatedSignal());
        ConfirmDelivered();
    }});
}

void PremiumStoreManager::BindEventDeals() {
    for (const auto& [storeId, deals] : _eventStores->EventStoreDeals())
        for (const auto& deal : deals)
            _productBindings[deal->ProductId] = {
                _eventStores->GetEventId(storeId) + "." + storeId, deal->StoreDealId, 0, Kind::EventDeal};
    ConfirmDelivered();
}

std::shared_ptr<const SkinStoreDataModel> PremiumStoreManager::GetSkinFromStore(std::string_view skinItemId) const {
    auto found = std::ranges::find(_skinStores, skinItemId, &SkinStoreDataModel::DesignatedSkinId);
    return found == _skinStores.end() ? nullptr : *found;
}

// ---- The platform's store

// Whatever came before it was known what it buys.
void PremiumStoreManager::ConfirmDelivered() {
    for (const auto& product : std::exchange(_autoRestores, {}))
        if (_productBindings.Contains(product.Id))
            Confirm(product.Id, ProcessReceipt(product.Transaction.Receipt), true);
        else
            _autoRestores.push_back(product);
}

void PremiumStoreManager::OnInitializeSuccess(const QXT::PurchasingItems&) {
    _isReady = true;
    _signalManager->Fire(PremiumStoreManagerReadySignal());
}

void PremiumStoreManager::OnInitializeFailed(const std::string& reason) {
    Log::Warning("Init IAP Failed : {}", reason);
    _hasFailed = true;
    _signalManager->Fire(PremiumStoreManagerInitFailedSignal());
}

std::shared_ptr<QXT::PurchasingItem> PremiumStoreManager::FindItem(std::string_view productId) const {
    return _isReady ? _purchasing->GetPurchasingItem(productId) : nullptr;
}

static std::string FreeText() {
    return LocalizationManager::GetLocalizedString("PREFABS_PREMIUM_SHOP_ITEM", "BUTTON_FREE");
}

// "1,234.50"
static std::string WritePrice(const std::string& currency, double value) {
    std::string digits = Format("{:.2f}", value), text;
    for (size_t i = 0, whole = digits.size() - 3; i < digits.size(); ++i) {
        if (i > 0 && i < whole && (whole - i) % 3 == 0) text += ',';
        text += digits[i];
    }
    return currency + " " + text;
}

std::string PremiumStoreManager::GetPriceString(std::string_view productId) const {
    if (IsFreeProduct(productId)) return FreeText();
    auto item = FindItem(productId);
    return item ? WritePrice(item->Metadata.Currency, item->Metadata.PriceValue) : "N/A";
}

std::string PremiumStoreManager::GetFakePriceString(std::string_view productId) const {
    if (IsFreeProduct(productId)) return FreeText();
    auto item = FindItem(productId);
    auto offer = std::ranges::find(_specialOffers, productId, &SpecialOfferDataModel::ProductId);
    if (!item || offer == _specialOffers.end()) return "N/A";
    auto price = static_cast<float>(item->Metadata.PriceValue);
    auto discount = GetInfo<SpecialOfferDiscount>((*offer)->Items);
    if (discount && discount->Discount > 0 && discount->Discount < 1) price /= 1 - discount->Discount;
    return WritePrice(item->Metadata.Currency, static_cast<int>(price));
}

std::string PremiumStoreManager::GetItemName(const RewardItem* item) const {
    auto nameOf = [this](std::string_view id) {
        const ItemDataModel* data = _itemDataLibrary->GetItemData(id);
        return data ? data->Name : std::string();
    };
    if (auto thing = dynamic_cast<const GameItemRewardItem*>(item))
        return Item::IsShard(thing->ItemId) ? _shardHelper->GetShardName(thing->ItemId) : nameOf(thing->ItemId);
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(item)) return std::string(NameOf(currency->Type));
    if (dynamic_cast<const ExpRewardItem*>(item)) return "PlayerXP";
    return dynamic_cast<const ArenaTokenRewardItem*>(item) ? nameOf("ART") : "";
}

// ---- Special offers

TimeSpan PremiumStoreManager::GetSpecialOfferDuration(std::string_view offerId) const {
    auto duration = _specialOfferDurations.ValueOr(offerId, nullptr);
    return duration ? duration->TimeLeft(_clock->UtcNow()) : TimeSpan();
}

PremiumStoreManager::SpecialOfferList PremiumStoreManager::FindSpecialOfferOnGroup(
    const SpecialOfferDataModel& offer) const {
    SpecialOfferList group;
    auto info = GetInfo<SpecialOFferGroupInfo>(offer.Items);
    if (!info) return group;
    std::ranges::copy_if(_specialOffers, std::back_inserter(group),
        [&](const auto& other) { return OnTheSameGroup(*other, info->GroupId); });
    std::ranges::stable_sort(group, {}, [](const auto& other) { return GetGroupOrder(*other); });
    return group;
}

bool PremiumStoreManager::IsSpecialOfferIsOnGroup(const SpecialOfferDataModel& offer) const {
    return FindSpecialOfferOnGroup(offer).size() == 3;
}

bool PremiumStoreManager::IsSpecialOfferSkinGroup(const SpecialOfferDataModel& offer) {
    auto info = GetInfo<SpecialOFferGroupInfo>(offer.Items);
    return info && info->GroupId.starts_with("SPOS");
}

// ---- Buying

bool PremiumStoreManager::CanBegin(const std::string& kind, Callback<> retry) {
    if (!_device->HasNetwork()) {
        _signalManager->Fire(ShowPopupSignal("popup." + kind + "_failed_connect", {}, std::move(retry)));
        return false;
    }
    if (!_isReady) return false;
    if (!IncompletePurchaseExists()) return true;
    _signalManager->Fire(ShowPopupSignal("popup." + kind + "_incomplete_purchase"));
    return false;
}

void PremiumStoreManager::Purchase(const std::shared_ptr<const PremiumStoreItem>& item) {
    auto decide = [this, item](std::shared_ptr<GetPremiumAdsBonusSettingResponse> reply) {
        if (!reply->IsSuccess) {
            _signalManager->Fire(PurchaseEndedSignal());
            return _signalManager->Fire(ShowPopupSignal("popup.get_premium_ads_availability_failed"));
        }
        bool canDouble =
            reply->Setting && std::ranges::count(reply->Setting->AvailableForViewingAdsBonus, item->ProductId) > 0;
        if (canDouble)
            OfferDoubleReward(item);
        else
            StartPurchase(*item);
    };
    _settingRequests->GetPremiumAdsBonusSetting({this, decide});
}

void PremiumStoreManager::OfferDoubleReward(const std::shared_ptr<const PremiumStoreItem>& item) {
    const auto& rewards = item->Reward.Rewards;
    Callback<> buy{this, [this, item] { StartPurchase(*item); }};
    Callback<> watch{this, [this, buy] {
        _signalManager->Fire(AdsViewEvent());
        if (!_videos) return _signalManager->Fire(PurchaseEndedSignal());
        _videos->Show({this, [this, buy](bool isWatched, bool isClicked) {
            if (!isWatched) return _signalManager->Fire(PurchaseEndedSignal());
            _isRewardedAds = true;
            buy();
            if (isClicked) _signalManager->Fire(AdsClickEvent());
        }});
    }};
    std::string amount = std::to_string(rewards.empty() ? 0 : 2 * rewards.front()->Amount);
    _signalManager->Fire(ShowWatchAdsPopupSignal("popup.watch_ads_offer_free_deals", {{"RewardAmount", amount}}, watch,
        buy));
}

void PremiumStoreManager::StartPurchase(const PremiumStoreItem& item) {
    if (auto product = IsFreeProduct(item.ProductId) ? nullptr : FindItem(item.ProductId)) {
        std::string id = NewReceiptId();
        _settings->SetText(TrackerKey(), id + "_" + item.ProductId);
        EventPayload payload = Describe(*product, "Deals", 0, _player->GetCurrency(CurrencyType::Premium));
        payload.Add("id", id);
        _signalManager->Fire(TransactionInitiatedSignal(payload));
    }
    Purchase(item.ProductId);
}

void PremiumStoreManager::Purchase(const std::string& productId) {
    if (IsFreeProduct(productId))
        Confirm(productId, NewReceiptId(), false);
    else if (FindItem(productId))
        _purchasing->Purchase(productId);
    else
        _signalManager->Fire(PurchaseEndedSignal());
}

bool PremiumStoreManager::ProcessPurchase(const QXT::StoreProduct& product, QXT::ProcessingResult& result) {
    result = QXT::ProcessingResult::Pending;
    if (product.Transaction.Receipt.empty()) {
        Log::Warning("Purchase has no receipt");  // the platform delivers it again
        _signalManager->Fire(PurchaseEndedSignal());
        return true;
    }
    if (_productBindings.Contains(product.Id))
        Confirm(product.Id, ProcessReceipt(product.Transaction.Receipt), true);
    else
        _autoRestores.push_back(product);
    return true;
}

void PremiumStoreManager::OnPurchaseFailed(const QXT::PurchasingItem& item, QXT::PurchasingFailureReason reason) {
    Log::Info("Purchase {} Failed : {}", item.Metadata.Title, NameOf(reason));
    _signalManager->Fire(PremiumStorePurchaseFailedSignal());
}

void PremiumStoreManager::OnPurchaseDeferred(const QXT::StoreProduct&) {
    _signalManager->Fire(PurchaseEndedSignal());
    _signalManager->Fire(ShowPopupSignal("popup.deferred_purchase"));
}

void PremiumStoreManager::RestorePurchases() {
    const auto& saved = _receiptCache->GetReceipt();
    if (!saved) {
        _receiptCache->Clear();
        return _signalManager->Fire(ShowPopupSignal("popup.deals_restore_empty"));
    }
    Send({IngameStoreDetail::Of(*saved), saved->ProductId, saved->Receipt});
}

// ---- Confirming with the game's server

void PremiumStoreManager::Confirm(const std::string& productId, const std::string& receipt, bool isPaid) {
    const IngameStoreDetail* detail = _productBindings.Find(productId);
    if (!detail) return _signalManager->Fire(PurchaseEndedSignal());
    if (isPaid)
        _receiptCache->SaveReceipt({detail->StoreId, receipt, productId, detail->StoreItemId,
            detail->Buys == Kind::EventDeal});
    Send({*detail, productId, receipt});
}

// One after the other, since the platform may deliver several at once.
void PremiumStoreManager::Send(Payment payment) {
    _payments.push_back(std::move(payment));
    if (_payments.size() == 1) SendNext();
}

void PremiumStoreManager::SendNext() {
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
            return _requests->BuyPremium({player, detail.StoreId, detail.StoreItemId, token, store}, {this, answer});
        case Kind::SpecialOffer:
            return _requests->BuySpecialOffer({player, detail.StoreId, token, store}, {this, answer});
        case Kind::SkinDeal: return _requests->BuySkinItem({player, detail.StoreItemId, token, store}, {this, answer});
        case Kind::EventDeal:
            return _eventStores->ConfirmPurchaseDeal(detail.ToEventDeal(), detail.EventId(), token, store,
                {this, answer});
    }
}

// Whether nothing more will come of it: it was given, now or before, or the server doesn't want it.
static bool IsSettled(const BaseResponse& reply) {
    return reply.IsSuccess || reply.ErrorCode == ErrorCodes::ReceiptUsed ||
           (reply.StatusCode == 400 && !HasPopupOfItsOwn(reply));
}

// Until it is settled, it stays open everywhere, and can be restored.
void PremiumStoreManager::OnReply(const BaseResponse& reply) {
    Payment payment = std::move(_payments.front());
    _payments.pop_front();
    if (IsSettled(reply)) {
        CompletePendingPurchase(payment.ProductId);
        Forget(payment);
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

void PremiumStoreManager::Forget(const Payment& payment) {
    const auto& saved = _receiptCache->GetReceipt();
    if (saved && saved->ProductId == payment.ProductId) _receiptCache->Clear();
}

// The platform doesn't deliver it again.
void PremiumStoreManager::CompletePendingPurchase(const std::string& productId) {
    if (auto item = IsFreeProduct(productId) ? nullptr : FindItem(productId))
        _purchasing->ConfirmPendingPurchase(*item);
}

void PremiumStoreManager::OnConfirmed(const Payment& payment, const BaseResponse& reply) {
    const IngameStoreDetail& detail = payment.Detail;
    std::string transaction = GetTransactionId(payment.Receipt);
    auto item = IsFreeProduct(payment.ProductId) ? nullptr : FindItem(payment.ProductId);
    if (item && detail.Buys != Kind::SkinDeal) {
        bool isGift = ToLower(payment.ProductId).find("gifts") != std::string::npos;
        EventPayload payload = Describe(*item, isGift ? "Gifts" : "Deals", _player->GetCurrency(CurrencyType::Premium),
            payment.GemsBefore);
        payload.Add("store_tx_id", transaction);
        payload.Add("receipt_date", ToZVKLocalTime(payment.Begun).ToText());
        payload.Add("receipt_info", "N/A");
        payload.Add("id", TakeClientTransactionId(payment.ProductId));
        _signalManager->Fire(TransactionCompletedSignal(payload));
    }
    if (detail.Buys == Kind::SpecialOffer) {
        _playerOffers->NotEligible(detail.StoreId);
        _signalManager->Fire(PurchaseSpecialOfferSuccessSignal(transaction, item));
    }
    if (detail.Buys == Kind::PremiumItem) {
        TellGift(payment);
        const IngameStoreDetail* bound = _productBindings.Find(payment.ProductId);
        _player->Player().Store.Point += bound ? bound->VIPPoint : 0;
        _playerOffers->AddStorePurchased({detail.StoreId, detail.StoreItemId});
        _signalManager->Fire(PurchasePremiumSuccessSignal(transaction, item));
    }
    if (item && detail.Buys != Kind::SkinDeal)
        TrackPurchase(detail.Buys == Kind::SpecialOffer ? "iap_special_purchase_success" : "iap_purchase", *item);
    _signalManager->Fire(PlayerDataUpdatedSignal());
    Callback<> showRewards;
    if (auto gains = reply.Get<RewardsAttachment>()) {
        _player->AddRewards(gains->Rewards.Rewards);
        showRewards = {this, [this, gains] { _signalManager->Fire(DisplayRewardPopupSignal(gains->Rewards.Rewards)); }};
    }
    _signalManager->Fire(ShowPopupSignal("popup.deals_complete", {}, showRewards));
    if (detail.Buys == Kind::PremiumItem && _isRewardedAds) GetDoubleReward(payment);
}

void PremiumStoreManager::OnRefused(const Payment& payment, const BaseResponse& reply) {
    if (auto item = IsFreeProduct(payment.ProductId) ? nullptr : FindItem(payment.ProductId)) {
        std::string trigger = payment.Detail.Buys == Kind::SkinDeal       ? IngameStoreDetail::SkinDeals
                              : payment.Detail.Buys == Kind::SpecialOffer ? "SpecialOffer"
                              : ToLower(payment.ProductId).find("gifts") != std::string::npos ? "Gifts"
                                                                                              : "Deals";
        EventPayload payload = Describe(*item, trigger, 0, _player->GetCurrency(CurrencyType::Premium));
        payload.Add("store_tx_id", GetTransactionId(payment.Receipt));
        payload.Add("receipt_date", ToZVKLocalTime(_clock->UtcNow()).ToText());
        payload.Add("receipt_info", "N/A");
        payload.Add("tx_error", std::to_string(reply.StatusCode));
        TakeClientTransactionId(payment.ProductId);
        _signalManager->Fire(TransactionFailedSignal(payload));
    }
    if (IsSettled(reply)) return _signalManager->Fire(ShowPopupSignal("popup.restore_purchase_complete"));
    if (HasPopupOfItsOwn(reply)) return;
    if (IsFreeProduct(payment.ProductId)) return _signalManager->Fire(ShowTimedPopupSignal("popup.not_done"));
    _signalManager->Fire(ShowChoicePopupSignal("popup.restore_purchase_unknown", {},
        {this, [this, payment] { Send(payment); }}));
}

void PremiumStoreManager::OnDealConfirmed(const Payment& payment) {
    EventStoreDeal deal = payment.Detail.ToEventDeal();
    AskToCollect(deal);
    auto item = FindItem(payment.ProductId);
    if (item) TrackPurchase("iap_purchase", *item);
    _signalManager->Fire(PurchaseEventDealSuccessSignal(GetTransactionId(payment.Receipt), item,
        payment.Detail.EventId(), deal));
    if (item)
        _signalManager->Fire(TrackAnalyticSignal("EventDeals_Purchase",
            {{"event_ID", payment.Detail.EventId()}, {"package_name", item->Definition.IapID},
                {"currency", item->Metadata.Currency}, {"price", item->Metadata.PriceValue}}));
}

// What was bought comes by mail, which may be opened at once.
void PremiumStoreManager::AskToCollect(const EventStoreDeal& deal) {
    auto update = [this] { _signalManager->Fire(PlayerDataUpdatedSignal()); };
    auto collect = [this, deal, update] {
        _mailRequests->CollectEventDealMail({_player->PlayerId(), deal.StoreId, deal.StoreDealId},
            {this, [this, update](std::shared_ptr<CollectEventDealMailResponse> reply) {
            auto gains = reply->Get<RewardsAttachment>();
            if (!gains) return;
            if (!gains->Rewards.Rewards.empty()) _player->AddRewards(gains->Rewards.Rewards);
            update();
        }});
    };
    _signalManager->Fire(ShowChoicePopupSignal("popup.event_deals_complete", {}, {this, collect}, {this, update}));
}

void PremiumStoreManager::GetDoubleReward(const Payment& payment) {
    auto receive = [this, payment](std::shared_ptr<GetStoreSubItemsResponse> reply) {
        if (!reply->IsSuccess) return _signalManager->Fire(ShowPopupSignal("popup.get_sub_premium_item_failed"));
        _isRewardedAds = false;
        for (const auto& item : reply->SubItems)
            Send({{payment.Detail.StoreId, item->StoreItemId}, item->ProductId, NewReceiptId()});
        if (reply->SubItems.empty() || reply->SubItems.front()->Reward.Rewards.empty()) return;
        const RewardItem& first = *reply->SubItems.front()->Reward.Rewards.front();
        _signalManager->Fire(AdsRewardEvent({{"name", GetItemName(&first)}, {"amount", first.Amount}}));
    };
    _requests->GetSubItemFor({_player->PlayerId(), payment.Detail.StoreId, payment.Detail.StoreItemId},
        {this, receive});
}

// ---- For analytics

void PremiumStoreManager::TellGift(const Payment& payment) {
    std::string product = ToLower(payment.ProductId);
    if (product.find("gifts") == std::string::npos) return;
    const std::string& id = payment.Detail.StoreItemId;
    auto model = _subscriptions->GetSubscriptionModel(id);
    _signalManager->Fire(IAPGiftPurchase(model ? model->ItemId : id,
        product.find("deluxe") == std::string::npos ? "Monthly" : "Deluxe",
        _subscriptions->GetBenefitTime(id) == -1 ? "Purchase" : "Renewal"));
}

void PremiumStoreManager::TrackPurchase(const char* event, const QXT::PurchasingItem& item) {
    _signalManager->Fire(TrackAnalyticSignal(event,
        {{"item_name", item.Metadata.Title + "(" + item.Definition.IapID + ")"}, {"currency", item.Metadata.Currency},
            {"price", static_cast<int>(item.Metadata.PriceValue)}}));
}

EventPayload PremiumStoreManager::Describe(const QXT::PurchasingItem& item, const std::string& trigger, int gems,
    int gemsBefore) const {
    const std::string& id = item.Definition.IapID;
    return {{"amount", item.Metadata.PriceValue}, {"trigger", trigger}, {"currency", item.Metadata.Currency},
        {"product_id", id}, {"gems", gems}, {"gems_before", gemsBefore}, {"sku", id}, {"store", "Playstore"}};
}

std::string PremiumStoreManager::TrackerKey() const { return _player->PlayerId() + "_kelv_tracker"; }

std::string PremiumStoreManager::TakeClientTransactionId(std::string_view productId) {
    std::string text = _settings->GetText(TrackerKey());
    _settings->SetText(TrackerKey(), "");
    size_t line = text.find('_');
    std::string product = line == text.npos ? "" : text.substr(line + 1);
    return !product.empty() && ToLower(product) == ToLower(productId) ? text.substr(0, line) : "N/A";
}

}  // namespace ZVK
