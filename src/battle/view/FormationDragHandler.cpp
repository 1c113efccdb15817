#include "battle/view/FormationDragHandler.h"

#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "battle/view/PositionMarker.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Layouts.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "foundation/ActivitySignals.h"

namespace ZVK::Battle {

namespace {

constexpr int LessonSlot = 4;  // where the first lesson wants its archer

}  // namespace

DEFINE_COMPONENT(FormationDragHandler, FIELDS(), EVENTS())

const std::string& FormationDragHandler::RosterId() const { return Object().Get<BattleAvatar>()->SelectionId; }
int FormationDragHandler::Slot() const { return _positions->SlotOf(Object().Parent()); }

std::string FormationDragHandler::ZiviId() const {
    auto detail = _playerHeroes->HeroFrontDetails.ValueOr(RosterId(), nullptr);
    return detail ? detail->HeroId() : "";
}

bool FormationDragHandler::IsBlockedByTutorial() const {
    if (_playerProgress->IsBattleButtonAccessible()) return false;
    return _playerProgress->HasCompletedSegment(CampaignPlaces::ComboLesson) || ZiviId() != "069" ||
           Slot() == LessonSlot;
}

bool FormationDragHandler::CanMove() const {
    return !IsBlockedByTutorial() && !_formation->IsLocked(RosterId()) && !_enemyPopup->IsShowing();
}

// Where the ray through the finger meets the ground.
Vector3 FormationDragHandler::GetHitPoint(Vector2 finger) const {
    Camera* camera = _camera->MainCamera();
    Vector3 near = camera->ScreenToWorld({finger.X, finger.Y, 1}), far = camera->ScreenToWorld({finger.X, finger.Y, 2});
    Vector3 way = far - near;
    return std::abs(way.Y) < 1e-4f ? near : near + way * (-near.Y / way.Y);
}

void FormationDragHandler::Set3DFormationInputActiveState(bool isActive) {
    if (_midInput) Release();
    _inputAllowed = isActive;
}

void FormationDragHandler::OnPress(const PointerEvent& event) {
    if (!_inputAllowed || _midInput || !IsEnabled()) return;
    _initialPosition = Object().WorldPosition();
    _offset = _initialPosition - GetHitPoint(event.Place);
    _finger = _pointer->Latest();
    _dragTime = 0;
    _midInput = true;
    _formation->DisableDragHandlers(Slot());
}

void FormationDragHandler::Update() {
    if (!_midInput) return;
    if (!_finger->IsDown) return Release();
    _dragTime += _time->UnscaledDelta;
    bool rests = (_finger->Place - _finger->PressedAt).Length() < Pointer::DragDistance;
    _isDragging |= _dragTime >= (rests ? RestLimitTime : DragLimitTime);
    if (!_isDragging || !CanMove()) return;
    Vector3 place = GetHitPoint(_finger->Place) + _offset;
    place.Y = 0;
    MoveTo(place);
}

void FormationDragHandler::MoveTo(Vector3 place) {
    Object().SetWorldPosition(place);
    _tags->SetupFormationPowerTag(Slot(), Object().Get<BattleAvatar>());
}

void FormationDragHandler::LetGo() {
    if (!std::exchange(_midInput, false)) return;
    _formation->EnableDragHandlers();
    EndPreview();
}

void FormationDragHandler::Release() {
    // Whoever is still held wasn't tapped.
    bool wasDragged = std::exchange(_isDragging, false) || _finger->IsDown || _finger->IsLost;
    _midInput = false;
    _formation->EnableDragHandlers();
    if (_enemyPopup->IsShowing()) {  // another finger has opened it
        MoveTo(Object().Parent()->WorldPosition());
    } else if (!wasDragged) {
        int ring = FindFreeRing();
        bool isDone = _selection->IsSecondTap(_finger->PressedAt) || (ring >= 0 && _selection->FillPlace(ring));
        if (!isDone && _playerProgress->IsInFreePlay()) _selection->InvokeSelection(RosterId());
    } else if (CanMove() && !Drop()) {
        MoveTo(Object().Parent()->WorldPosition());
    }
    EndPreview();
}

// The one whose "+" the finger has tapped, or -1.
int FormationDragHandler::FindFreeRing() const {
    constexpr float Reach = 30;
    for (int slot : PlayerSide) {
        Vector3 place = _positions->GetCharacterParent(slot)->WorldPosition();
        Vector3 onScreen = _camera->MainCamera()->WorldToScreen(place);
        bool isThere = (_finger->PressedAt - Vector2(onScreen.X, onScreen.Y)).Length() < Reach;
        if (isThere && !_formation->PlayerAvatars[static_cast<size_t>(slot)]) return slot;
    }
    return -1;
}

// The hero's feet touch nothing, but the finger that holds it by the chest may be where it shall go. Where figures
// overlap, a finger that only rested on one would find the other.
SceneObject* FormationDragHandler::FindUnderFinger() const {
    constexpr float Trembling = 4;
    if ((Object().WorldPosition() - _initialPosition).Length() < Trembling) return nullptr;
    auto* own = Object().Get<TriggerBox>();
    own->SetEnabled(false);
    SceneObject* found = _camera->MainCamera()->HitAt(_finger->Place);
    own->SetEnabled(true);
    return found;
}

// The first lesson wants its archer in one place. Whoever holds her by the chest and brings his finger there has
// understood, though her feet are elsewhere then.
SceneObject* FormationDragHandler::FindLessonPlace() const {
    constexpr float Reach = 80;
    SceneObject* place = _positions->GetCharacterParent(LessonSlot);
    Vector3 onScreen = _camera->MainCamera()->WorldToScreen(place->WorldPosition());
    bool isThere = (_finger->Place - Vector2(onScreen.X, onScreen.Y)).Length() < Reach;
    return isThere ? place->Find("Formation Circle") : nullptr;
}

// Onto one of the player's places, or onto the hero who stands there.
bool FormationDragHandler::Drop() {
    bool isLesson = !_playerProgress->IsBattleButtonAccessible();
    if (isLesson && (!_collideObject || _positions->SlotOf(_collideObject->Parent()) != LessonSlot))
        _collideObject = FindLessonPlace();
    else if (!_collideObject || !_collideObject->Get<TriggerBox>()->IsEnabled())  // a circle that was just filled
        _collideObject = FindUnderFinger();
    if (!_collideObject || !_collideObject->Parent()) return false;
    SceneObject &other = *_collideObject, &mine = *Object().Parent();
    int from = Slot(), to = _positions->SlotOf(other.Parent());
    if (to < 0 || !IsPlayerSide(to)) return false;
    SceneObject& theirs = *other.Parent();
    auto* drag = other.Get<FormationDragHandler>();
    if (drag) {
        if (!_playerProgress->IsInFreePlay() || _formation->IsLocked(drag->RosterId())) return false;
        other.SetParent(mine, false);
        other.SetPosition({});
    }
    Object().SetParent(theirs, false);
    Object().SetPosition({});
    _formation->SwapAvatars(from, to);
    if (!drag) _signalManager->Fire(FormationChangeActivitySignal(theirs.Name));
    return true;
}

// While it is over another hero, that one shows itself on the place that it would get, until it is left again.
void FormationDragHandler::OnTouch(SceneObject& other) {
    if (!_isDragging || !IsActiveAndEnabled() || !CanMove() || _previewObject) return;
    _collideObject = &other;
    auto* drag = other.Get<FormationDragHandler>();
    if (!drag || !_playerProgress->IsInFreePlay() || _formation->IsLocked(drag->RosterId())) return;
    auto* figure = other.Get<BattleAvatar>();
    if (!figure || !figure->Handler() || !Parent) return;
    SceneObject& model = figure->Handler()->Object();
    _previewObject = _layouts->Copy(model, *Parent);
    if (!_previewObject) return;
    model.SetActive(false);
    _tags->SetFormationPowerTagHandlerActiveState(_positions->SlotOf(other.Parent()), false);
}

void FormationDragHandler::OnTouchEnd(SceneObject& other) {
    if (_isDragging && _playerProgress->IsInFreePlay() && _collideObject == &other) EndPreview();
}

void FormationDragHandler::EndPreview() {
    if (_previewObject) _previewObject->Destroy();
    auto* figure = _previewObject.IsSame({}) || !_collideObject ? nullptr : _collideObject->Get<BattleAvatar>();
    if (figure && figure->Handler()) {
        figure->Handler()->Object().SetActive(true);
        _tags->SetFormationPowerTagHandlerActiveState(_positions->SlotOf(_collideObject->Parent()), true);
    }
    _previewObject = nullptr;
    _collideObject = nullptr;
}

DEFINE_COMPONENT(FormationCircleHandler, FIELDS(), EVENTS())

// Those of the opponents can't be touched.
void FormationCircleHandler::OnTap(const PointerEvent& event) {
    if (!_selection->IsSecondTap(event.Place)) _selection->FillPlace(_positions->SlotOf(Object().Parent()));
}

}  // namespace ZVK::Battle
