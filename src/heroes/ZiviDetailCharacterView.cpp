#include "heroes/ZiviDetailCharacterView.h"

#include "engine/Animator.h"
#include "engine/Layouts.h"
#include "engine/widgets/Image.h"
#include "records/HeroDefinitions.h"

namespace ZVK {

DEFINE_COMPONENT(
    ZiviDetailCharacterView, FIELDS(_spriteRenderer, _ziviAnim), EVENTS(PlayVFXTransition, SwitchSprite, PlayVFXIdle))

void ZiviDetailCharacterView::InitZiviPreview(const AppearanceInfo& appearance, Sprite idle, Sprite attack) {
    if (!_rest) _rest = Object().Position();
    _appearance = std::make_shared<const AppearanceInfo>(appearance);
    _idle.Picture = std::move(idle);
    _attack.Picture = std::move(attack);
    Begin();
}

void ZiviDetailCharacterView::Begin() {
    ClearEffects();
    auto makeEffect = [this](const std::string& layout) -> Ref<SceneObject> {
        if (layout.empty()) return nullptr;
        SceneObject* effect = _layouts->Build(layout, Object());
        effect->SetActive(false);
        return effect;
    };
    const InteractiveZiviInfo& effects = _appearance->InteractiveZiviInfo;
    _idle = {_idle.Picture, _appearance->DetailOffsetIdle, makeEffect(effects.IdleVFX),
        makeEffect(effects.TransitionToIdleVFX)};
    _attack = {_attack.Picture, _appearance->DetailOffsetAttack, makeEffect(effects.AttackVFX),
        makeEffect(effects.TransitionToAttackVFX)};
    _currentlyIdle = true;
    _inTransition = false;
    Object().SetScale({_appearance->DetailScaling.X, _appearance->DetailScaling.Y, 1});
    Show(_idle);
    if (_idle.Effect) _idle.Effect->SetActive(true);
    _ziviAnim->SetBool("IsGrounded", _appearance->isGrounded);
    _ziviAnim->SetTrigger("FirstInit");
}

void ZiviDetailCharacterView::Show(const Pose& pose) {
    _spriteRenderer->Shown = pose.Picture;
    _spriteRenderer->SetEnabled(pose.Picture != nullptr);
    Object().SetPosition(*_rest + Vector3(pose.Place.X, -pose.Place.Y));  // offsets count upwards
}

void ZiviDetailCharacterView::Flip() {
    if (_inTransition || !_attack.Picture) return;
    _currentlyIdle = !_currentlyIdle;
    _inTransition = true;  // also until the clip begins
    _ziviAnim->SetTrigger("Flip");
}

void ZiviDetailCharacterView::PlayVFXTransition() {
    for (const Pose* pose : {&_idle, &_attack}) {
        bool isNext = (pose == &_idle) == _currentlyIdle;
        if (pose->Effect) pose->Effect->SetActive(false);
        if (pose->Arrival) pose->Arrival->SetActive(isNext);
    }
}

void ZiviDetailCharacterView::SwitchSprite() { Show(_currentlyIdle ? _idle : _attack); }

void ZiviDetailCharacterView::PlayVFXIdle() {
    _inTransition = false;
    for (const Pose* pose : {&_idle, &_attack}) {
        bool isNow = (pose == &_idle) == _currentlyIdle;
        if (pose->Effect) pose->Effect->SetActive(isNow);
        if (pose->Arrival) pose->Arrival->SetActive(false);
    }
}

void ZiviDetailCharacterView::ClearEffects() {
    for (const Pose* pose : {&_idle, &_attack})
        for (const Ref<SceneObject>& effect : {pose->Effect, pose->Arrival})
            if (effect) effect->Destroy();
}

// Whoever was hidden for a while begins anew.
void ZiviDetailCharacterView::OnEnable() {
    if (_appearance) Begin();
}

void ZiviDetailCharacterView::OnDisable() { ClearEffects(); }

}  // namespace ZVK
