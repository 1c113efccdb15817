#pragma once

#include "engine/DateTime.h"
#include "foundation/BaseUiHandler.h"

#include <map>

namespace Engine {
class Button;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {

class CityMenuUiHandler;
class DungeonTowerController;
class EventDataManager;
class LocalizationObject;
class MainMenuController;
namespace Dungeon {
class DungeonDataManager;
}

// A tower with its name and, for one that closes again, the time left.
class TowerSelectionCardHandler : public Component {
    COMPONENT(TowerSelectionCardHandler, Component)
public:
    void Setup(bool isStandardTower, Callback<> onClicked) { Setup(isStandardTower, "", {}, std::move(onClicked)); }
    void Setup(bool isStandardTower, const std::string& towerName, TimeSpan timeLeft, Callback<> onClicked);
    void ResolveSelectionCardVisual(const std::string& towerName, TimeSpan timeLeft);

private:
    std::string _nonStandardDefaultTowerNameText = "---", _nonStandardDefaultTimeLeftText = "LABEL_NONE";
    Ref<Text> _towerNameText;
    Ref<LocalizationObject> _towerTimeLeftText;
    Ref<SceneObject> _timeLeftGroup;
    Ref<Button> _button;
};

// The towers that can be entered, as a panel over the city. `DungeonEventSelectionPopup` is what the menu opens today.
class TowerSelectionMenuUiHandler : public BaseUiHandler, public IInitializable {
    COMPONENT(TowerSelectionMenuUiHandler, BaseUiHandler)
public:
    void Initialize() override;
    void DisplayTowerSelectionMenu(Callback<> onTowerSelectedCallback = {});
    void OpenTower(bool isStandardTower);
    void EnterDungeon(const std::string& eventId);
    void SetupCurrentDungeonEventCards(const Dictionary<std::string, std::string>& dungeonEventPairs);
    TowerSelectionCardHandler* GetCardHandler();  // one that isn't in use
    void SetAllTowerCardsActiveState(bool isActive);
    void InvokeOnTowerSelectedCallback() { _onTowerSelectedCallback.RunOnce(); }

private:
    Ref<TowerSelectionCardHandler> _standardTowerCard, _card;  // the second is the template of the others
    Ref<SceneObject> _selectionCardParent;
    Ref<Button> _backButton;
    std::vector<Ref<TowerSelectionCardHandler>> _eventTowerSelectionCardPool;
    Callback<> _onTowerSelectedCallback;

    Inject<Dungeon::DungeonDataManager> _dungeonDataManager;
    Inject<DungeonTowerController> _dungeonTowerController;
    Inject<EventDataManager> _eventDataManager;
    Inject<CityMenuUiHandler> _cityMenuUiHandler;
    Inject<MainMenuController> _mainMenuController;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK
