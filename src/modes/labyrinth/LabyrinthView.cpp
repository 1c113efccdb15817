#include "modes/labyrinth/LabyrinthView.h"

#include "engine/Log.h"
#include "modes/labyrinth/LabyrinthEnvironments.h"
#include "modes/labyrinth/LabyrinthMenuUiHandler.h"
#include "modes/labyrinth/LabyrinthPopups.h"

#include <algorithm>

namespace ZVK {

using RoomType = Shared::LabyrinthRoomType;

void LabyrinthView::Initialize() {
    _controller->OnLabyrinthViewReset.Set(On(&LabyrinthView::ResetView));
    ResetView();
}

void LabyrinthView::Dispose() { _controller->OnLabyrinthViewReset.Clear(); }

// ---- Where the player stands

bool LabyrinthView::IsComplete() const {
    return _labyrinthData->LabyrinthPlayerModel->Floor > _labyrinthData->MaxFloorIndex;
}

void LabyrinthView::ResetView() {
    if (_allowance) _allowance->Cancel();
    _isOnTheWay = false;
    for (LabyrinthEnvironmentHandler* room :
        std::initializer_list<LabyrinthEnvironmentHandler*>{_mainRoom.get(), _staircase.get(), _finalRoom.get()})
        room->SetActiveState(false);

    RoomType type = _labyrinthData->CurrentRoomType;
    bool isBeforeStairs = type == RoomType::BossBattle ||
                          (type == RoomType::Stairs && _labyrinthData->UnfinishedRoomType == RoomType::Stairs);
    // By the record: the place that is shown may be a floor ahead of it.
    bool hasFloorsAbove = _labyrinthData->LabyrinthPlayerModel->Floor < _labyrinthData->MaxFloorIndex;
    if (IsComplete() || (isBeforeStairs && !hasFloorsAbove))
        _current = _finalRoom.get();
    else if (isBeforeStairs)
        _current = _staircase.get();
    else
        _current = _mainRoom.get();
    _current->ResetView(_labyrinthData->CurrentRoomDoors, _controller->LastBusinessDone,
        _controller->LastActionIsBattle, _controller->LastBattleWasWon);
}

// ---- Doors

void LabyrinthView::DoorInteracted(int doorIndex) {
    RoomType type = _labyrinthData->GetCurrentRoomDoorType(doorIndex);
    if (_isOnTheWay) return;
    if (type == RoomType::None) return SetRoomSelectionAllowance(true);
    _lastDoorIndex = doorIndex;
    switch (type) {
        case RoomType::Heal: return _menu->HealPopup();
        case RoomType::Resurrect: return _menu->ResurrectPopup(HasAnybodyFallen());
        case RoomType::Event:
        case RoomType::Stairs: return AskForEvent(doorIndex, type);
        default: AskForBattle(doorIndex);
    }
}

void LabyrinthView::AskForEvent(int doorIndex, RoomType roomType) {
    _labyrinthData->GetDoorReward(doorIndex, On([this, roomType](const LabyrinthDataManager::Reward& reward) {
        _eventPopup->SetupEventPopup(reward, On(&LabyrinthView::OpenDoor), Allow(), roomType);
    }));
}

void LabyrinthView::AskForBattle(int doorIndex) {
    auto enemies = _labyrinthData->GetEnemiesInDoor(doorIndex);
    if (enemies.empty()) {
        Log::Error("Labyrinth Enemies Door Index {} is Null", doorIndex);
        return SetRoomSelectionAllowance(true);
    }
    const Shared::LabyrinthRoom* door = _labyrinthData->GetCurrentRoomDoor(doorIndex);
    int level = door ? door->Value : -1;
    int power = level == -1 ? 0 : _labyrinthData->GetEnemiesCombatPoint(enemies, level);
    _labyrinthData->GetDoorReward(
        doorIndex, On([this, doorIndex, level, enemies, power](const LabyrinthDataManager::Reward& reward) {
            _battlePopup->SetupBattlePopup(doorIndex, level, enemies, power, reward);
        }));
}

void LabyrinthView::OpenDoor() {
    _controller->OpenDoor(
        _lastDoorIndex, On(&LabyrinthView::OnDoorAnimationDone), false, false, {}, On(&LabyrinthView::OnDoorFailed));
}

void LabyrinthView::InitiateBattle() {
    _controller->InitiateBattle(
        _lastDoorIndex, On(&LabyrinthView::OnDoorAnimationDone), On(&LabyrinthView::OnDoorFailed));
}

// The door is open: the player goes through, and what follows comes then.
void LabyrinthView::OnDoorAnimationDone(Callback<> onAnimationDone) {
    _isOnTheWay = true;
    _menu->SetActiveAdaptableUIs(false);
    _current->StartEnvironmentAnimation(true, _lastDoorIndex, std::move(onAnimationDone));
}

void LabyrinthView::OnDoorFailed() {
    if (_isOnTheWay) return ResetView();  // it has grown dark already
    SetRoomSelectionAllowance(true);
}

// ---- What stands in the room

void LabyrinthView::OnIncidentFailed() { _current->ReturnIncident(); }

void LabyrinthView::EventChestInteracted() {
    if (_labyrinthData->CurrentRoomType == RoomType::BossBattle ||
        _labyrinthData->UnfinishedRoomType == RoomType::Stairs)
        InitiateStaircase();
    else
        InitiateEvent();
}

void LabyrinthView::InitiateEvent() {
    _controller->InitiateEvent(On([this] {
        _current->OnInitiateEventSuccess(
            On([this] { _eventPopup->SetupEventClaimPopup(_labyrinthData->CurrentReward, Allow()); }));
    }),
        On(&LabyrinthView::OnIncidentFailed));
}

void LabyrinthView::InitiateHeal() {
    _controller->InitiateHeal(On([this] {
        _menu->HealNoticePopup();
        SetRoomSelectionAllowance(true);
    }),
        On(&LabyrinthView::OnIncidentFailed));
}

bool LabyrinthView::HasAnybodyFallen() const {
    return std::ranges::any_of(
        _labyrinthData->LabyrinthPlayerModel->HeroesCondition, [](const auto& hero) { return hero.HealthRatio <= 0; });
}

void LabyrinthView::InitiateResurrect() {
    _controller->InitiateResurrect(On([this, hasAnybodyFallen = HasAnybodyFallen()] {
        _menu->ResurrectNoticePopup(hasAnybodyFallen);
        SetRoomSelectionAllowance(true);
    }),
        On(&LabyrinthView::OnIncidentFailed));
}

void LabyrinthView::InitiateStaircase() {
    _controller->InitiateStaircase(On([this] {
        _current->OnInitiateStairsSuccess(On([this] {
            _eventPopup->SetupEventClaimPopup(_labyrinthData->CurrentReward, On(&LabyrinthView::OnStairsClaimed));
        }));
    }),
        On(&LabyrinthView::OnIncidentFailed));
}

void LabyrinthView::OnStairsClaimed() {
    if (IsComplete())
        return _controller->ShowLabyrinthCompletedPopup({_menu.get(), &LabyrinthMenuUiHandler::QuitLabyrinth});
    _isOnTheWay = true;
    _menu->SetActiveAdaptableUIs(false);
    _current->StartEnvironmentAnimation(true, On(&LabyrinthView::ResetView));
}

// ---- What may be tapped

void LabyrinthView::SetRoomSelectionAllowance(bool value) {
    if (_allowance) _allowance->Cancel();
    if (!value) return _current->SetRoomSelectionAllowance(false);
    _allowance = _scheduler->AddScheduledAction(0.1f, On([this] { _current->SetRoomSelectionAllowance(true); }));
}

void LabyrinthView::SetAllInteractableState(bool value, bool temporary) {
    _current->SetAllInteractableState(value, temporary);
}

void LabyrinthView::RestoreAllTemporaryInteractableState() { _current->RestoreAllTemporaryInteractableState(); }

// ---- After a battle

void LabyrinthView::ShowRewardPopup(Callback<> onOKButton) {
    if (_controller->KickWhenOver()) return;
    int level = _labyrinthData->LabyrinthPlayerModel->ExplorerLevel;
    _rewardPopup->SetupRewardPopup(_labyrinthData->PlayerRateBeforeBattle,
        static_cast<int>(LabyrinthDataManager::GetStatBoost(level, true)), _labyrinthData->ExplorerLevelBeforeBattle,
        level, std::move(onOKButton));
}

}  // namespace ZVK
