#include "modes/tower/TowerSelectionMenuUiHandler.h"

#include "data/events/EventDataManager.h"
#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "hub/FeatureMenus.h"
#include "hub/MainMenuController.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonTowerController.h"
#include "views/TimeLabel.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(TowerSelectionCardHandler,
    FIELDS(_towerNameText, _towerTimeLeftText, _timeLeftGroup, _button, _nonStandardDefaultTowerNameText,
        _nonStandardDefaultTimeLeftText),
    EVENTS())
DEFINE_COMPONENT(
    TowerSelectionMenuUiHandler, FIELDS(_standardTowerCard, _card, _selectionCardParent, _backButton), EVENTS())

void TowerSelectionCardHandler::Setup(
    bool isStandardTower, const std::string& towerName, TimeSpan timeLeft, Callback<> onClicked) {
    Object().SetActive(true);
    _timeLeftGroup->SetActive(!isStandardTower);
    if (!isStandardTower) ResolveSelectionCardVisual(towerName, timeLeft);
    _button->Clicked.Set(std::move(onClicked));
}

void TowerSelectionCardHandler::ResolveSelectionCardVisual(const std::string& towerName, TimeSpan timeLeft) {
    _towerNameText->SetValue(towerName.empty() ? _nonStandardDefaultTowerNameText : towerName);
    bool isOver = timeLeft.TotalSeconds() < 1;
    (isOver ? TimeLabel{_nonStandardDefaultTimeLeftText, "", 0} : InLargestUnit("LABEL_", timeLeft))
        .ShowIn(*_towerTimeLeftText);
}

void TowerSelectionMenuUiHandler::Initialize() {
    _backButton->Clicked.Set(On([this] { Hide(); }));
    _standardTowerCard->Setup(true, On([this] { OpenTower(true); }));
}

void TowerSelectionMenuUiHandler::DisplayTowerSelectionMenu(Callback<> onTowerSelectedCallback) {
    Show();
    SetAllTowerCardsActiveState(false);
    _onTowerSelectedCallback = std::move(onTowerSelectedCallback);
    _dungeonDataManager->GetAvailableDungeon(On([this](Dungeon::DungeonDataManager::Available available) {
        SetupCurrentDungeonEventCards(available->DungeonEventPairs);
    }));
}

void TowerSelectionMenuUiHandler::SetupCurrentDungeonEventCards(
    const Dictionary<std::string, std::string>& dungeonEventPairs) {
    for (const auto& [eventId, dungeonId] : dungeonEventPairs) {
        GetCardHandler()->Setup(false, _eventDataManager->GetEventTitle(eventId),
            _eventDataManager->GetRemainingTime(eventId), On([this, id = eventId] { EnterDungeon(id); }));
    }
}

TowerSelectionCardHandler* TowerSelectionMenuUiHandler::GetCardHandler() {
    for (const auto& card : _eventTowerSelectionCardPool)
        if (!card->Object().IsActive()) return card.get();
    return _eventTowerSelectionCardPool.emplace_back(_layouts->Copy(*_card, *_selectionCardParent)).get();
}

void TowerSelectionMenuUiHandler::SetAllTowerCardsActiveState(bool isActive) {
    for (const auto& card : _eventTowerSelectionCardPool) card->Object().SetActive(isActive);
}

void TowerSelectionMenuUiHandler::EnterDungeon(const std::string& eventId) {
    _dungeonTowerController->EnterTowerDungeon(eventId, On([this] { OpenTower(false); }));
}

void TowerSelectionMenuUiHandler::OpenTower(bool isStandardTower) {
    Hide();
    _cityMenuUiHandler->FadeOutWith(On([this, isStandardTower] {
        _mainMenuController->ShowSubMenu(isStandardTower ? SubMenu::Tower : SubMenu::DungeonTower, false);
    }),
        false);
}

}  // namespace ZVK
