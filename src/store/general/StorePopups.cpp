#include "store/general/StorePopups.h"

#include "data/items/ItemCollectionService.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "heroes/equipment/EquipmentView.h"
#include "hub/HubFeatures.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/IconPresets.h"
#include "store/general/GeneralStoreItemView.h"
#include "store/general/GeneralStoreMenuUiHandler.h"
#include "store/general/GeneralStorePurchases.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using namespace Shared;

// ---- Showing and buying

DEFINE_COMPONENT(StorePopupUiHandler, FIELDS(_name, _description, _price, _priceIcon, _purchase), EVENTS())

void StorePopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _purchase->Clicked.Add(On(&StorePopupUiHandler::Purchase));
}

void StorePopupUiHandler::Display(std::shared_ptr<const StoreItem> offer) {
    _offer = std::move(offer);
    Show();
    _price->SetValue(ToCurrency(FinalPrice(*_offer)));
    _priceIcon->ShowOrHide(_iconManager->GetCurrencyIcon(_offer->Price.Type, DisplayType::ICON));
    DisplayInfo(*_offer);
    _name->SetValue(GetName(*_offer, *_shardHelper));
}

void StorePopupUiHandler::Purchase() {
    bool canPay = _player->CheckResourceAvailability(_offer->Price.Type, FinalPrice(*_offer));
    if (canPay) OnPurchase();
    FadeOut(On(canPay ? &StorePopupUiHandler::Send : &StorePopupUiHandler::TellMissing));
}

void StorePopupUiHandler::Send() {
    _purchases->Buy(_offer->StoreItemId, On([this, offer = _offer, name = _name->Value()] {
        if (!offer->Reward.Rewards.empty()) _signalManager->Fire(DisplayRewardPopupSignal(offer->Reward.Rewards));
        _analytics->TrackStorePurchase(name);
        _store->DisplayStore(false);
        OnBought(*offer);
    }));
}

void StorePopupUiHandler::TellMissing() {
    CurrencyType type = _offer->Price.Type;
    auto shop = type == CurrencyType::Gold ? HubFeature::Deals : HubFeature::PremiumShop;
    _features->TellMissing({type}, On([this, shop] { _features->Open(shop); }));
}

// ---- Items

DEFINE_COMPONENT(ItemStorePopupUiHandler, FIELDS(_itemView, _rarity, _category), EVENTS())

void ItemStorePopupUiHandler::DisplayInfo(const StoreItem& offer) {
    auto text = [](const char* type, const char* id) { return Localize(type, id, ""); };
    ShowIn(*_itemView, offer);
    _rarity->SetValue("");
    _category->SetValue(text("SYSTEM_ITEM_TYPE", "CONSUMABLE"));
    _description->SetValue("");
    if (auto currency = dynamic_cast<const CurrencyStoreItem*>(&offer)) {
        _rarity->SetValue(text("SYSTEM_ITEM_RARITY", "COMMON"));
        _category->SetValue(text("SYSTEM_ITEM_TYPE", "CURRENCY"));
        _description->SetValue(_itemCollectionService->GetCurrencyDescription(currency->Type));
    } else if (auto item = dynamic_cast<const GameItemStoreItem*>(&offer)) {
        if (Item::IsShard(item->ItemId)) {
            _description->SetValue(text("MAIN_STORE_ITEM_PURCHASE", "LABEL_DESCRIPTION_SHARD"));
            _price->SetValue(std::to_string(FinalPrice(offer)));
        } else if (auto data = _itemDataLibrary->GetItemData(item->ItemId)) {
            _description->SetValue(GetDescription(*data));
        }
    }
}

void ItemStorePopupUiHandler::OnBought(const StoreItem& offer) {
    _signalManager->Fire(GeneralStorePurchaseSuccessSignal(offer.StoreItemId));
}

// ---- Equipment

DEFINE_COMPONENT(EquipmentStorePopupUiHandler, FIELDS(_view), EVENTS())

void EquipmentStorePopupUiHandler::DisplayInfo(const StoreItem& offer) {
    auto piece = _itemDataLibrary->GetItemEquipment(static_cast<const GameItemStoreItem&>(offer).ItemId);
    _view->Show(*piece, nullptr);
    _description->SetValue(GetDescription(*piece));
}

}  // namespace ZVK
