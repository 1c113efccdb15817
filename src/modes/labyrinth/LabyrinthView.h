#pragma once

#include "foundation/Scheduler.h"
#include "modes/labyrinth/LabyrinthController.h"

namespace ZVK {

class LabyrinthBattlePopupUiHandler;
class LabyrinthEnvironmentHandler;
class LabyrinthEventPopupUiHandler;
class LabyrinthFinalEnvironmentHandler;
class LabyrinthMainRoomEnvironmentHandler;
class LabyrinthMenuUiHandler;
class LabyrinthRewardPopupUiHandler;
class LabyrinthStaircaseEnvironmentHandler;

// Leads through the scene "Labyrinth": shows the room where the player stands, asks before a door is opened, lets the
// controller do it, and shows the way on. Lives as long as the scene.
class LabyrinthView : public Service, public IInitializable, public IDisposable {
public:
    void Initialize() override;
    void Dispose() override;
    void ResetView();  // shows the room anew

    LabyrinthEnvironmentHandler* CurrentEnvironmentHandler() const { return _current; }
    bool LastActionIsClaimStairs() const { return _controller->LastActionIsClaimStairs; }
    bool IsOnTheWay() const { return _isOnTheWay; }  // from one room to another, or into a battle
    bool IsComplete() const;                         // nothing is left to do in this labyrinth

    // ---- What was tapped
    void DoorInteracted(int doorIndex);
    void EventChestInteracted();
    void HealFountainInteracted() { InitiateHeal(); }
    void ResurrectFountainInteracted() { InitiateResurrect(); }

    // ---- What was agreed to, of the door tapped last
    void OpenDoor();
    void InitiateBattle();

    void InitiateEvent();
    void InitiateHeal();
    void InitiateResurrect();
    void InitiateStaircase();

    // ---- What may be tapped
    void SetRoomSelectionAllowance(bool value);  // true counts a moment later
    void OnChestRewardClaimed() { SetRoomSelectionAllowance(true); }
    // While a panel is open over the room, and afterwards.
    void SetAllInteractableState(bool value, bool temporary);
    void RestoreAllTemporaryInteractableState();

    void ShowRewardPopup(Callback<> onOKButton);  // for a battle won

private:
    bool HasAnybodyFallen() const;
    void OnDoorAnimationDone(Callback<> onAnimationDone);
    void OnStairsClaimed();
    void AskForEvent(int doorIndex, Shared::LabyrinthRoomType roomType);
    void AskForBattle(int doorIndex);
    void OnDoorFailed();
    void OnIncidentFailed();
    Callback<> Allow() { return On(&LabyrinthView::OnChestRewardClaimed); }

    LabyrinthEnvironmentHandler* _current = nullptr;  // lives as long as the scene, too
    int _lastDoorIndex = -1;
    bool _isOnTheWay = false;
    SchedulerToken _allowance;  // on its way

    Inject<LabyrinthController> _controller;
    Inject<LabyrinthDataManager> _labyrinthData;
    Inject<LabyrinthMenuUiHandler> _menu;
    Inject<LabyrinthRewardPopupUiHandler> _rewardPopup;
    Inject<LabyrinthEventPopupUiHandler> _eventPopup;
    Inject<LabyrinthBattlePopupUiHandler> _battlePopup;
    Inject<LabyrinthMainRoomEnvironmentHandler> _mainRoom;
    Inject<LabyrinthStaircaseEnvironmentHandler> _staircase;
    Inject<LabyrinthFinalEnvironmentHandler> _finalRoom;
    Inject<Scheduler> _scheduler;
};

}  // namespace ZVK
