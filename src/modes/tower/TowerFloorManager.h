#pragma once

#include "engine/Event.h"
#include "modes/tower/TowerFinger.h"
#include "modes/tower/TowerFloorHandler.h"

namespace Engine {
class Camera;
struct Finger;
class Layouts;
class Pointer;
class Screen;
class Time;
}  // namespace Engine

namespace ZVK {

class ActiveTower;

// Lengths are units of the world, heights on the screen parts of its own, from the bottom.
struct TowerFloorSettingConstant {
    static constexpr int MinimumFloorNumber = 1;
    static constexpr int MaximumFloorNumber = 30;  // where a tower doesn't say how high it is; all do
    static constexpr size_t MaximumActiveFloorCount = 9;
    static constexpr float InterFloorGap = 14;
    static constexpr float UpperBoundYPos = 70, LowerBoundYPos = -70;  // who is beyond them is used elsewhere
    static constexpr float FloorsParentZPositionOffsetFromCamera = 77.5f;
    // Where the column stops: its top, the chest that the player may see next, and its first floor.
    static constexpr float FloorClampTopYPositionTopFloor = 0.3f, FloorClampTopYPositionNonTopFloor = 0.5f;
    static constexpr float FloorClampBottomYPosition = 0.25f;
    static constexpr float FloorClampXPosition = 0.5f;
    // Of columns that were laid out otherwise. Nothing follows these now.
    static constexpr int MinimumCurrentFloorNumberAllowedToSpawnFloorsBelowInitialFloors = 3;
    static constexpr int MaximumActiveFloorCanBeSeenAboveCurrentFloor = 3;
    static constexpr int MinimumChestFloorGapToBeAccountedForTopCap = 2;
    static constexpr int EventFloorNumberModulusBase = 7;
    static constexpr float MinimumYInputToUseNormalizedInput = 0.1f;
};

// The tower as a column of floors, which a finger moves up and down. Only as many floors as can be seen are there;
// those that leave the picture come back at the other end. When a floor was cleared, it shows the way to the next one.
class TowerFloorManager : public Component, public IInitializable {
    COMPONENT(TowerFloorManager, Component)
public:
    void Initialize() override;

    // Also ends a drag. During a change of floors there is none, whatever popup closes.
    void SetActiveFloorDrag(bool value);
    // Whether the column can go on that way, under a finger or after it.
    bool ValidateDragVector(float distance) const { return Clamp(distance) != 0; }
    bool ValidateInertiaVector(float distance) const { return Clamp(distance) != 0; }
    void UpdateTowerData();
    // `endAnimationSequenceAction` runs when the player may go on.
    void StartFloorAdvanceAnimationSequence(Callback<> endAnimationSequenceAction);
    // The rest of it at once: the scenery is being hidden, and its clips with it.
    void EndFloorAdvanceAnimationSequence();

    // Its steps, each of which calls back.
    void StartAutoPositioningToFloor(int floorNumber, Callback<> onSequenceDone);
    void StartFloorActivationAnimationSequence(int floorNumber);
    void StartFloorDeactivationAnimationSequence(int floorNumber);
    void PlayNextSequence();

    TowerFloorHandler* GetActiveFloorWithNumber(int floorNumber) const;  // null, with an error in the log, for none
    void InitFloorsStateAnimation();                                     // again, after they were hidden
    Color GetRepresentativeColor(std::string_view style) const;

    void AddTopFloor();
    void AddBottomFloor();
    void DespawnTopFloor(TowerFloorHandler* floor);
    void DespawnBottomFloor(TowerFloorHandler* floor);

    // How far the column moves, upwards above 0.
    Event<float> OnDragging, OnAutoDragging, OnInertiaDragging;
    Event<> OnDraggingStarted, OnDraggingFinished;

protected:
    void Start() override;
    void Update() override;
    void FixedUpdate() override;

private:
    using Floors = std::deque<Ref<TowerFloorHandler>>;

    void CalculateClampLines();
    float LineHeight(float partOfScreen) const;
    // Where a floor stands, whether it is there or not.
    float HeightOf(int floorNumber) const;
    int LimitFloor() const;
    float Clamp(float distance) const;  // how much of a way the column can go

    TowerFloorHandler* Spawn(int floorNumber, float height);
    TowerFloorHandler* Take(FloorViewType type);
    TowerFloorHandler::Floor Describe(int floorNumber) const;
    TowerFloorHandler* FindFloor(int floorNumber) const;  // null for none
    void Despawn(bool isAtTop);

    void Animate(int floorNumber, void (TowerFloorHandler::*sequence)(Callback<>));
    void CheckDrag();
    void Drag();
    void MoveByInertia();
    void MoveToTarget();
    float FingerHeight() const;  // as a part of the screen's height
    float MoveSensitivity() const;

    Ref<SceneObject> _floorsParent;
    Floors _activeFloors;  // from the bottom to the top
    std::map<FloorViewType, std::vector<Ref<TowerFloorHandler>>> _pools;
    int _currentFloorNumber = 1, _maximumFloorNumber = 1;
    bool _isChangePending = false;  // the way to the current floor hasn't been shown yet
    float _bottomClampPosition = 0, _topClampPositionTopFloor = 0, _topClampPositionNonTopFloor = 0;

    bool _isAllowedToDrag = true, _isDragging = false;
    std::shared_ptr<const Finger> _latest, _leading;  // of all that came down, and of those on the column
    TowerFinger _finger;

    std::deque<Callback<>> _floorChangeAnimationSequenceActions;
    Callback<> _onFloorChangeAnimationSequenceEnd, _onPositioned;
    std::optional<int> _targetAutoDragFloorNumber;
    bool _isChanging = false;

    Inject<ActiveTower> _tower;
    Inject<const TowerFloorVisualDataPreset> _towerFloorVisualDataPreset;
    Inject<Camera> _camera;
    Inject<Layouts> _layouts;
    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<Time> _time;
};

}  // namespace ZVK
