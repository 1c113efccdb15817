#pragma once

#include "foundation/BaseUiHandler.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Button;
class ControlGroup;
class Text;
}  // namespace Engine

namespace ZVK {

class AmountPicker;
class AnalyticDataManager;
class BlacksmithCraftingPopupUiHandler;
class BlacksmithDataManager;
class BlacksmithMenuUiHandler;
class DisplayPlayerDataHandler;
class HubFeatures;
class InventoryItemView;
class PlayerDataManager;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemEquipment;
}

SPENT_SIGNAL(BlacksmithCraftCostSpentAnalyticSignal, "Blacksmith");

// Asks how many pieces the smith shall make, and shows what they take.
class BlacksmithCraftPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(BlacksmithCraftPopupUiHandler, BasePopupUiHandler)
public:
    void InitBlacksmithCraftPopup(const Shared::ItemEquipment& goal);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void InitCraftGoalThings(const Shared::ItemEquipment& goal);
    void CountMaterial(int chosen);  // how many pieces it allows, of which so many are chosen
    void UpdateCraftVariables();
    void Craft();
    void OnCrafted(const std::string& itemId, int count, int price);

    Ref<InventoryItemView> _targetCraftItemView, _equipmentRequirementItemView, _currencyRequirementItemView;
    Ref<Text> _targetCraftNameText, _targetCraftStatNameText, _targetCraftStatCounterText, _targetCraftClassText;
    Ref<Text> _requirementItemCounterText, _requirementCurrencyCounterText;
    Ref<AmountPicker> _picker;
    Ref<Button> _craftButton, _backButton, _closePopupFull;
    Ref<ControlGroup> _controls;  // locked while the server is asked

    Inject<BlacksmithCraftingPopupUiHandler> _blacksmithCraftingPopupUiHandler;
    Inject<BlacksmithDataManager> _blacksmithDataManager;
    Inject<DisplayPlayerDataHandler> _displayPlayerDataHandler;
    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _player;
    Inject<Item::ItemDataLibrary> _items;
    Inject<AnalyticDataManager> _analyticDataManager;
};

// The smith at work. The back key rests meanwhile.
class BlacksmithCraftingPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(BlacksmithCraftingPopupUiHandler, BasePopupUiHandler)
public:
    void InitBlacksmithCraftingPopup();
    void OnCraftingAnimationDone();  // called by its clip
    Event<> OnCraftingAnimationComplete;
};

// What he has made.
class BlacksmithCraftResultPopupUiHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(BlacksmithCraftResultPopupUiHandler, BasePopupUiHandler)
public:
    void Initialize() override;
    void InitCraftResultPopup();
    void OnBackButtonPressed() override { CloseResultPopup(); }

private:
    void CloseResultPopup();

    Ref<Text> _craftEquipmentNameText;
    Ref<InventoryItemView> _craftEquipmentItemView;
    Ref<Button> _okButton;

    Inject<BlacksmithCraftingPopupUiHandler> _blacksmithCraftingPopup;
    Inject<BlacksmithDataManager> _blacksmithDataManager;
    Inject<BlacksmithMenuUiHandler> _blacksmithMenuUiHandler;
};

}  // namespace ZVK
