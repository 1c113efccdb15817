#include "items/blacksmith/BlacksmithCraftPopupUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ControlGroup.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "foundation/TellOpened.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "hub/HubFeatures.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "items/BlacksmithDataManager.h"
#include "items/blacksmith/BlacksmithMenuUiHandler.h"
#include "views/AmountPicker.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/InventoryItemView.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

using Shared::ItemEquipment;

DEFINE_COMPONENT(BlacksmithCraftPopupUiHandler,
    FIELDS(_targetCraftItemView, _equipmentRequirementItemView, _currencyRequirementItemView, _targetCraftNameText,
        _targetCraftStatNameText, _targetCraftStatCounterText, _targetCraftClassText, _requirementItemCounterText,
        _requirementCurrencyCounterText, _picker, _craftButton, _backButton, _closePopupFull, _controls),
    EVENTS())
DEFINE_COMPONENT(BlacksmithCraftingPopupUiHandler, FIELDS(), EVENTS(OnCraftingAnimationDone))
DEFINE_COMPONENT(
    BlacksmithCraftResultPopupUiHandler, FIELDS(_craftEquipmentNameText, _craftEquipmentItemView, _okButton), EVENTS())

// ---- How many

void BlacksmithCraftPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    for (const auto& button : {_backButton, _closePopupFull})
        button->Clicked.Add(On(&BlacksmithCraftPopupUiHandler::OnBackButtonPressed));
    _picker->Changed.Add(On(&BlacksmithCraftPopupUiHandler::UpdateCraftVariables));
    _craftButton->Clicked.Add(On(&BlacksmithCraftPopupUiHandler::Craft));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { CountMaterial(_picker->Amount()); });
}

void BlacksmithCraftPopupUiHandler::OnBackButtonPressed() {
    Cancel();
    _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("forging_refused"));  // the lesson lets him go
}

void BlacksmithCraftPopupUiHandler::InitBlacksmithCraftPopup(const ItemEquipment& goal) {
    _blacksmithDataManager->CurrentTargetCraftItemEquipment = &goal;
    InitCraftGoalThings(goal);
    const ItemEquipment& material = *_blacksmithDataManager->GetMaterial(goal);
    _equipmentRequirementItemView->Init(material, 0);
    _currencyRequirementItemView->SetCurrency(BlacksmithDataManager::CurrencyTypeNeeded);
    _controls->SetInteractable(true);
    CountMaterial(0);
    Show();
    StartRoutine(TellOpened(_signalManager.get(), "blacksmith_popup_start_crafting"));
}

void BlacksmithCraftPopupUiHandler::CountMaterial(int chosen) {
    const ItemEquipment& goal = *_blacksmithDataManager->CurrentTargetCraftItemEquipment;
    int held = _player->GetItemCount(_blacksmithDataManager->GetMaterial(goal)->ItemId);
    _equipmentRequirementItemView->SetAmount(static_cast<float>(held));
    int required = _blacksmithDataManager->GetCraftMaterialRequirementAmount(goal.Rarity);
    _picker->Begin(required > 0 ? held / required : 0, chosen);
    UpdateCraftVariables();
}

void BlacksmithCraftPopupUiHandler::InitCraftGoalThings(const ItemEquipment& goal) {
    _targetCraftItemView->Init(goal, 0);
    _targetCraftNameText->SetValue(GetName(goal));
    // Only one stat: the last one that it really gives.
    auto stats = _items->GetSpecializedItemStat(goal.EquipSlot, goal.ItemId);
    std::string name, value;
    for (const auto& [stat, amount] : stats) {
        bool isPercent = NeedPercentage(stat);
        name = GetEquipmentStatusText(stat, false);
        value = ToEquipmentStatusValue(isPercent ? amount : std::trunc(amount), isPercent);
    }
    _targetCraftStatNameText->SetValue(name);
    _targetCraftStatCounterText->SetValue(value);
    bool isForClass = goal.Set < 1 && goal.ClassBonus.Class != Hero::HeroClassType::None;
    std::string className = Localize("SYSTEM_ZIVI_CLASS", std::to_string(static_cast<int>(goal.ClassBonus.Class)));
    _targetCraftClassText->SetValue(
        isForClass ? ReplaceTag(Localize("EQUIPMENT", "HEADER_CLASS_BONUS"), {{"class", className}}) : "");
}

void BlacksmithCraftPopupUiHandler::UpdateCraftVariables() {
    int count = _picker->Amount(), rarity = _blacksmithDataManager->CurrentTargetCraftItemEquipment->Rarity;
    int needed = _blacksmithDataManager->GetCraftMaterialRequirementAmount(rarity);
    int price = _blacksmithDataManager->GetSmithyCost(rarity), cost = price * count;
    int held = _player->GetCurrency(BlacksmithDataManager::CurrencyTypeNeeded);
    _requirementItemCounterText->SetValue(Format("{}/{}", needed * count, needed));
    std::string costText = held < cost ? Format("<color=#FFB140>{}</color>", ToCurrency(held)) : ToCurrency(cost);
    _requirementCurrencyCounterText->SetValue(costText + "/" + ToCurrency(price));
    _craftButton->SetInteractable(count > 0);
}

void BlacksmithCraftPopupUiHandler::Craft() {
    int count = _picker->Amount(), price = _blacksmithDataManager->GetTotalSmithCost(count);
    if (!_player->CheckResourceAvailability(BlacksmithDataManager::CurrencyTypeNeeded, price)) {
        Hide();
        return _features->TellMissing(
            {BlacksmithDataManager::CurrencyTypeNeeded}, On([this] { _features->Open(HubFeature::Deals); }));
    }
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _controls->SetInteractable(false);
    std::string itemId = _blacksmithDataManager->CurrentTargetCraftItemEquipment->ItemId;
    _blacksmithDataManager->Craft(count, On([=, this](auto reply) {
        _controls->SetInteractable(true);
        if (reply->IsSuccess)
            OnCrafted(itemId, count, price);
        else
            TellRefusal(*_signalManager, *reply, "popup.blacksmith_craft_failed");
        if (_audioManager) _audioManager->PlaySfx("SFX_AppBlacksmith");
    }));
}

void BlacksmithCraftPopupUiHandler::OnCrafted(const std::string& itemId, int count, int price) {
    _displayPlayerDataHandler->DisplayPlayerData();
    FadeOut();
    _blacksmithCraftingPopupUiHandler->InitBlacksmithCraftingPopup();
    _analyticDataManager->TrackBlacksmith_CraftItemId(itemId, count);
    _signalManager->Fire(
        BlacksmithCraftCostSpentAnalyticSignal(price, std::string(NameOf(BlacksmithDataManager::CurrencyTypeNeeded))));
    _signalManager->Fire(EquipmentCraftSuccessSignal(itemId));
}

// ---- At work

void BlacksmithCraftingPopupUiHandler::InitBlacksmithCraftingPopup() {
    Show();
    _signalManager->Fire(PauseBackButtonSignal());
}

// Its veil lifts while that of the result falls, or the smithy would light up between them.
void BlacksmithCraftingPopupUiHandler::OnCraftingAnimationDone() {
    FadeOut();
    OnCraftingAnimationComplete();
    _signalManager->Fire(ResumeBackButtonSignal());
}

// ---- What he has made

void BlacksmithCraftResultPopupUiHandler::Initialize() {
    _blacksmithCraftingPopup->OnCraftingAnimationComplete.Add(
        On(&BlacksmithCraftResultPopupUiHandler::InitCraftResultPopup));
    _okButton->Clicked.Add(On(&BlacksmithCraftResultPopupUiHandler::CloseResultPopup));
}

void BlacksmithCraftResultPopupUiHandler::InitCraftResultPopup() {
    const ItemEquipment& made = *_blacksmithDataManager->CurrentTargetCraftItemEquipment;
    _craftEquipmentNameText->SetValue(GetName(made));
    _craftEquipmentItemView->Init(made, 0);
    _craftEquipmentItemView->SetAmount(static_cast<float>(_blacksmithDataManager->LastCraftAmount));
    Show();
}

void BlacksmithCraftResultPopupUiHandler::CloseResultPopup() {
    if (_audioManager) _audioManager->PlaySfx("SFX_Reward");
    _blacksmithMenuUiHandler->Refresh();
    FadeOut();
    _signalManager->Fire(ButtonClickedSignal("blacksmith_result_ok"));
}

}  // namespace ZVK
