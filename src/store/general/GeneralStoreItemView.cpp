#include "store/general/GeneralStoreItemView.h"

#include "data/items/ItemDataLibrary.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "records/IconPresets.h"
#include "records/Store.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(GeneralStoreItemView,
    FIELDS(_name, _inventoryItemView, _priceContainer, _soldOutContainer, _discountContainer, _priceIcon, _priceDisplay,
        _discountDisplay, _buyItem),
    EVENTS())

void GeneralStoreItemView::Display(const StoreItem& offer, bool isSoldOut) {
    _name->SetValue(GetName(offer, *_shardHelper));
    ShowIn(*_inventoryItemView, offer);
    _inventoryItemView->Overlay->SetActive(isSoldOut);
    _priceIcon->ShowOrHide(_iconManager->GetCurrencyIcon(offer.Price.Type, DisplayType::ICON));
    _priceDisplay->SetValue(ToCurrency(FinalPrice(offer)));
    _priceContainer->SetActive(!isSoldOut);
    _soldOutContainer->SetActive(isSoldOut);
    _discountContainer->SetActive(offer.DiscountRate > 0);
    _discountDisplay->SetValue(Format("{:.7g}%", offer.DiscountRate * 100));
    _buyItem->SetInteractable(!isSoldOut);
}

std::string GetName(const StoreItem& offer, const ShardHelper& shards) {
    if (auto currency = dynamic_cast<const CurrencyStoreItem*>(&offer)) return ToGameTerm(currency->Type);
    auto item = dynamic_cast<const GameItemStoreItem*>(&offer);
    return item ? shards.GetItemName(item->ItemId) : "";
}

void ShowIn(InventoryItemView& view, const StoreItem& offer) {
    view.Init(nullptr);
    auto amount = static_cast<float>(offer.Amount);
    if (auto currency = dynamic_cast<const CurrencyStoreItem*>(&offer)) {
        view.SetCurrency(currency->Type);
        view.SetAmount(amount);
    } else if (auto item = dynamic_cast<const GameItemStoreItem*>(&offer)) {
        view.Init(item->ItemId, amount);
    }
}

}  // namespace ZVK
