#include "modes/labyrinth/LabyrinthPieces.h"

#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/TriggerBox.h"
#include "engine/Tweens.h"
#include "modes/labyrinth/LabyrinthDataManager.h"

#include <algorithm>

namespace ZVK {

using Shared::LabyrinthRoomType;

DEFINE_COMPONENT(LabyrinthInteractable, FIELDS(), EVENTS())
DEFINE_COMPONENT(LabyrinthDoor,
    FIELDS(_doorIndex, _doorCollider, _sign, _doorBlock, _doorHeroFigure, _defaultGlassMaterial, _offGlassMaterial,
        _doorVariants),
    EVENTS())
DEFINE_COMPONENT(LabyrinthGenericAnimHandler, FIELDS(_animator), EVENTS(TriggerAction, AnimationDone))
DEFINE_COMPONENT(LabyrinthIncident, FIELDS(_animHandler, _vfxToDisable, _vfxToEnable), EVENTS())

// ---- What can be tapped

void LabyrinthInteractable::OnPress(const PointerEvent&) {
    if (!_labyrinthData->IsUpdatingData) Interact();
}

void LabyrinthInteractable::SetInteractable(bool value, bool temporaryState) {
    if (_hasTemporaryState) {
        if (!temporaryState)
            _realState = value;
        else
            Log::Warning(
                "{} Has Temporary Interactable State, Its Original Interactable State Has to be Restored First",
                Object().Name);
        return;
    }
    if (temporaryState) _realState = _interactable;
    _hasTemporaryState = temporaryState;
    _interactable = value;
}

void LabyrinthInteractable::RestoreTemporaryInteractableState() {
    if (std::exchange(_hasTemporaryState, false)) _interactable = _realState;
}

// ---- Doors

namespace {

DoorType LookOf(LabyrinthRoomType room) {
    switch (room) {
        case LabyrinthRoomType::Battle:
        case LabyrinthRoomType::BossBattle: return DoorType::Battle;
        case LabyrinthRoomType::Heal: return DoorType::Heal;
        case LabyrinthRoomType::Resurrect: return DoorType::Resurrect;
        case LabyrinthRoomType::Event:
        case LabyrinthRoomType::Stairs:
        case LabyrinthRoomType::Challenge: return DoorType::Event;
        default: return DoorType::None;
    }
}

}  // namespace

void LabyrinthDoor::Interact() {
    if (Interactable())
        OnInteracted(_doorIndex);
    else
        OnRefused();
}

void LabyrinthDoor::ActivateDoor(LabyrinthRoomType roomType, bool interactableDirectly) {
    ResetDoors();
    _activeVariant = GetDoorVariant(LookOf(roomType));
    if (_activeVariant) _activeVariant->Root->SetActive(true);
    _doorBlock->SetActive(false);
    if (!interactableDirectly) return;
    SetInteractable(true, false);
    _doorCollider->SetEnabled(true);
}

void LabyrinthDoor::ShowFigure(Sprite figure) {
    if (figure) _doorHeroFigure->Get<SpriteRenderer>()->Shown = std::move(figure);
    _doorHeroFigure->SetActive(true);
}

void LabyrinthDoor::DeactivateDoor() {
    ResetDoors();
    _doorCollider->SetEnabled(false);
    SetInteractable(false, false);
    _activeVariant = nullptr;
}

void LabyrinthDoor::ResetDoors() {
    for (const DoorVariant& variant : _doorVariants) variant.Root->SetActive(false);
    _doorHeroFigure->SetActive(false);
    _doorBlock->SetActive(true);
}

const LabyrinthDoor::DoorVariant* LabyrinthDoor::GetDoorVariant(DoorType type) const {
    auto found = std::ranges::find(_doorVariants, type, &DoorVariant::Type);
    return found == _doorVariants.end() ? nullptr : &*found;
}

void LabyrinthDoor::StartDoorAnimation(bool isOpening) {
    if (_activeVariant) Animator::Trigger(_activeVariant->Animator, isOpening ? "DoorOpen" : "DoorClose");
}

void LabyrinthDoor::SetSelectableMaterial(bool isDoorSelectable) {
    if (!_activeVariant) return;
    const Glass& glass = isDoorSelectable ? _defaultGlassMaterial : _offGlassMaterial;
    for (const auto& renderer : _activeVariant->Renderers) {
        renderer->Look = glass.Look;
        renderer->Brightness = glass.Brightness;
    }
}

// ---- Animations

void LabyrinthGenericAnimHandler::StartInteractionAnimation(Callback<> actionToTrigger, Callback<> onAnimationDone) {
    SetTrigger("Interact", std::move(actionToTrigger), std::move(onAnimationDone));
}

void LabyrinthGenericAnimHandler::SetTrigger(
    AnimationName trigger, Callback<> actionToTrigger, Callback<> onAnimationDone) {
    _actionToTrigger = std::move(actionToTrigger);
    _onAnimationDone = std::move(onAnimationDone);
    if (Animator::Trigger(_animator, trigger)) return;
    TriggerAction();
    AnimationDone();
}

void LabyrinthGenericAnimHandler::SetIncidentHasBeenUsed(bool value) {
    if (value) Animator::Trigger(_animator, "Used");
}

// ---- Fountains and chests

void LabyrinthIncident::Interact() {
    if (!Interactable()) return;
    // First, since a refusal may come at once and bring back what was there.
    SetVFXToDisable(false);
    SetVFXToEnable(true);
    OnInteracted();
}

void LabyrinthIncident::SetActive(bool visual, bool interactable) {
    Object().SetActive(visual);
    SetInteractable(interactable, false);
    if (auto collider = Object().Get<TriggerBox>()) collider->SetEnabled(interactable);
}

void LabyrinthIncident::SetIncidentHasBeenUsed(bool value) {
    SetActive(true, !value);
    SetVFXToDisable(!value);
    SetVFXToEnable(false);
    if (value && _animHandler) _animHandler->SetIncidentHasBeenUsed(true);
}

void LabyrinthIncident::ResetIncident() {
    SetVFXToDisable(true);
    SetVFXToEnable(false);
}

void LabyrinthIncident::Reset() {
    ResetIncident();
    SetActive(false, false);
}

void LabyrinthIncident::StartInteractionAnimation(Callback<> onChestOpened) {
    if (_animHandler) _animHandler->StartInteractionAnimation(std::move(onChestOpened), {});
}

void LabyrinthIncident::Hop() {
    if (Interactable())
        _tweens->Shake(Object(), {.Seconds = 0.4f, .Strength = {0, 0.3f, 0}, .Vibrato = 8, .Randomness = 0});
}

void LabyrinthIncident::SetVFXToDisable(bool value) {
    for (const auto& effect : _vfxToDisable) effect->SetActive(value);
}

void LabyrinthIncident::SetVFXToEnable(bool value) {
    for (const auto& effect : _vfxToEnable) {
        effect->SetActive(value);
        if (auto particles = value ? effect->Get<ParticleSystem>() : nullptr) particles->Play();
    }
}

}  // namespace ZVK
