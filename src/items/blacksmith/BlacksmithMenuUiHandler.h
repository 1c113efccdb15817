#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "records/Stats.h"

namespace Engine {
class Button;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class BlacksmithCraftPopupUiHandler;
class BlacksmithDataManager;
class DisplayPlayerCurrenciesHandler;
class InventoryItemView;

namespace Shared {
struct ItemEquipment;
}

// The smith's workshop: what he can make, under a tab for each slot. A badge is on everything for which the player has
// the pieces, whatever it costs.
class BlacksmithMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(BlacksmithMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void Prepare(Callback<bool> answer) override;
    void GetNotification(Callback<int> answer) override;

    void Refresh();  // after something was made

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Tab {
        Hero::EquipSlotType Slot = Hero::EquipSlotType::Head;
        Ref<Engine::Toggle> Toggle;
        Ref<SceneObject> Notif;
        RECORD(Tab, Slot, Toggle, Notif)
    };
    void ShowEquipmentList(Hero::EquipSlotType slot);
    bool IsCanBeCrafted(const Shared::ItemEquipment& piece) const;
    bool CheckTabNotif(Hero::EquipSlotType slot) const;

    std::vector<Tab> _tabs;  // the first is shown first
    Ref<ScrollView> _itemsScrollRect;
    Rows<InventoryItemView> _itemViews;
    Ref<DisplayPlayerCurrenciesHandler> _purses;
    Ref<Button> _backButton;

    Inject<BlacksmithCraftPopupUiHandler> _blacksmithCraftPopup;
    Inject<BlacksmithDataManager> _blacksmithDataManager;
    Inject<HubFeatures> _features;
    Inject<AnalyticDataManager> _analytics;
};

}  // namespace ZVK
