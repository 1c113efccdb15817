#pragma once

#include "foundation/ActivitySignals.h"
#include "views/popups/InfoPopups.h"

namespace Engine {
class Image;
}

namespace ZVK {

class AnalyticDataManager;
class EquipmentView;
class GeneralStoreMenuUiHandler;
class GeneralStorePurchases;
class HubFeatures;
class IconManager;
class PlayerDataManager;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct StoreItem;
}

// Something was bought that isn't a piece of equipment.
struct GeneralStorePurchaseSuccessSignal : ISignal {
    explicit GeneralStorePurchaseSuccessSignal(std::string storeItemId) : StoreItemId(std::move(storeItemId)) {}
    std::string_view SoundName() const override { return "SFX_StorePurchaseIap"; }
    std::string StoreItemId;
};

// An offer of the general store, and the button that buys it.
class StorePopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(StorePopupUiHandler, InfoPopupUiHandler)
public:
    void Display(std::shared_ptr<const Shared::StoreItem> offer);

protected:
    void OnCreate() override;
    virtual void DisplayInfo(const Shared::StoreItem& offer) = 0;
    virtual void OnPurchase() {}
    virtual void OnBought(const Shared::StoreItem& /*offer*/) {}

    Ref<Text> _name, _description, _price;
    Ref<Image> _priceIcon;
    Ref<Button> _purchase;

    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ShardHelper> _shardHelper;

private:
    void Purchase();
    void Send();
    void TellMissing();

    Inject<GeneralStoreMenuUiHandler> _store;
    Inject<GeneralStorePurchases> _purchases;
    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _player;
    Inject<IconManager> _iconManager;
    Inject<AnalyticDataManager> _analytics;
    std::shared_ptr<const Shared::StoreItem> _offer;
};

// For currencies, items and shards.
class ItemStorePopupUiHandler : public StorePopupUiHandler {
    COMPONENT(ItemStorePopupUiHandler, StorePopupUiHandler)
public:
    void Cancel(Callback<> onHideAction) override { Close("SFX_ScreenBack", std::move(onHideAction)); }

protected:
    void DisplayInfo(const Shared::StoreItem& offer) override;
    void OnPurchase() override { _signalManager->Fire(ButtonClickedSignal("purchase_store_item")); }
    void OnBought(const Shared::StoreItem& offer) override;

private:
    Ref<InventoryItemView> _itemView;
    Ref<Text> _rarity, _category;
    Inject<ItemCollectionService> _itemCollectionService;
};

class EquipmentStorePopupUiHandler : public StorePopupUiHandler {
    COMPONENT(EquipmentStorePopupUiHandler, StorePopupUiHandler)
protected:
    void DisplayInfo(const Shared::StoreItem& offer) override;

private:
    Ref<EquipmentView> _view;
};

}  // namespace ZVK
