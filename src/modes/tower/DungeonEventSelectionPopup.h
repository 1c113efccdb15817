#pragma once

#include "data/player/PlayerMemory.h"
#include "engine/Dictionary.h"
#include "hub/HubFeatures.h"
#include "modes/tower/DungeonSelectionButton.h"

namespace Engine {
class Layouts;
}

namespace ZVK {

class DungeonTowerController;
class MainMenuController;
class DungeonTowerDataManager;
class TutorialManager;
enum class SubMenu;
namespace Shared {
struct EventRequirement;
}
namespace Dungeon {
class DungeonDataManager;
}

// Where the player can climb: the tower that stays, and the dungeons that are open now, each with a banner.
class DungeonEventSelectionPopup : public BasePopupUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(DungeonEventSelectionPopup, BasePopupUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override;  // whether a dungeon is open

    void Show() override;
    void OnFullyOpen();  // called by its clip
    void UpdateAllItemList(bool requestNewAvailableDungeon);
    void UpdateDungeonItemList(bool requestNewAvailableDungeon);

protected:
    void OnCreate() override;

private:
    void AddStandardTower();
    void AddDungeons();
    void EnterDungeon(const std::string& eventId);
    void TellWhenItOpens(const Shared::EventRequirement& requirement);
    bool IsOpen(const std::string& eventId) const;
    void OpenTower();
    void OpenSubMenu(SubMenu subMenu);
    DungeonSelectionButton& GetDungeonSelectionButton(const std::string& eventId);
    void SetAllItemActiveState(bool value);
    void DeactivateAllItemsCountdown();
    void SortAvailableEventOptions();  // what is locked comes last

    Ref<Button> _backButton;
    Ref<DungeonSelectionButton> _banner;  // the template
    Ref<SceneObject> _container;
    Dictionary<std::string, Ref<DungeonSelectionButton>> _buttons;  // by event

    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<PlayerMemory> _playerMemory;
    Inject<EventDataManager> _events;
    Inject<Dungeon::DungeonDataManager> _dungeons;
    Inject<DungeonTowerController> _dungeonTower;
    Inject<DungeonTowerDataManager> _places;
    Inject<TutorialManager> _tutorial;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK
