#include "modes/tower/TowerFloorManager.h"

#include "engine/Camera.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Pointer.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "modes/tower/ActiveTower.h"

#include <algorithm>

namespace ZVK {

using Constant = TowerFloorSettingConstant;

DEFINE_COMPONENT(TowerFloorManager, FIELDS(), EVENTS())

namespace {

constexpr float AutoDragSpeed = 15;  // in a second

}  // namespace

// ---- The column

void TowerFloorManager::Initialize() {
    const BaseTowerController& controller = _tower->Controller();
    _isChangePending =
        controller.LastActionIsBattle() && controller.LastBattleWon() && !_tower->Data().TowerIsCompleted;
    _currentFloorNumber = _tower->Data().CurrentFloorNumber();
    _maximumFloorNumber = _tower->Data().MaximumFloorNumber();
    _tower->Controller().StartFloorChangeSequence.Add(On(&TowerFloorManager::StartFloorAdvanceAnimationSequence));
}

void TowerFloorManager::Start() {
    _floorsParent = &Object().AddChild("FloorsParent");
    Vector3 eye = _camera->Object().WorldPosition();
    _floorsParent->SetWorldPosition({0, eye.Y, eye.Z + Constant::FloorsParentZPositionOffsetFromCamera});
    CalculateClampLines();
    for (float height = _bottomClampPosition; height < Constant::UpperBoundYPos; height += Constant::InterFloorGap)
        AddTopFloor();
    for (float height = _bottomClampPosition; height > Constant::LowerBoundYPos; height -= Constant::InterFloorGap)
        AddBottomFloor();
    // The last floors stand higher, since nothing comes above them.
    OnAutoDragging(Clamp(0));
    _tower->Controller().OnTowerSceneLoaded();
}

void TowerFloorManager::CalculateClampLines() {
    const auto& custom = _tower->Data().CustomTowerConstant;
    _bottomClampPosition =
        LineHeight(custom ? custom->CustomFloorClampBottomYPosition : Constant::FloorClampBottomYPosition);
    _topClampPositionTopFloor = LineHeight(Constant::FloorClampTopYPositionTopFloor);
    _topClampPositionNonTopFloor = LineHeight(Constant::FloorClampTopYPositionNonTopFloor);
}

float TowerFloorManager::LineHeight(float partOfScreen) const {
    Vector2 size = _screen->Size();
    Vector3 place = _camera->ScreenToWorld({size.X * Constant::FloorClampXPosition, size.Y * (1 - partOfScreen),
        Constant::FloorsParentZPositionOffsetFromCamera});
    return place.Y - _floorsParent->WorldPosition().Y;
}

float TowerFloorManager::HeightOf(int floorNumber) const {
    const TowerFloorHandler& bottom = *_activeFloors.front();
    return bottom.Object().Position().Y +
           Constant::InterFloorGap * static_cast<float>(floorNumber - bottom.FloorNumber());
}

int TowerFloorManager::LimitFloor() const {
    int chest = _tower->Data().NearestChestNumber;
    return std::clamp(chest == -1 ? _maximumFloorNumber : chest, 1, _maximumFloorNumber);
}

float TowerFloorManager::Clamp(float distance) const {
    if (_activeFloors.empty()) return 0;
    float top = _tower->Data().NearestChestNumber == -1 ? _topClampPositionTopFloor : _topClampPositionNonTopFloor;
    distance = std::max(distance, top - HeightOf(LimitFloor()));
    return std::min(distance, _bottomClampPosition - HeightOf(Constant::MinimumFloorNumber));
}

// ---- Floors come and go

TowerFloorHandler::Floor TowerFloorManager::Describe(int floorNumber) const {
    const BaseTowerDataManager& tower = _tower->Data();
    int current = _isChangePending ? _currentFloorNumber - 1 : _currentFloorNumber;
    auto data = tower.GetFloorData(floorNumber);
    return {.Number = floorNumber,
        .IsCurrent = floorNumber == _currentFloorNumber,
        .Type = data ? data->Type : Shared::TowerType::None,
        .State = tower.TowerIsCompleted || floorNumber < current ? FloorState::Completed
                 : floorNumber == current                        ? FloorState::Active
                                                                 : FloorState::Untouched,
        .Background = GetRepresentativeColor(tower.UniversalTowerSytle),
        .Hero = tower.GetBossHeroDataOnFloor(floorNumber),
        .IsPending = _isChangePending,
        .IsTowerCompleted = tower.TowerIsCompleted};
}

Color TowerFloorManager::GetRepresentativeColor(std::string_view style) const {
    return _towerFloorVisualDataPreset ? _towerFloorVisualDataPreset->GetRepresentativeColor(style) : Color();
}

TowerFloorHandler* TowerFloorManager::Take(FloorViewType type) {
    auto& pool = _pools[type];
    for (const auto& floor : pool)
        if (!floor->Object().IsActive()) return floor.get();
    std::string style = _tower->Data().UniversalTowerSytle;
    std::string layout = _towerFloorVisualDataPreset->GetFloorHandler(style, type);
    if (layout.empty()) {  // one that this client doesn't know yet
        style = TowerDataConstant::Water;
        layout = _towerFloorVisualDataPreset->GetFloorHandler(style, type);
    }
    SceneObject* made = _layouts->Build(layout, *_floorsParent);
    auto floor = made ? made->Get<TowerFloorHandler>() : nullptr;
    if (!floor) return nullptr;
    floor->InitOnInstantiated(
        *this, type, style, On(&TowerFloorManager::DespawnBottomFloor), On(&TowerFloorManager::DespawnTopFloor));
    return pool.emplace_back(floor).get();
}

TowerFloorHandler* TowerFloorManager::Spawn(int floorNumber, float height) {
    TowerFloorHandler::Floor floor = Describe(floorNumber);
    TowerFloorHandler* view = Take(floorNumber == _maximumFloorNumber       ? FloorViewType::TopFloor
                                   : floor.Type == Shared::TowerType::Event ? FloorViewType::Chest
                                                                            : FloorViewType::Battle);
    if (!view) return nullptr;
    view->Object().SetPosition({0, height, 0});
    view->InitOnFloorSpawned(floor);
    view->InitFloorStateAnimation();
    return view;
}

void TowerFloorManager::AddTopFloor() {
    if (_activeFloors.size() >= Constant::MaximumActiveFloorCount) return;
    int number = _currentFloorNumber;
    float height = _bottomClampPosition;
    if (!_activeFloors.empty()) {
        number = _activeFloors.back()->FloorNumber() + 1;
        height = HeightOf(number);
    } else if (_isChangePending) {  // begins where the player has just won
        number = std::clamp(number - 1, Constant::MinimumFloorNumber, std::max(1, _maximumFloorNumber - 1));
    }
    if (number > _maximumFloorNumber) return;
    if (TowerFloorHandler* floor = Spawn(number, height)) _activeFloors.push_back(floor);
}

void TowerFloorManager::AddBottomFloor() {
    if (_activeFloors.empty()) return AddTopFloor();
    int number = _activeFloors.front()->FloorNumber() - 1;
    if (_activeFloors.size() >= Constant::MaximumActiveFloorCount || number < Constant::MinimumFloorNumber) return;
    if (TowerFloorHandler* floor = Spawn(number, HeightOf(number))) _activeFloors.push_front(floor);
}

void TowerFloorManager::DespawnTopFloor(TowerFloorHandler*) { Despawn(true); }
void TowerFloorManager::DespawnBottomFloor(TowerFloorHandler*) { Despawn(false); }

// Floors may leave in any order within a frame. Each waits until those beyond it are gone.
void TowerFloorManager::Despawn(bool isAtTop) {
    while (!_activeFloors.empty()) {
        const Ref<TowerFloorHandler>& last = isAtTop ? _activeFloors.back() : _activeFloors.front();
        if (!last->HasLeft()) return;
        last->Object().SetActive(false);
        if (_activeFloors.size() == 1) return;  // it is the only one that knows where the column stands
        if (isAtTop) {
            _activeFloors.pop_back();
            AddBottomFloor();
        } else {
            _activeFloors.pop_front();
            AddTopFloor();
        }
    }
}

TowerFloorHandler* TowerFloorManager::FindFloor(int floorNumber) const {
    auto found = std::ranges::find(_activeFloors, floorNumber, [](const auto& floor) { return floor->FloorNumber(); });
    return found == _activeFloors.end() ? nullptr : found->get();
}

TowerFloorHandler* TowerFloorManager::GetActiveFloorWithNumber(int floorNumber) const {
    TowerFloorHandler* floor = FindFloor(floorNumber);
    if (!floor) Log::Error("Floor {} Not Found", floorNumber);
    return floor;
}

void TowerFloorManager::InitFloorsStateAnimation() {
    for (const auto& floor : _activeFloors) floor->RefreshStateAnimation();
}

void TowerFloorManager::UpdateTowerData() { _currentFloorNumber = _tower->Data().CurrentFloorNumber(); }

// ---- The finger

float TowerFloorManager::FingerHeight() const { return 1 - _leading->Place.Y / _screen->Size().Y; }

// The column stays under the finger: so much of the world is as high as the screen.
float TowerFloorManager::MoveSensitivity() const {
    return _screen->Size().Y / _camera->PixelsPerUnit(Constant::FloorsParentZPositionOffsetFromCamera);
}

void TowerFloorManager::SetActiveFloorDrag(bool value) {
    _isAllowedToDrag = value && !_isChanging;
    if (!_isAllowedToDrag) _isDragging = false;
}

void TowerFloorManager::Update() {
    if (_activeFloors.empty()) return;
    CheckDrag();
    MoveByInertia();
    MoveToTarget();
    if (HeightOf(_activeFloors.back()->FloorNumber() + 1) < Constant::UpperBoundYPos) AddTopFloor();
    if (HeightOf(_activeFloors.front()->FloorNumber() - 1) > Constant::LowerBoundYPos) AddBottomFloor();
}

void TowerFloorManager::FixedUpdate() {
    if (_isDragging) _finger.Record(FingerHeight());
}

// The column follows the last finger that begins to move on it, whatever thumb or palm rests there.
void TowerFloorManager::CheckDrag() {
    auto before = std::exchange(_latest, _pointer->Latest());
    if (!_isAllowedToDrag) return;
    auto moves = [](const Finger& finger) {
        return (finger.Place - finger.PressedAt).Length() >= Pointer::DragDistance;
    };
    bool isLed = _isDragging && _leading->IsDown, isNew = _latest != before && !(isLed && moves(*_leading));
    bool isNext = _latest->IsDown && _latest != _leading && (isNew || moves(*_latest));
    if (isNext && !_screen->HitAt(_latest->PressedAt)) {  // on no button or popup
        _leading = _latest;
        _finger.Press(FingerHeight());
        _isDragging = true;
        OnDraggingStarted();
    } else if (isLed) {
        Drag();
    } else if (_isDragging) {
        _isDragging = false;
        OnDraggingFinished();
        _finger.LetGo();
    }
}

void TowerFloorManager::Drag() {
    float wanted = _finger.Follow(FingerHeight(), _time->Delta) * MoveSensitivity(), way = Clamp(wanted);
    if (ValidateDragVector(wanted)) OnDragging(way);
    // At the end of the column a drag begins anew, so that the way back counts at once.
    if (way != wanted) _finger.Restart(FingerHeight());
}

void TowerFloorManager::MoveByInertia() {
    float wanted = _finger.RunOn(_time->Delta);
    if (wanted == 0) return;
    float way = Clamp(wanted);
    if (ValidateInertiaVector(wanted)) OnInertiaDragging(way);
    if (way != wanted) _finger.Stop();
}

// ---- The way to the next floor

void TowerFloorManager::StartFloorAdvanceAnimationSequence(Callback<> endAnimationSequenceAction) {
    EndFloorAdvanceAnimationSequence();  // the player has opened the next chest already
    UpdateTowerData();
    SetActiveFloorDrag(false);
    _finger.Stop();
    _isChanging = true;
    _onFloorChangeAnimationSequenceEnd = std::move(endAnimationSequenceAction);
    _floorChangeAnimationSequenceActions.clear();
    const BaseTowerDataManager& tower = _tower->Data();
    auto add = [this](void (TowerFloorManager::*step)(int), int floor) {
        _floorChangeAnimationSequenceActions.push_back(
            On([this, floor] { StartAutoPositioningToFloor(floor, On(&TowerFloorManager::PlayNextSequence)); }));
        _floorChangeAnimationSequenceActions.push_back(On([this, step, floor] { (this->*step)(floor); }));
    };
    _isChangePending = !tower.TowerIsCompleted;  // for floors that come into the picture on the way
    int left = tower.TowerIsCompleted ? _maximumFloorNumber : tower.PreviousFloorNumber();
    if (TowerFloorHandler* floor = FindFloor(left)) floor->SetZiviPreviewActiveState(false);
    add(&TowerFloorManager::StartFloorDeactivationAnimationSequence, left);
    if (!tower.TowerIsCompleted) {
        if (TowerFloorHandler* floor = FindFloor(_currentFloorNumber)) floor->SetFogActiveState(false);
        add(&TowerFloorManager::StartFloorActivationAnimationSequence, _currentFloorNumber);
    }
    PlayNextSequence();
}

void TowerFloorManager::PlayNextSequence() {
    if (!_isChanging) return;
    if (!_floorChangeAnimationSequenceActions.empty()) {
        Callback<> step = std::move(_floorChangeAnimationSequenceActions.front());
        _floorChangeAnimationSequenceActions.pop_front();
        return step();
    }
    _isChanging = _isChangePending = false;
    SetActiveFloorDrag(true);
    _onFloorChangeAnimationSequenceEnd.RunOnce();
}

void TowerFloorManager::EndFloorAdvanceAnimationSequence() {
    if (!_isChanging) return;
    _floorChangeAnimationSequenceActions.clear();
    _targetAutoDragFloorNumber.reset();
    _onPositioned = {};
    _isChangePending = false;
    OnAutoDragging(Clamp(_bottomClampPosition - HeightOf(_currentFloorNumber)));
    for (const auto& floor : _activeFloors) {
        floor->InitOnFloorSpawned(Describe(floor->FloorNumber()));
        floor->InitFloorStateAnimation();
    }
    PlayNextSequence();
}

void TowerFloorManager::StartFloorActivationAnimationSequence(int floorNumber) {
    Animate(floorNumber, &TowerFloorHandler::StartActivateAnimationSequence);
}

void TowerFloorManager::StartFloorDeactivationAnimationSequence(int floorNumber) {
    Animate(floorNumber, &TowerFloorHandler::StartDeactivateAnimationSequence);
}

void TowerFloorManager::Animate(int floorNumber, void (TowerFloorHandler::*sequence)(Callback<>)) {
    if (TowerFloorHandler* floor = FindFloor(floorNumber))
        return (floor->*sequence)(On(&TowerFloorManager::PlayNextSequence));
    Log::Error("Skip Floor {} Animation Sequence", floorNumber);
    PlayNextSequence();
}

void TowerFloorManager::StartAutoPositioningToFloor(int floorNumber, Callback<> onSequenceDone) {
    _targetAutoDragFloorNumber = floorNumber;
    _onPositioned = std::move(onSequenceDone);
}

void TowerFloorManager::MoveToTarget() {
    if (!_targetAutoDragFloorNumber) return;
    float left = Clamp(_bottomClampPosition - HeightOf(*_targetAutoDragFloorNumber));
    // Far floors are scrolled to faster.
    float longest = std::max(AutoDragSpeed, std::abs(left) * 2) * _time->Delta;
    float way = std::clamp(left, -longest, longest);
    if (way != 0) OnAutoDragging(way);
    if (way != left) return;
    _targetAutoDragFloorNumber.reset();
    _onPositioned.RunOnce();
}

}  // namespace ZVK
