#include "battle/view/AvatarAnimHandler.h"

#include "battle/view/AvatarEffects.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/VFXAnimationHandler.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/SceneObject.h"
#include "engine/World.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(AvatarAnimHandler,
    FIELDS(AttackSprite, IdleSprite, Animator, Effects, SpriteRenderer, ShadowRenderer, OnHitFlashColor,
        ProjectileSpeed, FallSeconds),
    EVENTS(ChangeSpriteAttack, ChangeSpriteIdle, MoveToTarget, MoveToOrigin, AnimEventTeleportToTarget,
        AnimEventTeleportToOrigin, ShowVfxActor, ShowProjectile, ShowVfxTarget, HitTarget, EndAction, DeathVFX,
        DisableAvatar, AnimEvent_AnimationDone, PoolVFX, AnimEventSkillSequencePartDone, AnimEventSpawnVFXSet,
        AnimEventShootSkillProjectile, AnimEventShowCasterVFX, SpesificAnimationHitVFX, SpecificProjectileVFX))

namespace {

constexpr float FlashSeconds = 0.1f;  // at every speed
constexpr float EffectSeconds = 3;

bool IsMelee(Hero::HeroAttackType type) {
    return type != Hero::HeroAttackType::Ranged && type != Hero::HeroAttackType::Instant;
}

// Missiles are drawn flying upwards. Seen from above, what is farther away is higher on the screen too.
Vector3 Towards(Vector3 way) {
    constexpr float Tilt = 0.44f;  // of the camera, as the share of the depth that shows as height
    return {0, 0, std::atan2(-way.X, way.Y + Tilt * way.Z) * 57.29578f};
}

}  // namespace

SceneObject& AvatarAnimHandler::Avatar() const { return *Object().Parent(); }

void AvatarAnimHandler::SetupAvatarAnimHandler(
    std::string aura, std::string attack, std::string attackHit, std::string projectile) {
    _auraVFX = std::move(aura);
    _attackVFX = std::move(attack);
    _attackHitVFX = std::move(attackHit);
    _projectileVFX = std::move(projectile);
}

void AvatarAnimHandler::Init(int battleIndex) {
    _battleIndex = battleIndex;
    _origin = Avatar().WorldPosition();
    _facing = Object().Scale().X > 0 ? 1.f : -1.f;
    SetMoveFinalPosition(false, _origin);
    if (Animator && Animator->IsActiveAndEnabled()) Animator->Play("Idle", RandomBetween(0, 1));  // not all in step
}

bool AvatarAnimHandler::SetTrigger(AnimationName trigger) {
    return !_isDead && Animator && Animator->IsActiveAndEnabled() && Animator->HasParameter(trigger) &&
           Animator->SetTrigger(trigger);
}

void AvatarAnimHandler::SetCustomAnimatorController(const std::string& clips) { Animator->SetController(clips); }

void AvatarAnimHandler::ShowSprite(const Sprite& sprite) {
    if (!sprite) return;
    SpriteRenderer->Shown = sprite;
}

// ---- The basic attack

void AvatarAnimHandler::PlayAnimAttack(Command command) {
    using Hero::HeroAttackType;
    _command = std::move(command);
    _isAttacking = true;
    _actionLog = nullptr;
    _skill = nullptr;
    bool isPlayed;
    if (IsMelee(_command->AttackType)) {
        SetMoveFinalPositionToDefault();
        isPlayed = SetTrigger("AttackMelee");
    } else if (_command->AttackType == HeroAttackType::Ranged) {
        isPlayed = SetTrigger("AttackRanged");
    } else {
        isPlayed = SetTrigger("AttackInstant");
        Tween wait = _tweens->Sequence(*this);
        wait.Wait(0.7f).Append(On([this] {
            if (_isAttacking && !SetTrigger("InstantHit")) EndAction();
        }));
    }
    if (!isPlayed) EndAction();
}

void AvatarAnimHandler::SetMoveFinalPositionToDefault() {
    float distance = _skill && _skill->SkillSequenceData ? _skill->SkillSequenceData->MeleeTargetDistance
                                                         : DefaultMeleeTargetDistance;
    // Behind the back row there is no room: whoever strikes from behind faces it there.
    if (distance < 0 && _positionMarker && _positionMarker->SlotOf(_command->Target.get()) % SideSize >= SideSize / 2)
        distance = DefaultMeleeTargetDistance;
    if (_command->Target)
        _forwardFinalPosition = _command->Target->WorldPosition() + Vector3(distance * -_facing, 0, -0.2f);
    _backwardFinalPosition = _origin;
}

void AvatarAnimHandler::ShowVfxActor() {
    if (!_effects || !_command) return;
    SceneObject* effect = _effects->SpawnVFX(_attackVFX, false, std::nullopt, EffectSeconds);
    if (!effect) return;
    effect->SetParent(Object(), false);
    effect->SetPosition(IsMelee(_command->AttackType) ? Vector3(1, 0, 0.2f) : Vector3());
    effect->SetScale({1, 1, 1});
    effect->SetActive(true);
}

void AvatarAnimHandler::Shoot(const std::string& projectile, Vector3 from, Vector3 to, Callback<> onArrival) {
    SceneObject* missile =
        _effects ? _effects->SpawnVFX(projectile, false, from, BattleVfxManager::NoLifetime) : nullptr;
    if (!missile) return onArrival();
    missile->SetScale({1, 1, 1});
    missile->SetRotation(Towards(to - from));
    missile->SetActive(true);
    Ref<SceneObject> flying = missile;
    _tweens->MoveInWorld(*missile, to)
        .AtSpeed(ProjectileSpeed)
        .With(Ease::Linear)
        .Then(On([this, flying, onArrival = std::move(onArrival)] {
            _effects->DespawnVFX(flying.get());
            onArrival();
        }));
}

void AvatarAnimHandler::ShowProjectile() {
    if (!_command) return;
    Shoot(_projectileVFX, _command->ActorFXSpawnPos, _command->TargetFXSpawnPos, On([this] {
        if (!_isAttacking) return;
        ShowVfxTarget();
        if (!SetTrigger("RangedHit")) EndAction();
    }));
}

void AvatarAnimHandler::ShowVfxTarget() {
    if (!_command) return;
    Command command = _command;
    SceneObject* effect =
        _effects && command->Target ? _effects->SpawnVFX(_attackHitVFX, false, std::nullopt, EffectSeconds) : nullptr;
    if (effect) {
        effect->SetParent(*command->Target, false);
        effect->SetScale({1, 1, 1});
    }
    if (command->AttackType != Hero::HeroAttackType::Instant) {
        if (effect) {
            effect->SetWorldPosition(command->TargetFXSpawnPos - Vector3(0, 0, 0.5f));
            effect->SetActive(true);
        }
        return HitTarget();
    }
    auto* handler = effect ? effect->Get<VFXAnimationHandler>() : nullptr;
    if (effect) {
        effect->SetPosition({0, 0, -0.5f});
        if (handler) {
            handler->SetNotDone();
            handler->Setup(command, true, On(&AvatarAnimHandler::EndAction));
        } else {
            Log::Error("The instant hit effect {} has no VFXAnimationHandler: hit and end are reported at once",
                _attackHitVFX);
        }
        effect->SetActive(true);
    }
    if (!handler) {
        HitTarget();
        EndAction();
    }
}

void AvatarAnimHandler::HitTarget() {
    if (Command command = _command; command) command->ExecuteOnHit(1, false);
}

void AvatarAnimHandler::EndAction() {
    if (_skill) return EndSpesificAnimation();
    if (!std::exchange(_isAttacking, false)) return;
    Command command = _command;
    command->ExecuteOnDone();
}

// ---- Movement

void AvatarAnimHandler::MoveAvatar(Vector3 to, float seconds, std::optional<Ease> ease) {
    Tween move = _tweens->MoveInWorld(Avatar(), to, seconds);
    if (ease) move.With(*ease);
    move.Then(On(&AvatarAnimHandler::OnMoved));
}

void AvatarAnimHandler::MoveToTarget() { MoveAvatar(_forwardFinalPosition, 0.4f, Ease::OutCubic); }

void AvatarAnimHandler::MoveToOrigin() { MoveAvatar(_backwardFinalPosition, 0.233f, {}); }

void AvatarAnimHandler::AnimEventTeleportToTarget() {
    Avatar().SetWorldPosition(_forwardFinalPosition);
    bool isBehind =
        _command && _command->Target && (_command->Target->WorldPosition().X - _forwardFinalPosition.X) * _facing < 0;
    LookTo(isBehind ? -_facing : _facing);
}

void AvatarAnimHandler::AnimEventTeleportToOrigin() {
    Avatar().SetWorldPosition(_backwardFinalPosition);
    LookTo(_facing);
}

void AvatarAnimHandler::LookTo(float side) {
    Vector3 scale = Object().Scale();
    Object().SetScale({std::abs(scale.X) * side, scale.Y, scale.Z});
}

void AvatarAnimHandler::MoveToPosition(bool isMovingForward, Vector3 finalPosition, Callback<> onMoveCompleted) {
    SetMoveFinalPosition(isMovingForward, finalPosition);
    OnMoved();  // whoever waited for the move before
    _onMoveCompleted = std::move(onMoveCompleted);
    if (SetTrigger(isMovingForward ? "MoveForwardTo" : "MoveBackwardTo")) return;
    if (!_isDead) Avatar().SetWorldPosition(finalPosition);
    OnMoved();
}

// ---- Hits and death

void AvatarAnimHandler::PlayAnimHit() {
    _flash.Kill();
    SpriteRenderer->FlashColor = OnHitFlashColor;
    SpriteRenderer->Flash = FlashesWhenHit;
    _flash = _tweens
                 ->Change(
                     *this, [this] { return SpriteRenderer->Flash; },
                     [this](float share) { SpriteRenderer->Flash = share; }, 0)
                 .After(FlashSeconds)
                 .Steady();
    _tweens->Shake(Object(), {.Seconds = 0.35f, .Strength = {1, 0.5f, 0}, .Vibrato = 30, .Randomness = 50});
}

void AvatarAnimHandler::ResetHitState() {
    _flash.Kill();
    SpriteRenderer->Flash = 0;
}

void AvatarAnimHandler::PlayAnimDeath() {
    if (_isDead) return;
    ResetHitState();
    SpriteRenderer->Look = PictureLook::Gray;
    Effects->RemoveAllVFXOnAvatar();
    SetTrigger("Defeated");
    _isDead = true;
    _tweens->MoveInWorld(Object(), Object().WorldPosition() + Vector3(10 * -_facing, 0, 0), FallSeconds);
}

void AvatarAnimHandler::StandUp() {
    if (!std::exchange(_isDead, false)) return;
    _tweens->Kill(Object());
    Object().SetPosition({});
    Avatar().SetWorldPosition(_origin);
    LookTo(_facing);
    SpriteRenderer->Look = PictureLook::Plain;
    if (Animator) Animator->Play("Idle");
}

void AvatarAnimHandler::DeathVFX() {
    if (!_effects) return;
    Vector3 place = Object().WorldPosition();
    SceneObject* effect = FallEffect.empty() ? _effects->SpawnVFX(GenericVFX::Death, true, place, 2)
                                             : _effects->SpawnVFX(FallEffect, true, place, 2);
    if (effect) effect->SetScale({_facing, effect->Scale().Y, effect->Scale().Z});
}

void AvatarAnimHandler::DisableAvatar() { Avatar().SetActive(false); }

void AvatarAnimHandler::PoolVFX(const Ref<SceneObject>& effect) {
    if (_effects) _effects->DespawnVFX(effect.get());
}

// ---- Leaving the stage to an ally, and coming back

void AvatarAnimHandler::PlayOnAllySkillTransitionAnimation(
    OnAllySkillAnimationType animation, OnAllySkillTransitionType transition, Callback<> onDone, Callback<> onFailed) {
    bool isOut = transition == OnAllySkillTransitionType::Out;
    bool jumps = animation == OnAllySkillAnimationType::Jump;
    const char* trigger =
        isOut ? (jumps ? "Ext_Skill_JumpOut" : "Ext_Skill_FadeOut") : (jumps ? "Ext_Skill_JumpIn" : "Ext_Skill_FadeIn");
    _onAnimationDone.RunOnce();  // whoever waited for the one before
    _onAnimationDone = std::move(onDone);
    if (SetTrigger(trigger)) return Effects->SetVFXOnAvatarActiveState(!isOut);
    _onAnimationDone = {};
    onFailed();
}

// Coming back ends in "Idle", also for a hero who can't move.
void AvatarAnimHandler::AnimEvent_AnimationDone() {
    Effects->TakePose();
    _onAnimationDone.RunOnce();
}

void AvatarAnimHandler::OnDisable() {
    OnMoved();
    _onAnimationDone.RunOnce();
    if (_skill) {
        _partsLeft = _setsLeft = 0;
        _isWaitingForProjectile = _isSpesific = false;
        CheckSkillDone();
    }
    if (_isAttacking) EndAction();
}

}  // namespace ZVK::Battle
