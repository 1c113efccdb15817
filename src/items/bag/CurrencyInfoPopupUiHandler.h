#pragma once

#include "views/popups/InfoPopups.h"

namespace ZVK {

class PlayerDataManager;

namespace Shared {
struct ItemDataModel;
}

// A currency, or something in the bag that can't be used there.
class CurrencyInfoPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(CurrencyInfoPopupUiHandler, InfoPopupUiHandler)
public:
    void DisplayCurrencyItemInfo(const Shared::ItemDataModel& item, int amount);
    void DisplayCurrencyOnlyInfo(Shared::CurrencyType type);

private:
    void Say(const std::string& name, const std::string& type, const std::string& description);

    Ref<Text> _itemName, _itemType, _itemDescription;
    Ref<InventoryItemView> _itemView;
    Inject<ItemCollectionService> _itemCollectionService;
    Inject<PlayerDataManager> _player;
};

}  // namespace ZVK
