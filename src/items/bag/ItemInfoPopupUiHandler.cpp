#include "items/bag/ItemInfoPopupUiHandler.h"

#include "data/campaign/CampaignDataManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ControlGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "heroes/HeroSignals.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "hub/SideUiHandler.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "items/bag/InventoryMenuUiHandler.h"
#include "records/IconPresets.h"
#include "views/AmountPicker.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(ItemInfoPopupUiHandler,
    FIELDS(_itemName, _itemDescription, _itemView, _picker, _shardContainer, _itemUseResourceContainer, _shardAmount,
        _itemUseResourceAmount, _itemUseResourceIcon, _useItem, _hint, _controls),
    EVENTS())
DEFINE_COMPONENT(LootboxLoadingUIHandler, FIELDS(), EVENTS())

void ItemInfoPopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _picker->Changed.Add(On(&ItemInfoPopupUiHandler::DisplayAmount));
    _useItem->Clicked.Add(On(&ItemInfoPopupUiHandler::AskToUse));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { Count(_picker->Amount()); });
}

bool ItemInfoPopupUiHandler::CanBeUsed(const ItemDataModel& item) {
    return dynamic_cast<const ChestDataModel*>(&item) || dynamic_cast<const ItemLootbox*>(&item) ||
           dynamic_cast<const ItemSpecial*>(&item);
}

// ---- What is shown

void ItemInfoPopupUiHandler::DisplayItemInfo(const std::string& itemId) {
    _itemId = itemId;
    _item = _itemDataLibrary->GetItemData(itemId);
    bool isShard = Item::IsShard(itemId);
    if (!isShard && !_item) return;
    Show();
    _itemName->SetValue(_shardHelper->GetItemName(itemId));
    _itemDescription->SetValue(isShard ? DescribeShard() : GetDescription(*_item));
    _shardContainer->SetActive(isShard);
    _controls->SetInteractable(true);
    Count(0);
}

void ItemInfoPopupUiHandler::Count(int chosen) {
    _itemView->Init(_itemId, static_cast<float>(_player->GetItemCount(_itemId)));
    _picker->Begin(GetMaximum(), chosen);
    _hint->SetStringID(_picker->Most() > 0 || !Item::IsShard(_itemId) ? "LABEL_HOW_MANY" : "LABEL_TOO_FEW");
    DisplayAmount();
}

int ItemInfoPopupUiHandler::GetMaximum() const {
    int count = _player->GetItemCount(_itemId);
    if (Item::IsShard(_itemId)) return count / ShardConverter;
    auto box = dynamic_cast<const ItemLootbox*>(_item);
    return box ? std::min(count, box->MaxOpen) : count;
}

std::string ItemInfoPopupUiHandler::DescribeShard() const {
    Shard shard(_itemId);
    auto text = [](std::string_view type, std::string_view id) { return Localize(type, id, ""); };
    if (shard.Of != Shard::Kind::Generic || shard.Faction == Hero::FactionType::None)
        return text("MAIN_HOME_CONSUMABLE", "LABEL_DESCRIPTION_SHARD");
    std::string faction = std::to_string(static_cast<int>(shard.Faction));
    return ReplaceTag(text("MAIN_HOME_CONSUMABLE", "LABEL_DESCRIPTION_SHARD_ELEMENTAL"),
        {{"rarity", Format("{}<sprite=star>", shard.Rarity)}, {"faction", text("SYSTEM_ZIVI_FACTION", faction)}});
}

void ItemInfoPopupUiHandler::DisplayAmount() {
    _useItem->Object().SetActive(_picker->Amount() > 0);
    _shardAmount->SetValue(Format("{}/{}", _picker->Amount() * ShardConverter, _player->GetItemCount(_itemId)));
    DisplayChestWorth();
}

void ItemInfoPopupUiHandler::DisplayChestWorth() {
    auto chest = dynamic_cast<const ChestDataModel*>(_item);
    auto worth = chest ? dynamic_cast<const PassiveIncomeWorthContent*>(chest->Content.get()) : nullptr;
    _itemUseResourceContainer->SetActive(worth != nullptr);
    if (!worth) return;
    const auto& campaign = _player->Player().Campaign;
    const SegmentDataModel* segment =
        _campaignDataManager->GetSegment(campaign.CurrentChapter, campaign.CurrentSegment);
    float perMinute = segment ? static_cast<float>(IncomePerMinute(*segment, worth->Type)) : 0;
    float gain = perMinute * static_cast<float>(worth->MinutesWorth * _picker->Amount());
    _itemUseResourceAmount->SetValue(ToCurrency(gain));
    _itemUseResourceIcon->Shown = _iconManager->GetCurrencyIcon(worth->Type, DisplayType::ICON);
}

// ---- Using it

void ItemInfoPopupUiHandler::AskToUse() {
    _signalManager->Fire(ButtonClickedSignal("item_use_button"));
    ShowChoicePopupSignal question("popup.use_item_confirmation", {}, On(&ItemInfoPopupUiHandler::UseChosen));
    question.IsNoButtonInteractable = !_tutorialManager->IsTutorialInProgress();
    _signalManager->Fire(question);
}

void ItemInfoPopupUiHandler::UseChosen() {
    _signalManager->Fire(ButtonClickedSignal("yes_button"));
    int amount = _picker->Amount();
    if (Item::IsShard(_itemId) &&
        _player->Player().Heroes.Capacity < static_cast<int>(_playerHeroes->HeroFrontDetails.size()) + amount)
        return _signalManager->Fire(ShowChoicePopupSignal("popup.use_item_failed_insufficient_zivi_capacity", {},
            On([this] { _signalManager->Fire(MoreRoomSignal()); })));

    int heroesBefore = static_cast<int>(_playerHeroes->HeroFrontDetails.size());
    bool isLootbox = dynamic_cast<const ItemLootbox*>(_item);
    _controls->SetInteractable(false);
    auto used = [=, this](const auto& reply) {
        _controls->SetInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.use_item_failed");
        _analyticDataManager->TrackItemUsed(_itemId, amount);
        _inventoryMenuUiHandler->RefreshInventory(false);
        _sideUiHandler->CheckInventoryNotifs();
        _displayPlayerDataHandler->DisplayPlayerData();

        auto rewards = reply->template Get<HttpRequest::RewardsAttachment>();
        Callback<> show =
            On([=, this, gains = rewards ? rewards->Rewards.Rewards : Rewards()] { ShowGains(gains, heroesBefore); });
        Callback<> goOn = isLootbox ? Callback<>(this, [this, show] { _lootboxLoading->ShowThen(show); }) : show;
        if (IsActiveAndEnabled())
            FadeOut(goOn);
        else
            goOn();  // closed before the answer
    };
    if (isLootbox)
        _playerBag->Open(_itemId, amount, On(used));
    else
        _playerBag->UseItem(_itemId, amount, On(used));
}

void ItemInfoPopupUiHandler::ShowGains(const Rewards& gains, int heroesBefore) {
    std::vector<std::shared_ptr<HeroRosterData>> heroes;
    for (const auto& gain : gains)
        if (auto hero = dynamic_cast<const HeroRewardItem*>(gain.get())) heroes.push_back(hero->Hero);
    if (_heroReveal && !heroes.empty() && heroes.size() == gains.size())
        _heroReveal->DisplayGacha(GachaType::Shard, heroes, heroesBefore);
    else if (!gains.empty())
        _signalManager->Fire(DisplayRewardPopupSignal(gains));
}

// ---- The crate

void LootboxLoadingUIHandler::ShowThen(Callback<> done) {
    ProcessComplete = true;
    SetOnHideAction(std::move(done));
    Show();
}

// What was in it comes while the veil lifts, or the bag would light up between them.
void LootboxLoadingUIHandler::FadeOut() {
    InvokeOnHideAction();
    BaseLoadingPopup::FadeOut();
}

}  // namespace ZVK
