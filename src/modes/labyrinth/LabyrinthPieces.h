#pragma once

#include "engine/Animator.h"
#include "engine/Pointer.h"
#include "records/Labyrinth.h"

namespace Engine {
class SpriteRenderer;
class TriggerBox;
class Tweens;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class LabyrinthDataManager;

// What the rooms of the labyrinth are made of.

// Something in a room that answers a tap, as long as it may. A panel that opens over the room switches everything off
// for that long. What changes meanwhile counts from then on.
class LabyrinthInteractable : public Component, public IPressTarget {
    COMPONENT(LabyrinthInteractable, Component)
public:
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool value, bool temporaryState);
    void RestoreTemporaryInteractableState();
    virtual void Interact() {}
    virtual void Reset() {}  // as if it weren't there

    void OnPress(const PointerEvent&) override;
    void OnTap(const PointerEvent&) override {}  // it has answered the finger already

private:
    bool _interactable = false;
    bool _hasTemporaryState = false, _realState = false;
    Inject<LabyrinthDataManager> _labyrinthData;
};

// Doors that look alike share a type.
enum class DoorType { None, Battle, Event, Heal, Resurrect };
ENUM_NAMES(DoorType, None, Battle, Event, Heal, Resurrect)

// One of the doors in the wall. Behind its paper glows what waits there.
class LabyrinthDoor : public LabyrinthInteractable {
    COMPONENT(LabyrinthDoor, LabyrinthInteractable)
public:
    struct DoorVariant {
        DoorType Type = DoorType::None;
        Ref<SceneObject> Root;
        std::vector<Ref<SpriteRenderer>> Renderers;  // of its glass
        Ref<Engine::Animator> Animator;
        RECORD(DoorVariant, Type, Root, Renderers, Animator)
    };
    struct Glass {
        PictureLook Look = PictureLook::Plain;
        float Brightness = 1;
        RECORD(Glass, Look, Brightness)
    };

    int DoorIndex() const { return _doorIndex; }
    SceneObject& Sign() const { return *_sign; }  // where it says what waits there
    void Interact() override;
    void ActivateDoor(Shared::LabyrinthRoomType roomType, bool interactableDirectly);
    void ShowFigure(Sprite figure);  // of who waits behind it; null for anybody
    void DeactivateDoor();
    void Reset() override { DeactivateDoor(); }
    void StartDoorAnimation(bool isOpening);
    void SetSelectableMaterial(bool isDoorSelectable);  // or that of a door that can't be chosen
    Event<int> OnInteracted;
    Event<> OnRefused;  // tapped while it doesn't answer

private:
    void ResetDoors();
    const DoorVariant* GetDoorVariant(DoorType type) const;

    int _doorIndex = 0;  // its number in the room
    Ref<TriggerBox> _doorCollider;
    Ref<SceneObject> _sign;
    Ref<SceneObject> _doorBlock;       // while there is no door here
    Ref<SceneObject> _doorHeroFigure;  // before battles
    Glass _defaultGlassMaterial, _offGlassMaterial;
    std::vector<DoorVariant> _doorVariants;
    const DoorVariant* _activeVariant = nullptr;
};

// Lets code go on when a clip has come so far. Each action runs once.
class LabyrinthGenericAnimHandler : public Component {
    COMPONENT(LabyrinthGenericAnimHandler, Component)
public:
    void StartInteractionAnimation(Callback<> actionToTrigger, Callback<> onAnimationDone);
    void SetTrigger(AnimationName trigger, Callback<> actionToTrigger, Callback<> onAnimationDone);
    void SetIncidentHasBeenUsed(bool value);
    // Called by clips: in their middle, and at their end.
    void TriggerAction() { _actionToTrigger.RunOnce(); }
    void AnimationDone() { _onAnimationDone.RunOnce(); }

private:
    Ref<Animator> _animator;
    Callback<> _actionToTrigger, _onAnimationDone;
};

// A fountain or a chest. Used up, it stays where it is.
class LabyrinthIncident : public LabyrinthInteractable {
    COMPONENT(LabyrinthIncident, LabyrinthInteractable)
public:
    void Interact() override;
    void SetActive(bool visual, bool interactable);
    void SetIncidentHasBeenUsed(bool value);
    void ResetIncident();
    void Reset() override;
    void StartInteractionAnimation(Callback<> onChestOpened);
    void Hop();  // while it waits, to be noticed
    Event<> OnInteracted;

private:
    void SetVFXToDisable(bool value);
    void SetVFXToEnable(bool value);

    Optional<LabyrinthGenericAnimHandler> _animHandler;
    std::vector<Ref<SceneObject>> _vfxToDisable, _vfxToEnable;  // while it waits, and once it was used
    Inject<Tweens> _tweens;
};

}  // namespace ZVK
