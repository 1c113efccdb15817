#include "store/premium/PremiumStoreManager.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerOffers.h"
#include "data/requests/SystemRequests.h"
#include "engine/Digest.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "foundation/Checklist.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/StartupSignals.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/purchasing/PurchasingManager.h"
#include "store/events/EventStoreDataManager.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;
using Kind = IngameStoreDetail::Kind;

// ---- Catalogues

void PremiumStoreManager::Initialize() {
    _signalManager->CreateChecklist()
        .Add<ProductIdLoaded>()
        .Add<PremiumStoreDataUpdatedSignal>()
        .Add<SpecialOfferLoaded>()
        .SetHandler(this, [this] { _purchasing->Init(this, _products); });
    _signalManager->Subscribe<UpdatePremiumStoreDataSignal>(this, &PremiumStoreManager::LoadWhatIsMissing);
    _signalManager->Subscribe<UpdatePremiumStoreDataSignal>(this, [this] { _payments->GiveMissingPortion(); });
    _signalManager->Subscribe<SpecialOfferOfferedUpdate>(this, &PremiumStoreManager::RenewDurations);
    _signalManager->Subscribe<EventStoreReadySignal>(this, [this] { BindEventDeals(); });
    _signalManager->Subscribe<GameValidationDoneSignal>(this, [this] { InitShopData(); });
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] {
        LoadPremiumStores();
        LoadSkins();  // others with the new month
    });
}

void PremiumStoreManager::InitShopData() {
    BindEventDeals();  // those of earlier events
    LoadProductIds();
    LoadPremiumStores();
    LoadSpecialOffers();
    LoadSkins();
}

// The stores change, so they are always asked for. The others come once; who looks for them doesn't wait for the next
// try.
void PremiumStoreManager::LoadWhatIsMissing() {
    LoadPremiumStores();
    if (!_signalManager->IsInHistory<ProductIdLoaded>()) LoadProductIds();
    if (!_signalManager->IsInHistory<SpecialOfferLoaded>()) LoadSpecialOffers();
    if (!_signalManager->IsInHistory<SkinStoreDataUpdatedSignal>()) LoadSkins();
}

void PremiumStoreManager::LoadProductIds() {
    if (_requests->GetIapProductIds.IsRequesting()) return;
    _requests->GetIapProductIds(On([this](std::shared_ptr<GetIapProductIdResponse> reply) {
        if (!reply->IsSuccess) return _signalManager->Fire(StorePurchasingInitFailedSignal());
        for (const std::string& id : reply->ProductIds)
            if (!std::ranges::count(_products, id, &QXT::PurchasingItemDefinition::IapID)) _products.push_back({id});
        _signalManager->Fire(ProductIdLoaded());
    }));
}

void PremiumStoreManager::LoadPremiumStores() {
    if (!_player->IsPlayerDataAvailable() || _requests->GetPremium.IsRequesting()) return;
    _requests->GetPremium({_player->PlayerId()}, On([this](std::shared_ptr<GetPremiumStoreResponse> reply) {
        if (!reply->IsSuccess) return;
        _premiumStores = reply->PremiumStores;
        for (const auto& store : _premiumStores)
            for (const auto& entry : store->Items)
                if (auto item = dynamic_cast<PremiumStoreItem*>(entry.get()))
                    _productBindings[item->ProductId] = {store->StoreId, item->StoreItemId, item->VIPPoint};
        _signalManager->Fire(PremiumStoreDataUpdatedSignal());
        ConfirmDelivered();
    }));
}

void PremiumStoreManager::LoadSpecialOffers() {
    if (_requests->GetSpecialOffer.IsRequesting()) return;
    _requests->GetSpecialOffer(On([this](std::shared_ptr<GetSpecialOfferResponse> reply) {
        if (!reply->IsSuccess) return;
        _specialOffers = reply->SpecialOffers;
        _specialOfferDurations = reply->Durations;
        for (const auto& offer : _specialOffers) {
            auto points = GetInfo<SpecialOfferVipPoint>(offer->Items);
            _productBindings[offer->ProductId] = {
                offer->SpecialOfferId, "", points ? points->Point : 0, Kind::SpecialOffer};
        }
        _signalManager->Fire(SpecialOfferLoaded());
        ConfirmDelivered();
    }));
}

// The server makes no offer without time left. One that has none by what is known here belongs to a season that began
// since.
void PremiumStoreManager::RenewDurations() {
    if (!_signalManager->IsInHistory<SpecialOfferLoaded>()) return;
    bool isAnyNew = false;
    for (const auto& offered : _playerOffers->Offered())
        if (GetSpecialOfferDuration(*offered) <= TimeSpan()) isAnyNew |= _renewedFor.insert(offered->OfferedId).second;
    if (isAnyNew) LoadSpecialOffers();
}

// "product=store item", also of those whose month is over: what was paid at its end may be delivered in the next.
static constexpr char SKIN_PRODUCTS[] = "SKIN_PRODUCTS";

void PremiumStoreManager::LoadSkins() {
    if (_requests->GetSkinItem.IsRequesting()) return;
    _requests->GetSkinItem(On([this](std::shared_ptr<GetSkinItemResponse> reply) {
        if (!reply->IsSuccess) return;
        _skinStores = reply->SkinStores;
        for (const auto& skin : _skinStores)
            _localSettings->SaveIntoList(SKIN_PRODUCTS, skin->ProductId + "=" + skin->SkinStoreItemId);
        for (const std::string& sold : _localSettings->LoadList(SKIN_PRODUCTS)) {
            size_t mark = sold.find('=');
            _productBindings[sold.substr(0, mark)] = {
                IngameStoreDetail::SkinDeals, sold.substr(mark + 1), 0, Kind::SkinDeal};
        }
        _signalManager->Fire(SkinStoreDataUpdatedSignal());
        ConfirmDelivered();
    }));
}

// "product=event.store=deal", also of events that are over, for the same reason.
static constexpr char EVENT_PRODUCTS[] = "EVENT_PRODUCTS";

void PremiumStoreManager::BindEventDeals() {
    for (const auto& [storeId, deals] : _eventStores->EventStoreDeals())
        for (const auto& deal : deals)
            _localSettings->SaveIntoList(EVENT_PRODUCTS,
                deal->ProductId + "=" + _eventStores->GetEventId(storeId) + "." + storeId + "=" + deal->StoreDealId);
    for (const std::string& sold : _localSettings->LoadList(EVENT_PRODUCTS)) {
        size_t store = sold.find('='), deal = sold.rfind('=');
        if (store == deal) continue;
        _productBindings[sold.substr(0, store)] = {
            sold.substr(store + 1, deal - store - 1), sold.substr(deal + 1), 0, Kind::EventDeal};
    }
    ConfirmDelivered();
}

std::shared_ptr<const SkinStoreDataModel> PremiumStoreManager::GetSkinFromStore(std::string_view skinItemId) const {
    auto found = std::ranges::find(_skinStores, skinItemId, &SkinStoreDataModel::DesignatedSkinId);
    return found == _skinStores.end() ? nullptr : *found;
}

const ItemSkin* PremiumStoreManager::FindOwnedSkin(const RewardDataModel& reward) const {
    auto isWorn = [this](std::string_view id) {
        return std::ranges::any_of(_playerHeroes->HeroRosters(), [&](const auto& hero) {  // and not only tried on
            return _playerHeroes->TemporarySkinRosterIdDictionary.ValueOr(hero->RosterId, hero->Skin) == id;
        });
    };
    for (const auto& entry : reward.Rewards) {
        auto thing = dynamic_cast<const GameItemRewardItem*>(entry.get());
        auto skin = thing ? dynamic_cast<const ItemSkin*>(_itemDataLibrary->GetItemData(thing->ItemId)) : nullptr;
        if (skin && (_player->GetItemCount(skin->ItemId) > 0 || isWorn(skin->ItemId))) return skin;
    }
    return nullptr;
}

bool PremiumStoreManager::IsHeroMissing(const RewardDataModel& reward) const {
    return std::ranges::any_of(reward.Rewards, [this](const auto& entry) {
        auto thing = dynamic_cast<const GameItemRewardItem*>(entry.get());
        auto skin = thing ? dynamic_cast<const ItemSkin*>(_itemDataLibrary->GetItemData(thing->ItemId)) : nullptr;
        return skin && (skin->EquipableFor.empty() ||
                           std::ranges::none_of(_playerHeroes->HeroRosters(),
                               [&](auto& hero) { return hero->HeroId == skin->EquipableFor.back(); }));
    });
}

void PremiumStoreManager::AskAboutSkins(const RewardDataModel& reward, const Callback<>& pay, const Callback<>& leave) {
    if (auto owned = FindOwnedSkin(reward))
        _signalManager->Fire(ShowChoicePopupSignal("popup.skin_buy_again", {{"Skin", GetName(*owned)}}, pay, leave));
    else if (IsHeroMissing(reward))
        _signalManager->Fire(ShowChoicePopupSignal("popup.skin_buy_warning", {}, pay, leave));
    else
        pay();
}

// ---- The platform's store

// Whatever came before it was known what it buys.
void PremiumStoreManager::ConfirmDelivered() {
    for (const auto& product : std::exchange(_autoRestores, {})) Confirm(product);
}

void PremiumStoreManager::Confirm(const QXT::StoreProduct& product) {
    if (_productBindings.Contains(product.Id))
        _payments->Confirm(product.Id, ProcessReceipt(product.Transaction.Receipt), true);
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

std::shared_ptr<QXT::PurchasingItem> PremiumStoreManager::FindPaidItem(std::string_view productId) const {
    auto item = _isReady && !IsFreeProduct(productId) ? _purchasing->GetPurchasingItem(productId) : nullptr;
    return item && !item->Metadata.Currency.empty() ? item : nullptr;  // without a price the platform doesn't list it
}

static std::string FreeText() { return Localize("PREFABS_PREMIUM_SHOP_ITEM", "BUTTON_FREE"); }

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
    auto item = FindPaidItem(productId);
    return item ? WritePrice(item->Metadata.Currency, item->Metadata.PriceValue) : "N/A";
}

std::string PremiumStoreManager::GetFakePriceString(std::string_view productId) const {
    if (IsFreeProduct(productId)) return FreeText();
    auto item = FindPaidItem(productId);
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
TimeSpan PremiumStoreManager::GetSpecialOfferDuration(const SpecialOfferOffered& offered) const {
    auto duration = _specialOfferDurations.ValueOr(offered.SpecialOfferId, nullptr);
    return duration ? duration->TimeLeft(offered.OfferedAt) : TimeSpan();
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
    _connectivity->Init();
    _connectivity->RefreshConnectivityState();
    if (!_connectivity->IsConnected()) {
        _signalManager->Fire(ShowChoicePopupSignal("popup." + kind + "_failed_connect", {}, std::move(retry)));
        return false;
    }
    if (!_isReady && !_hasFailed) return false;
    if (!IncompletePurchaseExists()) return true;
    _signalManager->Fire(ShowPopupSignal("popup." + kind + "_incomplete_purchase"));
    return false;
}

void PremiumStoreManager::TellNotSold(const std::string& kind, const BaseResponse& refusal) {
    std::string popup = IsDecided(refusal) ? "popup." + kind + "_unable_purchase" : "popup.not_done";
    TellRefusal(*_signalManager, refusal, popup.c_str());
}

void PremiumStoreManager::Purchase(const std::shared_ptr<const PremiumStoreItem>& item) {
    auto decide = [this, item](std::shared_ptr<GetPremiumAdsBonusSettingResponse> reply) {
        if (!reply->IsSuccess) {
            _signalManager->Fire(PurchaseEndedSignal());
            return TellRefusal(*_signalManager, *reply, "popup.get_premium_ads_availability_failed");
        }
        bool canDouble =
            reply->Setting && std::ranges::count(reply->Setting->AvailableForViewingAdsBonus, item->ProductId) > 0;
        if (canDouble)
            OfferDoubleReward(item);
        else
            StartPurchase(*item, false);
    };
    _settingRequests->GetPremiumAdsBonusSetting(On(decide));
}

void PremiumStoreManager::OfferDoubleReward(const std::shared_ptr<const PremiumStoreItem>& item) {
    const auto& rewards = item->Reward.Rewards;
    Callback<> buy = On([this, item] { StartPurchase(*item, false); });
    Callback<> leave = On([this] { _signalManager->Fire(PurchaseEndedSignal()); });
    Callback<> fail = On([this, leave] {
        leave();
        _signalManager->Fire(ShowTimedPopupSignal("popup.video_not_watched"));
    });
    Callback<> watch = On([this, item, fail] {
        _signalManager->Fire(AdsViewEvent());
        _videos->ShowRewardedVideoAds(On([this, item](bool isClicked) {
            StartPurchase(*item, true);
            if (isClicked) _signalManager->Fire(AdsClickEvent());
        }),
            fail);
    });
    std::string amount = std::to_string(rewards.empty() ? 0 : 2 * rewards.front()->Amount);
    ShowWatchAdsPopupSignal question("popup.watch_ads_offer_free_deals", {{"RewardAmount", amount}}, watch, buy);
    question.OnUnanswered = leave;
    _signalManager->Fire(question);
}

void PremiumStoreManager::StartPurchase(const PremiumStoreItem& item, bool isDoubled) {
    _payments->ExpectDouble(isDoubled ? item.ProductId : "");
    if (auto product = FindPaidItem(item.ProductId)) _payments->TellBegun(*product);
    Purchase(item.ProductId);
}

void PremiumStoreManager::Purchase(const std::string& productId) {
    if (IsFreeProduct(productId))
        _payments->Confirm(productId, NewGuid(), false);
    else if (FindPaidItem(productId))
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
    Confirm(product);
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
    _payments->Restore(*saved);
}

}  // namespace ZVK
