#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class ScrollView;
class Toggle;
}  // namespace Engine

namespace ZVK {

class CurrencyInfoPopupUiHandler;
class EquipmentInfoPopupUiHandler;
class InventoryItemView;
class DisplayPlayerCurrenciesHandler;
class ItemInfoPopupUiHandler;
class NoticeTooltipUIHandler;
class PlayerBag;
class PlayerDataManager;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
enum class CurrencyType;
}

enum class InventoryMenuToggle { Equipment, Shard, Skin, All };

// The bag: all that the player holds, under four tabs. A tap on something opens the popup of its kind.
class InventoryMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(InventoryMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override { answer(GetInventoryNotif()); }
    bool Holds(Shared::CurrencyType currency) const override;

    // After something was used or sold. A reset goes back to the tab with everything.
    void RefreshInventory(bool resetFilter);
    // How many stacks of shards are high enough for a hero.
    int GetInventoryNotif() const;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void DisplayInventorySet(InventoryMenuToggle tab);
    bool BelongsTo(InventoryMenuToggle tab, const std::string& itemId) const;
    void ShowCurrency(Shared::CurrencyType type, int amount);
    void ShowItem(const std::string& itemId, int count);
    void ShowItemDetailPopup(const std::string& itemId);

    std::vector<Ref<Toggle>> _menuToggleList;           // by `InventoryMenuToggle`
    std::vector<Ref<SceneObject>> _toggleNotification;  // of the tabs with shards
    Rows<InventoryItemView> _itemViews;
    Ref<Button> _backButton;
    Ref<NoticeTooltipUIHandler> _noticeTooltip;
    Ref<ScrollView> _scroll;
    Ref<DisplayPlayerCurrenciesHandler> _purses;

    Inject<ItemInfoPopupUiHandler> _itemInfoPopupUiHandler;
    Inject<EquipmentInfoPopupUiHandler> _equipmentInfoPopupUiHandler;
    Inject<CurrencyInfoPopupUiHandler> _currencyInfoPopupUiHandler;
    Inject<HubFeatures> _features;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<PlayerDataManager> _player;
    Inject<PlayerBag> _playerBag;
};

}  // namespace ZVK
