#pragma once

#include "foundation/BaseUiHandler.h"
#include "store/DealView.h"
#include "store/events/EventStoreDataManager.h"

namespace Engine {
class Button;
class LongList;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AmountPicker;
class Countdown;
class EventStorePurchaseConfirmUiHandler;
class GameClock;
class IconManager;
class InventoryItemView;
class ItemCollectionService;
class PremiumStoreManager;
struct ISpriteLoader;
struct ITowerScenery;

// Something in an event's store.
class EventStoreItemView : public Component {
    COMPONENT(EventStoreItemView, Component)
public:
    void Display(const Shared::EventStoreItem& item, int remaining);
    Button& BuyItem() const { return *_buyItem; }

private:
    Ref<Text> _name;
    Ref<InventoryItemView> _inventoryItemView;
    Ref<SceneObject> _priceContainer, _soldOutContainer, _stockContainer;
    Ref<Image> _priceIcon;
    Ref<Text> _priceDisplay, _stocks;
    Ref<Button> _buyItem;
    Inject<IconManager> _iconManager;
    Inject<ShardHelper> _shardHelper;
};

// The store of one event: what its own currency buys, and deals for real money. Whoever opens it says which event:
//
//     _eventStore->SetEventId(event.EventId);
//     _eventStore->SetOnBack(On(&MultipleEventView::Show));
//     _eventStore->ShowStore();
class EventStoreUIPopupHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(EventStoreUIPopupHandler, BasePopupUiHandler)
public:
    void Initialize() override;
    void SetEventId(std::string eventId) { _eventId = std::move(eventId); }
    void ShowStore() { Open(true); }
    void ShowDeals() { Open(false); }
    // What follows once it was left.
    void SetOnBack(Callback<> action) { _onBack = std::move(action); }
    void Cancel(Callback<> onHideAction) override;
    void Hide() override;

protected:
    void OnCreate() override;

private:
    void Open(bool isStore);
    void ShowTab(bool isStore);
    void Close();
    void SetTowerHidden(bool isHidden);
    void Refresh();
    void ShowTime(const std::string& eventId);
    void ShowPurses(const EventStoreItemList* items);
    void ShowDeal(DealView& view, size_t place);
    void OnConfirmPurchase(const EventStoreItemList::ItemPtr& item, int quantity);
    void TellShortage(const Shared::RewardItem* cost);
    void PurchaseDeal(const EventStoreDataManager::DealPtr& deal);

    bool _isTowerHidden = false;
    Ref<SceneObject> _storePanel, _dealsPanel, _noDeals, _endTime;
    Ref<Countdown> _endTimeText;
    Ref<Image> _banner;
    Ref<Text> _title;
    Ref<Button> _backButton;
    Ref<Toggle> _storeButton, _dealsButton;
    Ref<LongList> _itemList, _dealList;
    Ref<Image> _currencyIcon, _otherIcon;
    Ref<Text> _currency, _other, _premium;
    Ref<SceneObject> _otherPurse;  // for what some of the goods cost instead

    Inject<EventDataManager> _events;
    Inject<EventStoreDataManager> _stores;
    Inject<EventStorePurchaseConfirmUiHandler> _purchaseConfirm;
    Inject<PremiumStoreManager> _premiumStore;
    Inject<PlayerDataManager> _player;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<IconManager> _iconManager;
    Inject<ISpriteLoader> _sprites;
    Inject<ITowerScenery, Maybe> _tower;  // where it stands in the tower's scene
    Inject<GameClock> _clock;

    std::string _eventId;
    std::vector<EventStoreItemList::ItemPtr> _orderedItems;  // what is sold out stands last
    EventStoreDataManager::Deals _storeDeals;
    std::shared_ptr<const Shared::PlayerEventStoreModel> _playerEventStore;
    Callback<> _onBack;
};

// How many of an item.
class EventStorePurchaseConfirmUiHandler : public BasePopupUiHandler {
    COMPONENT(EventStorePurchaseConfirmUiHandler, BasePopupUiHandler)
public:
    using Purchase = Callback<const EventStoreItemList::ItemPtr&, int>;
    void ShowFor(EventStoreItemList::ItemPtr item, int remaining, Purchase purchase);

protected:
    void OnCreate() override;

private:
    void ShowAmount();
    std::string GetItemType() const;
    std::string GetDescription() const;

    Ref<Text> _itemName, _itemType, _itemDescription, _price;
    Ref<InventoryItemView> _itemView;
    Ref<Image> _priceIcon;
    Ref<AmountPicker> _picker;
    Ref<Button> _purchaseButton, _close, _closePopupFull;

    Inject<ShardHelper> _shardHelper;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ItemCollectionService> _itemCollectionService;
    Inject<IconManager> _iconManager;
    EventStoreItemList::ItemPtr _item;
    Purchase _purchase;
};

}  // namespace ZVK
