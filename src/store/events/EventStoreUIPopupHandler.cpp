#include "store/events/EventStoreUIPopupHandler.h"

#include "data/events/EventDataManager.h"
#include "data/events/EventDataModelExtensions.h"
#include "data/items/ItemCollectionService.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "hub/HubFeatures.h"
#include "records/IconPresets.h"
#include "store/premium/PremiumStoreManager.h"
#include "views/AmountPicker.h"
#include "views/Countdown.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- An item

DEFINE_COMPONENT(EventStoreItemView,
    FIELDS(_name, _inventoryItemView, _priceContainer, _soldOutContainer, _stockContainer, _priceIcon, _priceDisplay,
        _stocks, _buyItem),
    EVENTS())

void EventStoreItemView::Display(const EventStoreItem& item, int remaining) {
    bool isSoldOut = remaining < 1;
    _name->SetValue(_shardHelper->GetRewardName(item.Reward.get()));
    _inventoryItemView->Init(item.Reward.get());
    _inventoryItemView->Overlay->SetActive(isSoldOut);
    _priceDisplay->SetValue(ToCurrency(item.Cost ? std::abs(item.Cost->Amount) : 0));
    _iconManager->SetRewardIcon(*_priceIcon, item.Cost.get());
    _stocks->SetValue(std::to_string(remaining));
    _stockContainer->SetActive(!isSoldOut);
    _priceContainer->SetActive(!isSoldOut);
    _soldOutContainer->SetActive(isSoldOut);
    _buyItem->SetInteractable(!isSoldOut);
}

// ---- The store

DEFINE_COMPONENT(EventStoreUIPopupHandler,
    FIELDS(_storePanel, _dealsPanel, _noDeals, _endTime, _endTimeText, _banner, _title, _backButton, _storeButton,
        _dealsButton, _itemList, _dealList, _currencyIcon, _currency, _otherPurse, _otherIcon, _other, _premium),
    EVENTS())

void EventStoreUIPopupHandler::Initialize() {
    // What changes the player may change what he has bought here. While nobody looks, nobody has to know.
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        Refresh();
        _stores->LoadPlayerEventStores(On(&EventStoreUIPopupHandler::Refresh));
    });
}

void EventStoreUIPopupHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Cancel({}); }));
    _storeButton->Changed.Add(On([this](bool isOn) {
        if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
        ShowTab(isOn);
    }));
    _itemList->SetFill(On([this](SceneObject& row, size_t place) {
        auto item = _orderedItems[place];
        int remaining = GetRemainingStocks(_playerEventStore.get(), *item);
        auto view = row.Get<EventStoreItemView>();
        view->Display(*item, remaining);
        view->BuyItem().Clicked.Set(On([this, item, remaining] {
            _purchaseConfirm->ShowFor(item, remaining, On(&EventStoreUIPopupHandler::OnConfirmPurchase));
        }));
    }));
    _dealList->SetFill(On([this](SceneObject& row, size_t place) { ShowDeal(*row.Get<DealView>(), place); }));
}

void EventStoreUIPopupHandler::Open(bool isStore) {
    if (!IsActiveAndEnabled()) {
        Show();
        // The tower is seen until the store covers it.
        SetOnUiAnimationDoneAction(On([this] { SetTowerHidden(true); }));
    }
    if (!isStore && _purchaseConfirm->IsActiveAndEnabled()) _purchaseConfirm->FadeOut();
    (isStore ? _storeButton : _dealsButton)->SetOnQuietly(true);
    ShowTab(isStore);
    Refresh();
    _stores->LoadPlayerEventStores(On(&EventStoreUIPopupHandler::Refresh));
    _itemList->ScrollTo(0);
    _dealList->ScrollTo(0);
}

void EventStoreUIPopupHandler::ShowTab(bool isStore) {
    _storePanel->SetActive(isStore);
    _dealsPanel->SetActive(!isStore);
}

void EventStoreUIPopupHandler::Hide() {
    BasePopupUiHandler::Hide();
    SetTowerHidden(false);
}

void EventStoreUIPopupHandler::SetTowerHidden(bool isHidden) {
    if (!isHidden) SetOnUiAnimationDoneAction({});
    if (!_tower || std::exchange(_isTowerHidden, isHidden) == isHidden) return;
    if (isHidden) return _tower->HideTower();
    _tower->ShowTower();
    _tower->InvalidateCurrency();
}

void EventStoreUIPopupHandler::Cancel(Callback<> onHideAction) {
    SetTowerHidden(false);
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonCancel");
    GiveWay(On([this, onHideAction] {
        onHideAction();
        _onBack.RunOnce();
    }));
}

// Its event is over.
void EventStoreUIPopupHandler::Close() {
    if (!IsActiveAndEnabled() || Object().IsLeaving) return;
    if (_purchaseConfirm->IsActiveAndEnabled()) _purchaseConfirm->FadeOut();
    Cancel({});
    if (!_tower) _signalManager->Fire(ShowTimedPopupSignal("popup.event_store_closed"));  // the tower tells it itself
}

void EventStoreUIPopupHandler::Refresh() {
    if (_stores->HasClosed(_eventId)) return Close();
    auto items = _stores->TryGetStoreItems(_eventId);
    auto link = items ? items->EventStoreConnect : nullptr;
    _playerEventStore = link ? _stores->GetPlayerEventStore(link->StoreId, link->EventId) : nullptr;
    _orderedItems = items ? items->Items() : std::vector<EventStoreItemList::ItemPtr>();
    std::ranges::stable_partition(
        _orderedItems, [this](const auto& item) { return GetRemainingStocks(_playerEventStore.get(), *item) != 0; });
    _storeDeals = _stores->TryGetStoreDeals(_eventId);
    _itemList->SetCount(_orderedItems.size());
    _dealList->SetCount(_storeDeals.size());
    _noDeals->SetActive(_storeDeals.empty());

    ShowTime(link ? link->EventId : _eventId);
    ShowPurses(items.get());
    auto front = items ? items->StoreFront : nullptr;
    std::string name = front ? ZVK::GetName(*front) : "";
    _title->SetValue(name.empty() ? _events->GetEventTitle(_eventId) : name);
    auto banner = front ? GetInfo<EventStoreBannerInfo>(front->Infos) : nullptr;
    auto textOr = [](const std::string& text, const char* usual) { return text.empty() ? usual : text; };
    _sprites->LoadSprite(textOr(banner ? banner->Bundle : "", "events"), textOr(banner ? banner->Name : "", "default"),
        _iconManager->Into(*_banner));
}

void EventStoreUIPopupHandler::ShowTime(const std::string& eventId) {
    DateTime now = _clock->UtcNow();
    auto left = _events->GetRemainingTimeAllowNull(eventId);
    // That knows dates only, and some events go by weekdays.
    auto end = left ? std::optional(now + *left) : GetEndTime(_events->Item(eventId), now);
    _endTime->SetActive(end.has_value());
    if (end) _endTimeText->CountTo(*end, On(&EventStoreUIPopupHandler::Close));
}

void EventStoreUIPopupHandler::ShowPurses(const EventStoreItemList* items) {
    auto main = items && items->StoreFront ? GetInfo<EventStoreMainCurrency>(items->StoreFront->Infos) : nullptr;
    if (main) {
        _iconManager->LoadItemIcon(main->MainCurrency, _iconManager->Into(*_currencyIcon));
        _currency->SetValue(PurseAmount::Write(_player->GetItemCount(main->MainCurrency)));
    } else {
        _currencyIcon->Shown = _iconManager->GetCurrencyIcon(CurrencyType::Gold, DisplayType::ICON);
        _currency->SetValue(PurseAmount::Write(_player->GetCurrency(CurrencyType::Gold)));
    }
    _premium->SetValue(PurseAmount::Write(_player->GetCurrency(CurrencyType::Premium)));

    std::string other;
    for (const auto& item : _orderedItems)
        if (auto cost = dynamic_cast<const GameItemRewardItem*>(item->Cost.get()))
            if (!main || cost->ItemId != main->MainCurrency) other = cost->ItemId;
    _otherPurse->SetActive(!other.empty());
    if (other.empty()) return;
    _iconManager->LoadItemIcon(other, _iconManager->Into(*_otherIcon));
    _other->SetValue(PurseAmount::Write(_player->GetItemCount(other)));
}

void EventStoreUIPopupHandler::ShowDeal(DealView& view, size_t place) {
    auto deal = _storeDeals[place];
    DealFace face;
    face.Name = ZVK::GetName(*deal);
    face.Price = _premiumStore->GetPriceString(deal->ProductId);
    if (auto several = dynamic_cast<const EventStoreDealMultiReward*>(deal.get()))
        face.Rewards = several->Rewards.Rewards;
    else if (deal->Reward)
        face.Rewards = {deal->Reward};
    face.Remaining = std::max(0, GetRemainingStocks(_playerEventStore.get(), *deal));
    view.Display(face, place, On([this, deal] { PurchaseDeal(deal); }));
    if (deal->Illustration.empty()) return;
    const EventDataModel* event = _events->Item(_stores->GetEventId(deal->StoreId));
    auto bundle = event ? GetInfo<BundleNameInfo>(event->Infos) : nullptr;
    _sprites->LoadSprite((bundle ? bundle->Folder : "events") + "/" + (bundle ? bundle->Name : "default"),
        deal->Illustration, view.IntoPicture());
}

// ---- Buying

// How many remains to be chosen anew while they can't be paid.
void EventStoreUIPopupHandler::OnConfirmPurchase(const EventStoreItemList::ItemPtr& item, int quantity) {
    if (!CouldAfford(_player->Player(), item->Cost.get(), quantity)) return TellShortage(item->Cost.get());
    _purchaseConfirm->FadeOut();
    _stores->PurchaseItem(*item, quantity, On([this](const EventStorePurchaseSignal* bought) {
        if (!bought) return _signalManager->Fire(ShowPopupSignal("popup.general_store_buy_failed"));
        Refresh();
        _signalManager->Fire(DisplayRewardPopupSignal(bought->Rewards.Rewards));
        _signalManager->Fire(PlayerDataUpdatedSignal());
    }));
}

// What no deal sells comes from elsewhere, as its own description tells.
void EventStoreUIPopupHandler::TellShortage(const RewardItem* cost) {
    auto item = dynamic_cast<const GameItemRewardItem*>(cost);
    const ItemDataModel* data = item ? _itemDataLibrary->GetItemData(item->ItemId) : nullptr;
    auto isIt = [&](const auto& reward) {
        auto sold = dynamic_cast<const GameItemRewardItem*>(reward.get());
        return sold && sold->ItemId == item->ItemId;
    };
    bool isSold = std::ranges::any_of(_storeDeals, [&](const auto& deal) {
        if (!data || isIt(deal->Reward)) return true;
        auto several = dynamic_cast<const EventStoreDealMultiReward*>(deal.get());
        return several && std::ranges::any_of(several->Rewards.Rewards, isIt);
    });
    if (data && !isSold)
        return _signalManager->Fire(ShowPopupSignal("popup.event_store_insufficient",
            {{"Resource", ZVK::GetName(*data)}, {"Source", ZVK::GetDescription(*data)}}));
    _signalManager->Fire(ShowInsufficientResourcePopupSignal::FromRewardItem(
        *_itemDataLibrary, cost, On(&EventStoreUIPopupHandler::ShowDeals)));
}

void EventStoreUIPopupHandler::PurchaseDeal(const EventStoreDataManager::DealPtr& deal) {
    if (!_premiumStore->CanBegin("deals", On([this, deal] { PurchaseDeal(deal); }))) return;
    _stores->CanPurchaseDeal(*deal, On([this, deal](std::shared_ptr<CanPurchaseEventStoreDealResponse> reply) {
        if (reply->IsSuccess)
            _premiumStore->Purchase(deal->ProductId);
        else
            _premiumStore->TellNotSold("deals", *reply);
    }));
}

// ---- How many

DEFINE_COMPONENT(EventStorePurchaseConfirmUiHandler,
    FIELDS(_itemName, _itemType, _itemDescription, _price, _itemView, _priceIcon, _picker, _purchaseButton, _close,
        _closePopupFull),
    EVENTS())

void EventStorePurchaseConfirmUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    for (const auto& button : {_close, _closePopupFull}) button->Clicked.Add(On([this] { Cancel({}); }));
    _picker->Changed.Add(On(&EventStorePurchaseConfirmUiHandler::ShowAmount));
    _purchaseButton->Clicked.Add(On([this] {
        _signalManager->Fire(ButtonClickedSignal("item_use_button"));
        _purchase(_item, _picker->Amount());
    }));
}

void EventStorePurchaseConfirmUiHandler::ShowFor(EventStoreItemList::ItemPtr item, int remaining, Purchase purchase) {
    _item = std::move(item);
    _purchase = std::move(purchase);
    Show();
    _itemName->SetValue(_shardHelper->GetRewardName(_item->Reward.get()));
    _itemType->SetValue(GetItemType());
    _itemDescription->SetValue(GetDescription());
    _itemView->Init(_item->Reward.get());
    _iconManager->SetRewardIcon(*_priceIcon, _item->Cost.get());
    _picker->Begin(remaining, 1);
    ShowAmount();
}

void EventStorePurchaseConfirmUiHandler::ShowAmount() {
    _purchaseButton->Object().SetActive(_picker->Amount() > 0);
    _price->SetValue(ToCurrency(_item && _item->Cost ? std::abs(_item->Cost->Amount) * _picker->Amount() : 0));
}

std::string EventStorePurchaseConfirmUiHandler::GetItemType() const {
    const RewardItem* reward = _item->Reward.get();
    if (dynamic_cast<const CurrencyRewardItem*>(reward) || dynamic_cast<const ArenaTokenRewardItem*>(reward))
        return Localize("SYSTEM_ITEM_TYPE", "CURRENCY", "Currency");
    auto item = dynamic_cast<const GameItemRewardItem*>(reward);
    return item ? Item::GetItemType(_itemDataLibrary->GetItemData(item->ItemId)) : "";
}

std::string EventStorePurchaseConfirmUiHandler::GetDescription() const {
    const RewardItem* reward = _item->Reward.get();
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward))
        return _itemCollectionService->GetCurrencyDescription(currency->Type);
    if (dynamic_cast<const ArenaTokenRewardItem*>(reward)) return _itemCollectionService->GetGeneralDescription("ART");
    auto item = dynamic_cast<const GameItemRewardItem*>(reward);
    if (!item) return "";
    if (Item::IsShard(item->ItemId)) return Localize("MAIN_HOME_CONSUMABLE", "LABEL_DESCRIPTION_SHARD", "");
    const ItemDataModel* data = _itemDataLibrary->GetItemData(item->ItemId);
    std::string description = data ? ZVK::GetDescription(*data) : "";
    return description.empty() ? _itemCollectionService->GetGeneralDescription(item->ItemId) : description;
}

}  // namespace ZVK
