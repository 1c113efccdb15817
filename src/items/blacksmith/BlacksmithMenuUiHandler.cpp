#include "items/blacksmith/BlacksmithMenuUiHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "foundation/WhileShown.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "items/BlacksmithDataManager.h"
#include "items/blacksmith/BlacksmithCraftPopupUiHandler.h"
#include "records/Items.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

using Hero::EquipSlotType;
using Shared::ItemEquipment;

DEFINE_COMPONENT(BlacksmithMenuUiHandler, FIELDS(_tabs, _itemsScrollRect, _itemViews, _purses, _backButton), EVENTS())

// ---- For the main menu

void BlacksmithMenuUiHandler::Initialize() { _features->Add(HubFeature::Blacksmith, this); }

void BlacksmithMenuUiHandler::Prepare(Callback<bool> answer) {
    bool isReady = _blacksmithDataManager->BlacksmithDataValidated();
    if (isReady)
        _analytics->TrackBlacksmithVisit();
    else
        _signalManager->Fire(ShowPopupSignal("popup.blacksmith_data_not_initialized"));
    answer(isReady);
}

void BlacksmithMenuUiHandler::GetNotification(Callback<int> answer) {
    answer(std::ranges::any_of(_tabs, [this](const Tab& tab) { return CheckTabNotif(tab.Slot); }) ? 1 : 0);
}

// ---- Opening and closing

void BlacksmithMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&BlacksmithMenuUiHandler::OnBackButtonPressed));
    for (const Tab& tab : _tabs)
        tab.Toggle->Changed.Add(On([this, slot = tab.Slot](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_StoreTab");
            ShowEquipmentList(slot);
        }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &BlacksmithMenuUiHandler::Refresh);
}

void BlacksmithMenuUiHandler::OnEnable() {
    _tabs.front().Toggle->SetOnQuietly(true);
    ShowEquipmentList(_tabs.front().Slot);
    StartRoutine(TellOpened(_signalManager.get(), "blacksmith_screen"));
}

// ---- What can be made

void BlacksmithMenuUiHandler::ShowEquipmentList(EquipSlotType slot) {
    Refresh();
    _itemsScrollRect->SetVerticalPosition(1);
    StartRoutine(TellOpened(_signalManager.get(), "blacksmith_screen_" + ToLower(NameOf(slot))));
}

void BlacksmithMenuUiHandler::Refresh() {
    _purses->DisplayPlayerData();
    for (const Tab& tab : _tabs) {
        tab.Notif->SetActive(CheckTabNotif(tab.Slot));
        if (!tab.Toggle->IsOn()) continue;
        auto pieces = _blacksmithDataManager->GetCraftableItemEquipment(tab.Slot);
        _itemViews.Show(pieces.size(), [&](InventoryItemView& view, size_t place) {
            const ItemEquipment* piece = pieces[place];
            view.Init(*piece, 0, On([this, piece] { _blacksmithCraftPopup->InitBlacksmithCraftPopup(*piece); }));
            view.SetInteractiveId("blacksmith_forge_" + piece->ItemId);
            view.Notif->SetActive(IsCanBeCrafted(*piece));
        });
    }
}

bool BlacksmithMenuUiHandler::IsCanBeCrafted(const ItemEquipment& piece) const {
    const ItemEquipment* material = _blacksmithDataManager->GetMaterial(piece);
    return material && _blacksmithDataManager->GetItemEquipmentCount(material->EquipSlot, material->Rarity) >=
                           _blacksmithDataManager->GetCraftMaterialRequirementAmount(piece.Rarity);
}

bool BlacksmithMenuUiHandler::CheckTabNotif(EquipSlotType slot) const {
    return std::ranges::any_of(_blacksmithDataManager->GetCraftableItemEquipment(slot),
        [this](const ItemEquipment* piece) { return IsCanBeCrafted(*piece); });
}

}  // namespace ZVK
