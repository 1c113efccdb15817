#pragma once

#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/ActivitySignals.h"
#include "foundation/RecordRules.h"
#include "records/Rewards.h"
#include "views/popups/BaseLoadingPopup.h"
#include "views/popups/InfoPopups.h"

namespace Engine {
class ControlGroup;
class Image;
}  // namespace Engine

namespace ZVK {

class AmountPicker;
class AnalyticDataManager;
class CampaignDataManager;
class DisplayPlayerDataHandler;
class GachaPopupUiHandler;
class IconManager;
class InventoryMenuUiHandler;
class LocalizationObject;
class LootboxLoadingUIHandler;
class SideUiHandler;
struct ITutorialState;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemDataModel;
}

ACTIVITY(OpenShardSummonSignal, OpenShard);

// Something in the bag that can be used: a chest, a loot box, a special item, or the shards of a hero. The player picks
// how many, and sees what is in them.
class ItemInfoPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(ItemInfoPopupUiHandler, InfoPopupUiHandler)
public:
    static constexpr int ShardConverter = ShardsOfAHero;
    static bool CanBeUsed(const Shared::ItemDataModel& item);

    void DisplayItemInfo(const std::string& itemId);

protected:
    void OnCreate() override;

private:
    using Rewards = std::vector<std::shared_ptr<Shared::RewardItem>>;
    void Count(int chosen);  // what the player has of it, of which so many are chosen
    int GetMaximum() const;
    std::string DescribeShard() const;
    void DisplayAmount();
    void DisplayChestWorth();

    void AskToUse();
    void UseChosen();
    void ShowGains(const Rewards& gains, int heroesBefore);

    Ref<Text> _itemName, _itemDescription;
    Ref<InventoryItemView> _itemView;
    Ref<AmountPicker> _picker;
    Ref<SceneObject> _shardContainer, _itemUseResourceContainer;
    Ref<Text> _shardAmount, _itemUseResourceAmount;
    Ref<Image> _itemUseResourceIcon;
    Ref<Button> _useItem;
    Ref<LocalizationObject> _hint;  // in its place while nothing is chosen
    Ref<ControlGroup> _controls;    // locked while the server is asked

    Inject<InventoryMenuUiHandler> _inventoryMenuUiHandler;
    Inject<LootboxLoadingUIHandler> _lootboxLoading;
    Inject<SideUiHandler> _sideUiHandler;
    Inject<DisplayPlayerDataHandler> _displayPlayerDataHandler;
    Inject<GachaPopupUiHandler, Maybe> _heroReveal;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<CampaignDataManager> _campaignDataManager;
    Inject<ITutorialState> _tutorialManager;
    Inject<ShardHelper> _shardHelper;
    Inject<IconManager> _iconManager;
    Inject<AnalyticDataManager> _analyticDataManager;
    std::string _itemId;
    const Shared::ItemDataModel* _item = nullptr;  // none for shards
};

// A crate that is being opened, before the player sees what was in it.
class LootboxLoadingUIHandler : public BaseLoadingPopup {
    COMPONENT(LootboxLoadingUIHandler, BaseLoadingPopup)
public:
    void ShowThen(Callback<> done);
    using BaseLoadingPopup::FadeOut;
    void FadeOut() override;
};

}  // namespace ZVK
