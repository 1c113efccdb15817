#include "modes/tower/TowerFloorHandler.h"

#include "battle/view/AvatarAnimHandler.h"
#include "data/heroes/HeroSpriteManager.h"
#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/World.h"
#include "foundation/LoadingSignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "modes/tower/TowerFloorManager.h"

namespace ZVK {

DEFINE_COMPONENT(TowerAnimationHandler, FIELDS(_animator), EVENTS(AnimEventOnAnimationDone))
DEFINE_COMPONENT(TowerEventChestHandler, FIELDS(_particles, _animator), EVENTS(TriggerAction))
DEFINE_COMPONENT(TowerFloorHandler,
    FIELDS(_ziviPreviewTransform, _ziviPreviewVFX, _currentFloorParticles, _eventChest, _mysticFog, _glow,
        _lampOnSprite, _lampOffSprite, _backgroundImage, _lampImage, _wall, _roof, _floorIndicatorText, _doorAnimator,
        _gateAnimator),
    EVENTS())

namespace {

using Shared::TowerType;

struct PartTriggers {
    AnimationName Opening, Closing, Idle, Default, DefaultClosed;
    std::array<AnimationName, 5> All() const { return {Opening, Closing, Idle, Default, DefaultClosed}; }
};
// Of the door: open, closed, locked. Of the gate: closed in bright light, open, closed.
constexpr PartTriggers door{
    "FloorDoorOpen", "FloorDoorClose", "FloorDoorIdle", "FloorDoorDefault", "FloorDoorDefaultClosed"};
constexpr PartTriggers gate{
    "FloorGateOpen", "FloorGateClose", "FloorGateIdle", "FloorGateDefault", "FloorGateDefaultClosed"};

template <class T>
void ShowPart(const Ref<T>& part, bool isShown) {
    if constexpr (std::is_same_v<T, SceneObject>) {
        if (part) part->SetActive(isShown);
    } else {
        if (part) part->Object().SetActive(isShown);
    }
}

}  // namespace

// ---- Doors, gates and chests

void TowerAnimationHandler::SetTrigger(AnimationName trigger, Callback<> done) {
    _onAnimationDone = std::move(done);
    if (!Animator::Trigger(_animator, trigger)) _onAnimationDone.RunOnce();
}

void TowerAnimationHandler::ResetTrigger(AnimationName trigger) {
    if (_animator) _animator->ResetTrigger(trigger);
}

void TowerEventChestHandler::InitChestState(
    TowerType type, FloorState floorState, bool currentFloor, bool pendVisualInit, bool towerIsCompleted) {
    ResetChestVisual();
    _isTowerTypeEvent = type == TowerType::Event;
    Object().SetActive(_isTowerTypeEvent);
    if (floorState == FloorState::Completed) SetChestStateCompleted();
    if (!pendVisualInit && !towerIsCompleted) SetParticleActiveState(currentFloor && _isTowerTypeEvent);
}

void TowerEventChestHandler::ResetChestVisual() {
    SetParticleActiveState(false);
    Object().SetActive(false);
}

void TowerEventChestHandler::SetChestStateCompleted() {
    SetParticleActiveState(false);
    if (_isTowerTypeEvent) _animator->SetTrigger("Used");
}

void TowerEventChestHandler::PlayChestOpeningAnimation() {
    if (_isTowerTypeEvent) _animator->SetTrigger("Interact");
}

void TowerEventChestHandler::SetParticleActiveState(bool isActive) { _particles->Object().SetActive(isActive); }

// ---- What a floor shows

void TowerFloorHandler::InitOnInstantiated(TowerFloorManager& manager, FloorViewType viewType, std::string_view style,
    Left onHitLowerBound, Left onHitUpperBound) {
    _viewType = viewType;
    _isActive = false;
    _onHitLowerBound = std::move(onHitLowerBound);
    _onHitUpperBound = std::move(onHitUpperBound);
    for (auto* moved : {&manager.OnDragging, &manager.OnAutoDragging, &manager.OnInertiaDragging})
        moved->Add(On(&TowerFloorHandler::Move));
    _wall->Shown = _pictures->Get("tower-wall/" + std::string(style));
    if (_roof) _roof->Shown = _pictures->Get("tower-roof/" + std::string(style));
}

void TowerFloorHandler::InitOnFloorSpawned(const Floor& floor) {
    Object().SetActive(true);
    HideFigures();
    _isActive = true;
    _floor = floor;
    _isInSequenceAnimation = false;
    _onAnimationSequenceDone = {};
    for (AnimationName trigger : door.All())
        if (_doorAnimator) _doorAnimator->ResetTrigger(trigger);
    for (AnimationName trigger : gate.All())
        if (_gateAnimator) _gateAnimator->ResetTrigger(trigger);
    if (_eventChest)
        _eventChest->InitChestState(floor.Type, floor.State, floor.IsCurrent, floor.IsPending, floor.IsTowerCompleted);
    ResolveLamp();
    _backgroundImage->Tint = floor.Background;
    _floorIndicatorText->SetValue(
        ReplaceTag(Localize("TOWER_MENU", "LABEL_FLOOR", "Floor [floor]"), {{"floor", std::to_string(floor.Number)}}));
    ResolveFogVisualization();
    _isPreviewWanted = true;
    ResolveZiviPreview();
}

// What was reached stays lit. Only where the player stands there are sparks.
void TowerFloorHandler::ResolveLamp() {
    bool isActive = _floor.State == FloorState::Active, isLit = isActive || _floor.State == FloorState::Completed;
    _lampImage->Shown = isLit ? _lampOnSprite : _lampOffSprite;
    ShowPart(_currentFloorParticles, isActive);
    ShowPart(_glow, isLit);
}

void TowerFloorHandler::ResolveFogVisualization() {
    SetFogActiveState(_floor.State == FloorState::Untouched && _floor.Type == TowerType::Battle &&
                      _viewType == FloorViewType::Battle);
}

void TowerFloorHandler::SetFogActiveState(bool isActive) { ShowPart(_mysticFog, isActive); }

// ---- Who waits there

void TowerFloorHandler::SetZiviPreviewActiveState(bool isActive) {
    _isPreviewWanted = isActive;
    _floor.IsPending = false;
    if (isActive)
        ResolveZiviPreview();
    else
        HideFigures();
}

void TowerFloorHandler::HideFigures() {
    for (const auto& [id, figure] : _figures) ShowPart(figure, false);
    ShowPart(_ziviPreviewVFX, false);
}

void TowerFloorHandler::ResolveZiviPreview() {
    if (!_isPreviewWanted || !_floor.Hero || _floor.IsTowerCompleted || _floor.State == FloorState::Completed ||
        _floor.Type != TowerType::Battle)
        return;
    std::string id = _floor.Hero->HeroData.HeroId;
    if (_figures.contains(id)) return ShowFigure();
    _figures[id] = nullptr;
    ++_loading;
    _signalManager->Fire(LoadAssetStartSignal());
    _heroSpriteManager->LoadBattleCharacter(_ziviPreviewTransform, _floor.Hero, On([this, id](SceneObject* figure) {
        _figures[id] = figure;
        if (auto avatar = figure->Get<Battle::AvatarAnimHandler>(); avatar && avatar->ShadowRenderer)
            avatar->ShadowRenderer->SetEnabled(false);
        figure->SetActive(false);
        if (_isActive && _floor.Hero && _floor.Hero->HeroData.HeroId == id) ResolveZiviPreview();
        EndLoading();
    }),
        On([this, id](BundleError error) {
            _figures.erase(id);
            Log::Error("Hero {} Can't Be Shown In The Tower: {}", id, static_cast<int>(error));
            EndLoading();
        }));
}

void TowerFloorHandler::EndLoading() {
    --_loading;
    _signalManager->Fire(LoadAssetEndSignal());
}

void TowerFloorHandler::OnDestroy() {
    while (_loading > 0) EndLoading();
}

void TowerFloorHandler::ShowFigure() {
    const Ref<SceneObject>& figure = _figures[_floor.Hero->HeroData.HeroId];
    ShowPart(figure, true);
    ShowPart(_ziviPreviewVFX, figure && _floor.IsCurrent && !_floor.IsPending);
}

// ---- Doors and gates

void TowerFloorHandler::InitFloorStateAnimation() {
    bool isBattle = _viewType == FloorViewType::Battle;
    auto set = [this](AnimationName ofDoor, AnimationName ofGate) {
        Play(_doorAnimator, ofDoor);
        Play(_gateAnimator, ofGate);
    };
    switch (_floor.State) {
        case FloorState::Untouched: return set(door.DefaultClosed, isBattle ? gate.DefaultClosed : gate.Idle);
        case FloorState::Active: return set(door.Idle, isBattle ? gate.Default : gate.Idle);
        case FloorState::Completed: return set(door.Default, gate.Default);
        default: Log::Error("FloorState Value Invalid");
    }
}

void TowerFloorHandler::RefreshStateAnimation() {
    InitFloorStateAnimation();
    if (_eventChest && _floor.State == FloorState::Completed) _eventChest->SetChestStateCompleted();
}

void TowerFloorHandler::Play(const Ref<TowerAnimationHandler>& part, AnimationName trigger, Callback<> done) {
    if (part)
        part->SetTrigger(trigger, std::move(done));
    else
        done();
}

void TowerFloorHandler::StartActivateAnimationSequence(Callback<> done) {
    if (std::exchange(_isInSequenceAnimation, true)) return;
    _onAnimationSequenceDone = std::move(done);
    Callback<> light = On([this] {
        if (_eventChest) _eventChest->SetParticleActiveState(true);
        _floor.State = FloorState::Active;
        ResolveLamp();
        Play(_doorAnimator, door.Opening, On([this] {
            _floor.IsPending = false;
            if (_viewType == FloorViewType::Battle) ShowPart(_ziviPreviewVFX, true);
            EndSequence();
        }));
    });
    SetFogActiveState(false);
    if (_viewType != FloorViewType::Battle) return light();
    Play(_gateAnimator, gate.Opening, light);
}

void TowerFloorHandler::StartDeactivateAnimationSequence(Callback<> done) {
    if (std::exchange(_isInSequenceAnimation, true)) return;
    _onAnimationSequenceDone = std::move(done);
    if (_eventChest) _eventChest->PlayChestOpeningAnimation();
    if (_viewType != FloorViewType::Battle) Play(_gateAnimator, gate.Opening);
    Play(_doorAnimator, door.Closing, On([this] {
        _floor.State = FloorState::Completed;
        ResolveLamp();
        if (_eventChest) _eventChest->SetParticleActiveState(false);
        EndSequence();
    }));
}

void TowerFloorHandler::EndSequence() {
    _isInSequenceAnimation = false;
    _onAnimationSequenceDone.RunOnce();
}

// ---- Its place

void TowerFloorHandler::Move(float distance) {
    if (_isActive) Object().SetPosition(Object().Position() + Vector3(0, distance, 0));
}

void TowerFloorHandler::LateUpdate() {
    if (!_isActive) return;
    float height = Object().Position().Y;
    if (height >= TowerFloorSettingConstant::LowerBoundYPos && height <= TowerFloorSettingConstant::UpperBoundYPos)
        return;
    _isActive = false;
    (height > 0 ? _onHitUpperBound : _onHitLowerBound)(this);
}

}  // namespace ZVK
