#include "store/premium/PremiumShopMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "data/player/PlayerProgress.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/GameClock.h"
#include "foundation/GameDays.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "heroes/equipment/SkinDetailPopupUiHandler.h"
#include "hub/DealSignals.h"
#include "hub/SideUiHandler.h"
#include "store/premium/PremiumStoreManager.h"
#include "views/Countdown.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(PremiumShopMenuUiHandler,
    FIELDS(_shelves, _togglePremiumShop, _toggleSkinShop, _lockIconSkinShop, _shelfTabs, _page, _deals, _refreshText,
        _refreshTime, _timeHeight, _shelvesHeight, _loadingBlockInput, _processing, _closedText, _vipLevelText,
        _vipTitleText, _vipPointText, _vipPointProgressBar, _vipLevelThreshold, _backButton),
    EVENTS())

// ---- Opening

void PremiumShopMenuUiHandler::Initialize() {
    _gems.Shop = _dealsEntrance.Shop = this;
    _dealsEntrance.Shelf = ShopShelf::Daily;
    _features->Add(HubFeature::PremiumShop, &_gems);
    _features->Add(HubFeature::Deals, &_dealsEntrance);

    _signalManager->Subscribe<DisplayDealsPopup>(this, &PremiumShopMenuUiHandler::ShowPopup);
    auto refresh = [this] {
        _sideBar->CheckDeals();
        if (IsActiveAndEnabled()) Refresh();
    };
    auto unblock = [this] { DisplayBlockInput(false); };
    _signalManager->Subscribe<PremiumStoreManagerReadySignal>(this, [this, refresh] {
        refresh();
        _signalManager->Fire(StorePurchasingInitFinishedSignal());
    });
    _signalManager->Subscribe<PremiumStoreManagerInitFailedSignal>(this, refresh);
    _signalManager->Subscribe<PremiumStoreDataUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<PremiumStoreDataUpdatedSignal>(
        this, [this] { _sideBar->RemindOfFreeDeals(CountFree() > 0); });
    _signalManager->Subscribe<SkinStoreDataUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, [this] {  // it may be a skin
        if (IsActiveAndEnabled() && _shelf == ShopShelf::Skins) Refresh();
    });
    _signalManager->Subscribe<PurchasePremiumSuccessSignal>(this, [this, refresh] {
        refresh();  // the server may not answer at once
        _signalManager->Fire(UpdatePremiumStoreDataSignal());
    });
    _signalManager->Subscribe<CloseUISignal>(
        this, [this] { Animator::Trigger(_processing->Get<Animator>(), "Asked"); });
    _signalManager->Subscribe<PremiumStorePurchaseFailedSignal>(this, unblock);
    _signalManager->Subscribe<PurchaseEndedSignal>(this, unblock);
}

void PremiumShopMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&PremiumShopMenuUiHandler::OnBackButtonPressed));
    for (const Tab& tab : _shelves)
        tab.Toggle->Changed.Add(On([this, shelf = tab.Shelf](bool isOn) {
            if (!isOn) return;
            TellOpened(shelf);
            ChooseTab(shelf);
        }));
    for (const auto& tab : {_togglePremiumShop, _toggleSkinShop})
        tab->Changed.Add(On([this](bool isOn) {
            if (isOn && _audioManager) _audioManager->PlaySfx("SFX_TabMini");
        }));
    _togglePremiumShop->Changed.Add(On([this](bool isOn) {
        if (isOn) OpenShop(_marketShelf);
    }));
    _toggleSkinShop->Changed.Add(On([this](bool isOn) {
        if (!isOn) return;
        if (_playerProgress->Place() >= CampaignPlaces::ChapterOne) return ChooseTab(ShopShelf::Skins);
        _togglePremiumShop->SetOnQuietly(true);
        _signalManager->Fire(ShowPopupSignal("popup.feature_locked", {{"Chapter", "1"}, {"Segment", "1"}}));
    }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &PremiumShopMenuUiHandler::Refresh);
    _deals->SetFill(On([this](SceneObject& row, size_t place) {
        auto view = row.Get<DealView>();
        if (_shelf == ShopShelf::Skins)
            ShowSkin(*view, place);
        else
            ShowOffer(*view, place);
    }));
}

void PremiumShopMenuUiHandler::OnEnable() {
    DisplayBlockInput(false);
    if (!_premiumStoreManager->Ready()) _signalManager->Fire(UpdatePremiumStoreDataSignal());
    StartRoutine(FollowTheTime());
}

// Some goods begin or end at a time of their own.
Routine PremiumShopMenuUiHandler::FollowTheTime() {
    while (true) {
        co_await Seconds(1);
        if (OffersToList() != _offers) Refresh();
    }
}

void PremiumShopMenuUiHandler::ShowPopup(const DisplayDealsPopup& wish) {
    bool isSkins = wish.CustomQuickMenu == QuickMenu::SKINSHOP;
    bool isGems = wish.CustomQuickMenu == QuickMenu::PREMIUMSHOPDIAMOND;
    _features->Open(isSkins || isGems ? HubFeature::PremiumShop : HubFeature::Deals, isSkins ? SkinShelf : "");
    if (!isSkins) TellOpened(isGems ? ShopShelf::Diamond : ShopShelf::Daily);
}

void PremiumShopMenuUiHandler::TellOpened(ShopShelf shelf) {
    _signalManager->Fire(ButtonClickedSignal(
        shelf == ShopShelf::Diamond ? "open_diamond_shop" : "open_" + ToLower(NameOf(shelf)) + "_deals_shop"));
}

void PremiumShopMenuUiHandler::OnBackButtonPressed() {
    _signalManager->Fire(PremiumShopBackSignal());
    CloseScreen();
}

void PremiumShopMenuUiHandler::OpenShop(ShopShelf shelf) {
    if (!IsActiveAndEnabled()) Show();
    (shelf == ShopShelf::Skins ? _toggleSkinShop : _togglePremiumShop)->SetOnQuietly(true);
    for (const Tab& tab : _shelves)
        if (tab.Shelf == shelf) tab.Toggle->SetOnQuietly(true);
    ChooseTab(shelf);
}

void PremiumShopMenuUiHandler::ChooseTab(ShopShelf shelf) {
    bool isSkins = shelf == ShopShelf::Skins, wasSkins = _shelf == ShopShelf::Skins;
    _shelf = shelf;
    if (!isSkins) _marketShelf = shelf;
    Refresh();
    _deals->ScrollTo(0);
    if (isSkins != wasSkins) _page->SetTrigger(isSkins ? "Swipe In" : "Swipe Out");
}

// ---- What is there

std::vector<PremiumShopMenuUiHandler::Offer> PremiumShopMenuUiHandler::OffersOn(ShopShelf shelf) const {
    std::vector<Offer> offers;
    for (const auto& store : _premiumStoreManager->GetPremiumStores()) {
        // The first name that fits counts.
        auto is = [&](ShopShelf which) { return store->Name.find(NameOf(which)) != std::string::npos; };
        ShopShelf shelves[] = {ShopShelf::Diamond, ShopShelf::Daily, ShopShelf::Weekly, ShopShelf::Monthly};
        auto own = std::ranges::find_if(shelves, is);
        if (own == std::end(shelves) || *own != shelf) continue;
        for (const auto& entry : store->Items)
            if (auto item = std::dynamic_pointer_cast<const PremiumStoreItem>(entry); item && IsVisible(*item))
                offers.push_back({store->StoreId, item});
    }
    std::ranges::stable_sort(offers, {}, [](const Offer& offer) { return offer.Item->Order; });
    return offers;
}

// Without the platform's store only what is free can be had.
std::vector<PremiumShopMenuUiHandler::Offer> PremiumShopMenuUiHandler::OffersToList() const {
    std::vector<Offer> offers = OffersOn(_shelf);
    if (!_premiumStoreManager->Ready())
        std::erase_if(offers, [this](const Offer& offer) {
            return !_premiumStoreManager->HasFailed() || !IsFreeProduct(offer.Item->ProductId);
        });
    return offers;
}

bool PremiumShopMenuUiHandler::IsVisible(const PremiumStoreItem& item) const {
    if (!item.IsActive(_clock->UtcNow())) return false;
    if (item.OneTimeOnly) return !_playerOffers->IsStorePurchased(item.StoreItemId);
    return item.PurchaseRequirement.empty() || _playerOffers->IsStorePurchased(item.PurchaseRequirement);
}

int PremiumShopMenuUiHandler::GetRemaining(const PremiumStoreItem& item, ShopShelf shelf) const {
    bool isOnce = item.OneTimeOnly || (item.PurchasableLimit < 1 && shelf != ShopShelf::Diamond);
    int limit = isOnce ? 1 : item.PurchasableLimit;
    return limit < 1 ? -1 : std::max(0, limit - _playerOffers->PurchaseCount(item.StoreItemId));
}

int PremiumShopMenuUiHandler::CountFree(ShopShelf shelf) const {
    return static_cast<int>(std::ranges::count_if(OffersOn(shelf), [this, shelf](const Offer& offer) {
        return IsFreeProduct(offer.Item->ProductId) && GetRemaining(*offer.Item, shelf) != 0;
    }));
}
int PremiumShopMenuUiHandler::CountFree() const {
    return CountFree(ShopShelf::Daily) + CountFree(ShopShelf::Weekly) + CountFree(ShopShelf::Monthly);
}

// ---- Showing it

void PremiumShopMenuUiHandler::Refresh() {
    bool isReady = _premiumStoreManager->Ready();
    _offers = OffersToList();
    size_t skins = _shelf == ShopShelf::Skins && isReady ? _premiumStoreManager->SkinStores().size() : 0;
    _deals->SetCount(skins + _offers.size());
    _closedText->Object().SetActive(!isReady && _offers.empty());
    _closedText->SetStringID(_premiumStoreManager->HasFailed() ? "LABEL_FAILED" : "LABEL_LOADING");
    bool hasShelves = _shelf != ShopShelf::Skins;
    if (_shelfTabs->IsActive() != hasShelves) {  // all below takes their place
        _shelfTabs->SetActive(hasShelves);
        float down = hasShelves ? _shelvesHeight : -_shelvesHeight;
        _refreshTime->SetPosition(_refreshTime->Position() + Vector3(0, down));
        MoveTopOfPage(down);
    }
    _lockIconSkinShop->SetActive(_playerProgress->Place() < CampaignPlaces::ChapterOne);
    ShowBadges();
    ShowRefreshTime();
    ShowVip();
}

void PremiumShopMenuUiHandler::ShowVip() {
    int points = _player->Player().Store.Point;
    auto next = std::ranges::upper_bound(_vipLevelThreshold, points);
    std::string level = std::to_string(next - _vipLevelThreshold.begin());
    _vipLevelText->SetTagValue("[level]", level);
    _vipTitleText->SetStringID("VIP_" + level);
    bool isHighest = next == _vipLevelThreshold.end();
    int to = isHighest ? points : *next;
    _vipPointText->SetValue(Format(isHighest ? "{0}<sprite=star>" : "{0}/{1}<sprite=star>", points, to));
    _vipPointProgressBar->SetValue(isHighest ? 1 : static_cast<float>(points) / static_cast<float>(to));
}

void PremiumShopMenuUiHandler::ShowBadges() {
    for (const Tab& tab : _shelves) {
        if (!tab.Badge) continue;
        int count = CountFree(tab.Shelf);
        tab.Badge->SetActive(count > 0);
        tab.Count->SetValue(std::to_string(count));
    }
}

void PremiumShopMenuUiHandler::ShowOffer(DealView& view, size_t place) {
    const Offer& offer = _offers[place];
    const PremiumStoreItem& item = *offer.Item;
    DealFace face;
    face.Name = GetName(item);
    face.Price = _premiumStoreManager->GetPriceString(item.ProductId);
    face.Rewards = item.Reward.Rewards;
    face.Remaining = GetRemaining(item, _shelf);
    face.IsFree = IsFreeProduct(item.ProductId);
    face.Label = item.Label;
    face.VipPoints = item.VIPPoint;
    view.Display(face, place, On([this, offer] { PurchaseItem(offer); }));
    auto bundle = GetInfo<PremiumStoreAssetBundleTag>(item.Tags);
    std::string usual = _shelf == ShopShelf::Diamond ? "gems" : ToLower(NameOf(_shelf));
    _iconManager->LoadDealsBanner(
        item.ProductId, bundle && !bundle->Bundle.empty() ? bundle->Bundle : usual, view.IntoPicture());
}

void PremiumShopMenuUiHandler::ShowSkin(DealView& view, size_t place) {
    SkinPtr deal = _premiumStoreManager->SkinStores()[place];
    const ItemSkin* skin = _itemDataLibrary->GetItemSkinData(deal->DesignatedSkinId);
    DealFace face;
    face.Name = skin ? GetName(*skin) : "";
    face.Price = _premiumStoreManager->GetPriceString(deal->ProductId);
    face.Rewards = deal->Rewards.Rewards;
    face.IsOwned = _premiumStoreManager->FindOwnedSkin(deal->Rewards) != nullptr;
    view.Display(face, place, On([this, deal] { ProcessPurchaseSkin(deal); }), On([this, deal] {
        if (auto skin = _itemDataLibrary->GetItemSkinData(deal->DesignatedSkinId)) _skinPreview->DisplayZivi(*skin);
    }));
    _iconManager->LoadDealsBanner(deal->ProductId, "skins", view.IntoPicture());
}

void PremiumShopMenuUiHandler::MoveTopOfPage(float down) {
    RectPose rect = _page->Object().GetRect();
    rect.SizeDelta.Y -= down;
    _page->Object().SetRect(rect);
    _page->Object().SetPosition(_page->Object().Position() + Vector3(0, down / 2));
}

void PremiumShopMenuUiHandler::ShowRefreshTime() {
    bool isTimed = _shelf != ShopShelf::Diamond;
    if (_refreshTime->IsActive() != isTimed) {  // the goods take its place
        _refreshTime->SetActive(isTimed);
        MoveTopOfPage(isTimed ? _timeHeight : -_timeHeight);
    }
    if (!isTimed) return;
    DateTime now = _clock->UtcNow();
    DateTime reset = _shelf == ShopShelf::Daily    ? EndOfGameDay(now)
                     : _shelf == ShopShelf::Weekly ? EndOfGameWeek(now)
                                                   : EndOfGameMonth(now);
    std::string kind = _shelf == ShopShelf::Skins ? "SKIN" : ToUpper(NameOf(_shelf));
    _refreshText->SetStringID("LABEL_" + kind + "_DEAL_REFRESH");
    _refreshText->Object().Get<Countdown>()->CountTo(reset);
}

// ---- Buying

void PremiumShopMenuUiHandler::DisplayBlockInput(bool isShown, bool isSeen) {
    // What follows comes out of the dark, or the store would flash up between the two.
    if (_processing->IsActiveInHierarchy() && _processing->Opacity > 0 && UiBackgroundHandler())
        UiBackgroundHandler()->LeavePicture();
    _processing->SetActive(isSeen);
    _loadingBlockInput->SetActive(isShown);
}

void PremiumShopMenuUiHandler::PurchaseItem(const Offer& offer) {
    if (!_premiumStoreManager->CanBegin("deals_dia", On([this, offer] { PurchaseItem(offer); }))) return;
    DisplayBlockInput(true, !IsFreeProduct(offer.Item->ProductId));
    _requests->CouldBuyPremium({_player->PlayerId(), offer.StoreId, offer.Item->StoreItemId},
        On([this, offer](std::shared_ptr<BaseResponse> reply) {
            if (reply->IsSuccess) return _premiumStoreManager->Purchase(offer.Item);
            DisplayBlockInput(false);
            _premiumStoreManager->TellNotSold("deals_dia", *reply);
        }));
}

void PremiumShopMenuUiHandler::ProcessPurchaseSkin(const SkinPtr& skin) {
    _premiumStoreManager->AskAboutSkins(skin->Rewards, On([this, skin] { PurchaseSkin(skin); }), {});
}

void PremiumShopMenuUiHandler::PurchaseSkin(const SkinPtr& skin) {
    if (!_premiumStoreManager->CanBegin("deals_dia", On([this, skin] { PurchaseSkin(skin); }))) return;
    DisplayBlockInput(true);
    _premiumStoreManager->Purchase(skin->ProductId);
}

}  // namespace ZVK
