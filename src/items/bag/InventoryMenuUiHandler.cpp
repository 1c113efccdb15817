#include "items/bag/InventoryMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/TellOpened.h"
#include "foundation/WhileShown.h"
#include "items/bag/CurrencyInfoPopupUiHandler.h"
#include "items/bag/EquipmentInfoPopupUiHandler.h"
#include "items/bag/ItemInfoPopupUiHandler.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/InventoryItemView.h"
#include "views/NoticeTooltipUIHandler.h"

#include <algorithm>
#include <map>

namespace ZVK {

DEFINE_COMPONENT(InventoryMenuUiHandler,
    FIELDS(_menuToggleList, _toggleNotification, _itemViews, _backButton, _noticeTooltip, _scroll, _purses), EVENTS())

void InventoryMenuUiHandler::Initialize() { _features->Add(HubFeature::Inventory, this); }

void InventoryMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] {
        _signalManager->Fire(ButtonClickedSignal("bag_back_button"));
        CloseScreen();
    }));
    for (size_t tab = 0; tab < _menuToggleList.size(); ++tab)
        _menuToggleList[tab]->Changed.Add(On([this, tab](bool isOn) {
            if (!isOn) return;
            DisplayInventorySet(static_cast<InventoryMenuToggle>(tab));
            _scroll->SetVerticalPosition(1);
        }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { RefreshInventory(false); });
}

void InventoryMenuUiHandler::OnEnable() {
    RefreshInventory(true);
    StartRoutine(TellOpened(_signalManager.get(), "Bag", 0.35f));
}

// ---- What is shown

void InventoryMenuUiHandler::RefreshInventory(bool resetFilter) {
    if (resetFilter) _menuToggleList[static_cast<size_t>(InventoryMenuToggle::All)]->SetOnQuietly(true);
    auto chosen = std::ranges::find_if(_menuToggleList, [](const auto& toggle) { return toggle->IsOn(); });
    DisplayInventorySet(static_cast<InventoryMenuToggle>(chosen - _menuToggleList.begin()));
    if (resetFilter) _scroll->SetVerticalPosition(1);
}

void InventoryMenuUiHandler::DisplayInventorySet(InventoryMenuToggle tab) {
    if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
    _itemViews.Clear();
    _purses->DisplayPlayerData();
    if (tab == InventoryMenuToggle::All)
        for (const auto& [type, amount] : std::map(_player->Currencies().begin(), _player->Currencies().end()))
            if (amount > 0) ShowCurrency(type, amount);
    _playerBag->SortInventory();
    for (const auto& [id, count] : _player->InventoryItems())
        if (count > 0 && BelongsTo(tab, id)) ShowItem(id, count);

    static constexpr const char* notices[] = {
        "tooltip.bag_equipment_empty", "tooltip.bag_shard_empty", "tooltip.bag_skin_empty", "tooltip.bag_all_empty"};
    if (_itemViews.Count() > 0)
        _noticeTooltip->Hide();
    else
        _noticeTooltip->ShowTooltip(notices[static_cast<size_t>(tab)], {}, 0);
    bool canBeConverted = GetInventoryNotif() > 0;
    for (const auto& dot : _toggleNotification) dot->SetActive(canBeConverted);
}

bool InventoryMenuUiHandler::BelongsTo(InventoryMenuToggle tab, const std::string& itemId) const {
    using enum InventoryMenuToggle;
    if (Item::IsShard(itemId)) return tab == Shard || tab == All;
    const Shared::ItemDataModel* item = _itemDataLibrary->GetItemData(itemId);
    if (!item || item->IsHidden()) return false;
    return tab == All || (tab == Equipment && dynamic_cast<const Shared::ItemEquipment*>(item)) ||
           (tab == Skin && dynamic_cast<const Shared::ItemSkin*>(item));
}

void InventoryMenuUiHandler::ShowCurrency(Shared::CurrencyType type, int amount) {
    _itemViews.Add([&](InventoryItemView& view) {
        Shared::CurrencyRewardItem currency(type, amount);
        view.Init(&currency, On([this, type] { _currencyInfoPopupUiHandler->DisplayCurrencyOnlyInfo(type); }));
        view.SetInteractiveId(std::string(NameOf(type)));
    });
}

void InventoryMenuUiHandler::ShowItem(const std::string& itemId, int count) {
    _itemViews.Add([&](InventoryItemView& view) {
        view.Init(itemId, static_cast<float>(count), On([this, itemId] { ShowItemDetailPopup(itemId); }));
        view.SetInteractiveId(itemId);
        if (Item::IsShard(itemId)) view.Notif->SetActive(count >= ItemInfoPopupUiHandler::ShardConverter);
    });
}

int InventoryMenuUiHandler::GetInventoryNotif() const {
    return static_cast<int>(std::ranges::count_if(_player->InventoryItems(), [](const auto& entry) {
        return Item::IsShard(entry.first) && entry.second >= ItemInfoPopupUiHandler::ShardConverter;
    }));
}

bool InventoryMenuUiHandler::Holds(Shared::CurrencyType currency) const {
    return std::ranges::any_of(_player->InventoryItems(), [&](const auto& entry) {
        const Shared::ItemDataModel* item = entry.second > 0 ? _itemDataLibrary->GetItemData(entry.first) : nullptr;
        if (auto special = dynamic_cast<const Shared::ItemSpecial*>(item))
            return std::ranges::any_of(special->Rewards, [&](const auto& reward) {
                auto sum = dynamic_cast<const Shared::CurrencyRewardItem*>(reward.get());
                return sum && sum->Type == currency;
            });
        auto chest = dynamic_cast<const Shared::ChestDataModel*>(item);
        auto worth = chest ? dynamic_cast<const Shared::PassiveIncomeWorthContent*>(chest->Content.get()) : nullptr;
        return worth && worth->Type == currency;
    });
}

// ---- What a tap opens

void InventoryMenuUiHandler::ShowItemDetailPopup(const std::string& itemId) {
    if (Item::IsShard(itemId)) {
        _itemInfoPopupUiHandler->DisplayItemInfo(itemId);
        _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("open_duyung"));
        return _signalManager->Fire(OpenShardSummonSignal(itemId));
    }
    const Shared::ItemDataModel* item = _itemDataLibrary->GetItemData(itemId);
    if (dynamic_cast<const Shared::ItemEquipment*>(item))
        _equipmentInfoPopupUiHandler->DisplayEquipmentInfo(itemId);
    else if (ItemInfoPopupUiHandler::CanBeUsed(*item))
        _itemInfoPopupUiHandler->DisplayItemInfo(itemId);
    else
        _currencyInfoPopupUiHandler->DisplayCurrencyItemInfo(*item, _player->GetItemCount(itemId));
}

}  // namespace ZVK
