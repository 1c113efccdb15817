#include "modes/tower/DungeonEventSelectionPopup.h"

#include "data/events/EventDataManager.h"
#include "data/player/PlayerMemory.h"
#include "data/quests/QuestDataManager.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialPresets.h"
#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "foundation/WhileShown.h"
#include "hub/MainMenuController.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonTowerController.h"
#include "modes/tower/DungeonTowerDataManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(DungeonEventSelectionPopup, FIELDS(_backButton, _banner, _container), EVENTS(OnFullyOpen))

using namespace DungeonSelectionButtonInitExtensions;

void DungeonEventSelectionPopup::Initialize() { _features->Add(HubFeature::EventSelection, this); }

void DungeonEventSelectionPopup::GetNotification(Callback<int> answer) {
    _dungeons->LoadDungeons(On([this, answer] {
        answer(std::ranges::any_of(_events->Events(), [this](const auto& event) {
            return _dungeons->IsDungeonAvailable(event->EventId) && !_events->GetUnmetRequirement(event->EventId);
        }));
    }));
}

void DungeonEventSelectionPopup::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Cancel(); }));
    // A new day may begin over the list, or have begun a moment before.
    WhileShown<EventDataUpdatedSignal>(
        *_signalManager, this, [this] { _dungeons->LoadDungeons(On([this] { UpdateDungeonItemList(false); })); });
}

void DungeonEventSelectionPopup::Show() {
    BasePopupUiHandler::Show();
    UpdateAllItemList(true);
}

void DungeonEventSelectionPopup::OnFullyOpen() {
    if (_tutorial->IsTutorialInProgress())
        StartRoutine(TellOpened(_signalManager.get(), "dungeon_event_selection", 0.25f));
}

// ---- The list

void DungeonEventSelectionPopup::UpdateAllItemList(bool requestNewAvailableDungeon) {
    SetAllItemActiveState(false);
    DeactivateAllItemsCountdown();
    AddStandardTower();
    UpdateDungeonItemList(requestNewAvailableDungeon);
}

void DungeonEventSelectionPopup::UpdateDungeonItemList(bool requestNewAvailableDungeon) {
    if (_tutorial->IsTutorialInProgress()) return;  // which leads to the tower
    AddDungeons();                                  // as far as they are known
    if (requestNewAvailableDungeon) _dungeons->GetAvailableDungeon(On([this](const auto&) { AddDungeons(); }));
}

void DungeonEventSelectionPopup::AddStandardTower() {
    DungeonSelectionButton& banner = GetDungeonSelectionButton(BaseTowerDataManager::StandardTower);
    banner.SetInitializer(NoTimeLimit(
        OnClick(AddFrame(AddImage(nullptr, "events/default.Button - Tower of Time"), FrameType::None, std::nullopt),
            On(&DungeonEventSelectionPopup::OpenTower))));
    banner.Title->SetValue(Localize("TOWER_MENU", "HEADER_TITLE"));
    banner.Complete->SetActive(_places->WasCompleted(BaseTowerDataManager::StandardTower));
    bool isLocked = _tutorial->IsFeatureLocked(TutorialMenuLock::TOWER);
    banner.BannerLock->SetActive(isLocked);
    banner.Notification->SetActive(false);
    if (auto lesson = isLocked ? _tutorial->GetTutorialData(TutorialMenuLock::TOWER) : nullptr)
        banner.Lock("LABEL_OPENS_AT", {lesson->TutorialChapter, lesson->TutorialSegment});
    if (_tutorial->IsTutorialInProgress()) banner.SetInteractiveId(TowerDataConstant::StandardTowerButton);
    SortAvailableEventOptions();
}

bool DungeonEventSelectionPopup::IsOpen(const std::string& eventId) const {
    auto left = _dungeons->GetDungeonEventTimeLeft(eventId);
    return _dungeons->IsDungeonAvailable(eventId) && (!left || *left > TimeSpan());
}

void DungeonEventSelectionPopup::AddDungeons() {
    for (const auto& [eventId, banner] : _buttons)  // the server may have withdrawn one
        if (eventId != BaseTowerDataManager::StandardTower && !IsOpen(eventId)) banner->Object().SetActive(false);
    for (const auto& [eventId, dungeonId] : _dungeons->DungeonEventPairs) {
        const Shared::EventDataModel* event = _events->Item(eventId);
        if (!event || !IsOpen(eventId)) continue;
        DungeonSelectionButton& banner = GetDungeonSelectionButton(eventId);
        banner.SetInitializer(
            OnClick(AddTimeLimit(Init(*event), *event, *_events), On([this, id = eventId] { EnterDungeon(id); })));
        std::string title = _dungeons->GetDungeonTitle(eventId);
        banner.Title->SetValue(title.empty() ? dungeonId : title);
        banner.Complete->SetActive(_places->WasCompleted(eventId));
        auto requirement = _events->GetUnmetRequirement(eventId);
        bool isLocked = requirement != nullptr;
        banner.BannerLock->SetActive(isLocked);
        banner.Notification->SetActive(!isLocked && !_playerMemory->HasEnteredDungeon(eventId));
        if (auto place = dynamic_cast<const Shared::EventChapterSegmentRequirement*>(requirement))
            banner.Lock("LABEL_OPENS_AFTER", {place->Chapter, place->Segment});
    }
    SortAvailableEventOptions();
}

DungeonSelectionButton& DungeonEventSelectionPopup::GetDungeonSelectionButton(const std::string& eventId) {
    auto& button = _buttons[eventId];
    if (!button) button = _layouts->Copy(*_banner, *_container);
    button->Object().SetActive(true);
    return *button;
}

void DungeonEventSelectionPopup::SetAllItemActiveState(bool value) {
    for (const auto& [id, button] : _buttons) button->Object().SetActive(value);
}

void DungeonEventSelectionPopup::DeactivateAllItemsCountdown() {
    for (const auto& [id, button] : _buttons) button->DeactivateCountdown();
}

void DungeonEventSelectionPopup::SortAvailableEventOptions() {
    for (const auto& [id, button] : _buttons)
        if (button->BannerLock->IsActive()) button->Object().MoveToFront();
}

// ---- The way on

void DungeonEventSelectionPopup::EnterDungeon(const std::string& eventId) {
    if (!IsOpen(eventId)) return UpdateAllItemList(true);  // it has closed
    if (auto requirement = _events->GetUnmetRequirement(eventId)) return TellWhenItOpens(*requirement);
    _dungeonTower->EnterTowerDungeon(eventId, On([this] {
        if (Object().IsActiveInHierarchy())
            OpenSubMenu(SubMenu::DungeonTower);
        else
            _dungeons->QuitDungeon();  // the player has gone back meanwhile
    }));
}

void DungeonEventSelectionPopup::TellWhenItOpens(const Shared::EventRequirement& requirement) {
    auto place = dynamic_cast<const Shared::EventChapterSegmentRequirement*>(&requirement);
    if (!place) return _signalManager->Fire(ShowPopupSignal("popup.feature_upcoming"));
    _signalManager->Fire(ShowPopupSignal("popup.event_locked",
        {{"Chapter", std::to_string(place->Chapter)}, {"Segment", std::to_string(place->Segment)}}));
}

void DungeonEventSelectionPopup::OpenTower() {
    if (_tutorial->IsFeatureLocked(TutorialMenuLock::TOWER))
        return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::TOWER, true));
    _signalManager->Fire(ButtonClickedSignal(TowerDataConstant::StandardTowerButton));
    OpenSubMenu(SubMenu::Tower);
}

// Whoever stays sees what the lesson has left out.
void DungeonEventSelectionPopup::OpenSubMenu(SubMenu subMenu) {
    _controller->ShowSubMenu(subMenu, false, this, On([this] { UpdateDungeonItemList(false); }));
}

}  // namespace ZVK
