#pragma once

#include "foundation/BaseUiHandler.h"
#include "records/Events.h"
#include "records/Labyrinth.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class ActiveTower;
class Countdown;
class DungeonTowerDataManager;
class GameClock;
class IconManager;
class InventoryItemView;
class PlayerDataManager;
class ShardHelper;
class TowerBattlePopupUiHandler;
class TowerFloorManager;
namespace Dungeon {
class DungeonDataManager;
}
namespace Item {
class ItemDataLibrary;
}
struct IEventStores;

enum class TowerEventType { Standard, Dungeon };
ENUM_NAMES(TowerEventType, Standard, Dungeon)

// What an event is praised for: an item in a sentence, or an avatar with its frame.
class EventHighlightReward : public Component {
    COMPONENT(EventHighlightReward, Component)
public:
    // `text` has a place for its name. Null hides it.
    void ResolveItemHighlight(const Shared::ItemHighlightInfo* info, const std::string& text);

private:
    void Resolve(const Shared::AvatarFrameHighlightInfo& info, const std::string& text);

    Ref<InventoryItemView> _eventHighlightItemView;
    Ref<Text> _eventHighlightItemText;
    Ref<Image> _eventHighlightFrame;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<ShardHelper> _shardHelper;
    Inject<IconManager> _iconManager;
    Inject<SignalManager> _signalManager;
};

// The interface over the column of floors: the button that clears the current one, information and the way out. A
// dungeon has a panel with more: its banners, how long it stays, what it is praised for, and its store.
class TowerMenuUiHandler : public BaseUiHandler, public IInitializable {
    COMPONENT(TowerMenuUiHandler, BaseUiHandler)
public:
    void Initialize() override;
    void InvalidateCurrency() { _currencyUpdate = true; }
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    struct Panel {
        Ref<SceneObject> Root;
        Ref<Button> Info, Action, Back;
        Ref<Text> ActionText;
        Ref<SceneObject> Done;  // in the place of the action, when all floors are cleared
        RECORD(Panel, Root, Info, Action, Back, ActionText, Done)
    };

    void InitializeTowerMenuData(TowerEventType type);
    void InitMainButton();
    void SetMainButtonState(bool isThere);
    static std::string GetButtonText(Shared::TowerType floor);
    void Press(Shared::TowerType floor);

    void InitBattlePopup();
    std::string GetBattlePopupDescription() const;
    void ShowBattlePopup();
    void ShowRewardPopup();
    void OnInformationButtonClicked();
    void EnableFloorDrag();

    void InitDungeon();
    void SetBanner(bool isBottomBanner, const Ref<Image>& banner);
    void EventCountdown();
    void CurrencyUpdate();

    Panel _standard, _event;
    Ref<Text> _eventName;
    Ref<Image> _eventHeaderBanner, _eventFooterBanner;
    Ref<Countdown> _eventTimeLimitText;
    Ref<EventHighlightReward> _eventItemHighlightHandler;
    Ref<Button> _eventStoreButton, _eventDealsButton;
    Ref<SceneObject> _eventCurrencyPanel;
    Ref<Text> _eventCurrrencyValue;
    Ref<Image> _eventCurrrencyIcon;

    Panel _current;
    bool _currencyUpdate = false;
    std::string _storeCurrency;  // empty without a store

    Inject<ActiveTower> _tower;
    Inject<DungeonTowerDataManager> _dungeonTowerData;
    Inject<Dungeon::DungeonDataManager> _dungeonData;
    Inject<TowerFloorManager> _floors;
    Inject<TowerBattlePopupUiHandler> _battlePopup;
    Inject<IEventStores> _eventStores;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<IconManager> _iconManager;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
