#pragma once

#include "engine/Animator.h"
#include "engine/Pictures.h"
#include "foundation/SignalManager.h"
#include "records/HeroDefinitions.h"
#include "records/Labyrinth.h"
#include "records/VisualPresets.h"

#include <map>

namespace Engine {
class ParticleSystem;
class SpriteRenderer;
class WorldText;
}  // namespace Engine

namespace ZVK {

class HeroSpriteManager;
class TowerFloorManager;

enum class FloorState { None, Untouched, Active, Completed };
ENUM_NAMES(FloorState, None, Untouched, Active, Completed)
using FloorViewType = FloorPrefabType;  // a battle, a chest, or the top

// On a door or a gate. Its clips say when they are over.
class TowerAnimationHandler : public Component {
    COMPONENT(TowerAnimationHandler, Component)
public:
    // `done` runs at the clip's end; at once where nothing can be played.
    void SetTrigger(AnimationName trigger, Callback<> done = {});
    void ResetTrigger(AnimationName trigger);
    void AnimEventOnAnimationDone() { _onAnimationDone.RunOnce(); }

private:
    Ref<Animator> _animator;
    Callback<> _onAnimationDone;
};

class TowerEventChestHandler : public Component {
    COMPONENT(TowerEventChestHandler, Component)
public:
    void InitChestState(
        Shared::TowerType type, FloorState floorState, bool currentFloor, bool pendVisualInit, bool towerIsCompleted);
    void ResetChestVisual();
    void SetChestStateCompleted();
    void PlayChestOpeningAnimation();
    void SetParticleActiveState(bool isActive);
    void TriggerAction() {}  // called by the clip, when the lid is open

private:
    Ref<ParticleSystem> _particles;
    Ref<Animator> _animator;
    bool _isTowerTypeEvent = false;
};

// One floor in the column: a room with a door, a gate before whoever waits there, a lamp and a plate with its number.
// It is used again for other floors. `TowerFloorManager` makes, moves and recycles it.
class TowerFloorHandler : public Component {
    COMPONENT(TowerFloorHandler, Component)
public:
    using Left = Callback<TowerFloorHandler*>;
    struct Floor {
        int Number = 0;
        bool IsCurrent = false;
        Shared::TowerType Type = Shared::TowerType::None;
        FloorState State = FloorState::None;
        Color Background;
        const Hero::HeroFrontData* Hero = nullptr;
        bool IsPending = false;  // the way to it will be shown first
        bool IsTowerCompleted = false;
    };

    // Once. The two callbacks hear of a floor that has left the column's bounds.
    void InitOnInstantiated(TowerFloorManager& manager, FloorViewType viewType, std::string_view style,
        Left onHitLowerBound, Left onHitUpperBound);
    void InitOnFloorSpawned(const Floor& floor);
    void InitFloorStateAnimation();
    void RefreshStateAnimation();  // after it was hidden

    // These show how a floor opens, and how it is left behind. Ignored while one of them runs.
    void StartActivateAnimationSequence(Callback<> done);
    void StartDeactivateAnimationSequence(Callback<> done);

    void SetFogActiveState(bool isActive);
    void ResolveFogVisualization();
    void SetZiviPreviewActiveState(bool isActive);

    int FloorNumber() const { return _floor.Number; }
    bool HasLeft() const { return !_isActive; }  // the column's bounds

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    void Move(float distance);
    void HideFigures();
    void ResolveZiviPreview();
    void ShowFigure();
    void EndLoading();
    void ResolveLamp();
    void Play(const Ref<TowerAnimationHandler>& part, AnimationName trigger, Callback<> done = {});
    void EndSequence();

    Ref<SceneObject> _ziviPreviewTransform;
    Optional<ParticleSystem> _ziviPreviewVFX, _currentFloorParticles;
    Optional<TowerEventChestHandler> _eventChest;
    Optional<SceneObject> _mysticFog, _glow;
    Sprite _lampOnSprite, _lampOffSprite;
    Ref<SpriteRenderer> _backgroundImage, _lampImage, _wall;
    Optional<SpriteRenderer> _roof;
    Ref<WorldText> _floorIndicatorText;
    Optional<TowerAnimationHandler> _doorAnimator, _gateAnimator;

    FloorViewType _viewType = FloorViewType::Battle;
    Floor _floor;
    bool _isActive = false;  // it stands in the column
    bool _isPreviewWanted = true;
    std::map<std::string, Ref<SceneObject>> _figures;  // by hero; empty while one is on its way
    int _loading = 0;                                  // how many are
    bool _isInSequenceAnimation = false;
    Callback<> _onAnimationSequenceDone;
    Left _onHitLowerBound, _onHitUpperBound;

    Inject<SignalManager> _signalManager;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK
