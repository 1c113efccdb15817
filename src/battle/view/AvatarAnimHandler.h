#pragma once

#include "battle/view/AnimationCommand.h"
#include "battle/view/BattleViewTypes.h"
#include "engine/AnimatorController.h"
#include "engine/Pictures.h"
#include "engine/Tweens.h"
#include "simulation/BattleRecord.h"

namespace Engine {
class Animator;
class SpriteRenderer;
}  // namespace Engine

namespace ZVK::Battle {

struct IBattleDataManager;
class AvatarEffects;
class BattleAvatarManager;
class BattleVfxManager;
class PositionMarker;
class SkillEffects;

// On every figure. It sets triggers on the figure's state machine, whose clips call it back at their key frames: then
// it moves the figure, spawns effects, and tells the command of hits and of the end.
//
// Whoever waits for a figure is answered, also when the figure dies, is hidden, or lacks the clip.
class AvatarAnimHandler : public Component {
    COMPONENT(AvatarAnimHandler, Component)
public:
    static constexpr float DefaultMeleeTargetDistance = 5;
    static constexpr float DefaultProjectileSpeed = 100;

    // ---- Attack, movement, hit and death
    void SetupAvatarAnimHandler(std::string aura, std::string attack, std::string attackHit, std::string projectile);
    void Init(int battleIndex);

    void PlayAnimAttack(Command command);
    void PlayAnimHit();
    void ResetHitState();
    void PlayAnimDeath();
    void StandUp();  // after its death
    void PlayAnimSkillCastStart() { SetTrigger("SkillCastStart"); }
    void PlayAnimSkillCastEnd() { SetTrigger("SkillCastEnd"); }
    void MoveToPosition(bool isMovingForward, Vector3 finalPosition, Callback<> onMoveCompleted);
    void MoveToPositionDefault(Callback<> onMoveCompleted) {
        MoveToPosition(false, _origin, std::move(onMoveCompleted));
    }
    void SetMoveFinalPosition(bool isMovingForward, Vector3 position) {
        (isMovingForward ? _forwardFinalPosition : _backwardFinalPosition) = position;
    }
    void PlayOnAllySkillTransitionAnimation(OnAllySkillAnimationType animation, OnAllySkillTransitionType transition,
        Callback<> onDone, Callback<> onFailed);
    void SetCustomAnimatorController(const std::string& clips);
    bool SetTrigger(AnimationName trigger);  // false where nothing comes of it
    bool IsDead() const { return _isDead; }

    Sprite AttackSprite, IdleSprite;
    std::string FallEffect;  // nothing: the one that all share
    Ref<Engine::Animator> Animator;
    Ref<AvatarEffects> Effects;  // what sits on this figure
    Ref<Engine::SpriteRenderer> SpriteRenderer;
    Optional<Engine::SpriteRenderer> ShadowRenderer;
    Color OnHitFlashColor;
    bool FlashesWhenHit = true;
    float ProjectileSpeed = DefaultProjectileSpeed;  // units a second
    float FallSeconds = 5;                           // in which the fallen slide away

    // ---- Skills (AvatarSkills.cpp)
    // Plays the skill with its effect sets; `onDone` once its parts, the awaited sets and all missiles are done.
    void Test_PlaySkillAnimation(
        const BattleActionLog& actionLog, Command command, const SkillFrontData& skill, Callback<> onDone);
    // The same for skills with animations of their own, whose single effects the skill names.
    void PlaySpesificSkillAnimation(Command command, std::shared_ptr<const RangedSkillAnimationCommand> ranged,
        const SkillFrontData& skill, Callback<> onDone);

    // ---- Called by clips
    void ChangeSpriteAttack() { ShowSprite(AttackSprite); }
    void ChangeSpriteIdle() { ShowSprite(IdleSprite); }
    void MoveToTarget();
    void MoveToOrigin();
    void AnimEventTeleportToTarget();
    void AnimEventTeleportToOrigin();
    void ShowVfxActor();
    void ShowProjectile();
    void ShowVfxTarget();
    void HitTarget();
    void EndAction();
    void DeathVFX();
    void DisableAvatar();
    void AnimEvent_AnimationDone();
    void PoolVFX(const Ref<SceneObject>& effect);
    void AnimEventSkillSequencePartDone();
    void AnimEventSpawnVFXSet(float index);
    void AnimEventShootSkillProjectile();
    void AnimEventShowCasterVFX();
    void SpesificAnimationHitVFX();
    void SpecificProjectileVFX();

protected:
    void OnDisable() override;
    void OnDestroy() override { OnDisable(); }

private:
    SceneObject& Avatar() const;  // that the figure stands on, and that moves
    void ShowSprite(const Sprite& sprite);
    void SetMoveFinalPositionToDefault();
    void MoveAvatar(Vector3 to, float seconds, std::optional<Ease> ease);
    void LookTo(float side);  // 1 is the right, -1 the left
    void OnMoved() { _onMoveCompleted.RunOnce(); }
    // Shoots and calls back when the missile has arrived; at once when there is none.
    void Shoot(const std::string& projectile, Vector3 from, Vector3 to, Callback<> onArrival);

    void RegisterSkill(Command command, const SkillFrontData& skill, Callback<> onDone);
    void SpawnSet(const Skill::SkillVFXSetData& set);
    void OnWaitedAnimationDone(const Skill::SkillVFXSetData& set);
    void SkillProjectileHit();
    void CheckSkillDone();
    void EndSpesificAnimation();

    Inject<Tweens> _tweens;
    Inject<BattleVfxManager, Maybe> _effects;
    Inject<BattleAvatarManager, Maybe> _avatars;
    Inject<IBattleDataManager, Maybe> _battleManager;
    Inject<PositionMarker, Maybe> _positionMarker;
    Inject<SkillEffects, Maybe> _skillEffects;

    std::string _auraVFX, _attackVFX, _attackHitVFX, _projectileVFX;
    int _battleIndex = -1;
    float _facing = 1;  // 1 on the player's side, which looks to the right, else -1
    bool _isDead = false;
    Vector3 _origin, _forwardFinalPosition, _backwardFinalPosition;
    Tween _flash;
    Callback<> _onMoveCompleted, _onAnimationDone;
    Command _command;
    bool _isAttacking = false;  // the command of a basic attack has not been told its end

    // The skill that is being played.
    const BattleActionLog* _actionLog = nullptr;
    const SkillFrontData* _skill = nullptr;
    Callback<> _onSkillDone;
    int _partsLeft = 0, _setsLeft = 0;
    bool _isWaitingForProjectile = false, _isSpesific = false;
    std::shared_ptr<const RangedSkillAnimationCommand> _rangedCommand;
};

}  // namespace ZVK::Battle
