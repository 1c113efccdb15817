#include "battle/BattleVisuals.h"
#include "battle/IBattleManager.h"
#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/SkillEffects.h"
#include "engine/Animator.h"
#include "engine/SceneObject.h"
#include "records/HeroDefinitions.h"
#include "simulation/ActionReceivers.h"

namespace ZVK::Battle {

using Skill::SkillVFXSetData;
using Skill::SkillVFXType;

namespace {

// The first set of a kind.
const SkillVFXSetData* FindSet(const SkillFrontData& skill, SkillVFXType type) {
    for (const SkillVFXSetData& set : skill.SkillVFXData.VFXSetData)
        if (set.MainSettings.VFXType == type) return &set;
    return nullptr;
}

}  // namespace

void AvatarAnimHandler::RegisterSkill(Command command, const SkillFrontData& skill, Callback<> onDone) {
    _isAttacking = false;
    _command = std::move(command);
    _skill = &skill;
    _onSkillDone = std::move(onDone);
    _isWaitingForProjectile = _isSpesific = false;
    _partsLeft = _setsLeft = 0;
    SetMoveFinalPositionToDefault();
}

void AvatarAnimHandler::Test_PlaySkillAnimation(
    const BattleActionLog& actionLog, Command command, const SkillFrontData& skill, Callback<> onDone) {
    RegisterSkill(std::move(command), skill, std::move(onDone));
    _actionLog = &actionLog;
    if (skill.SkillSequenceData) {
        const Skill::SkillSequenceData& sequence = *skill.SkillSequenceData;
        _partsLeft = sequence.MainSkillAnimationSequenceCount;
        if (sequence.EndSkillSequenceAtCastPosition && _positionMarker) {
            Vector3 offset = sequence.IntroCastPositionOffset;
            offset.X *= _facing;
            _backwardFinalPosition =
                _positionMarker->GetCastPosition(sequence.IntroCastPosition, _battleIndex) + offset;
        }
    }
    for (const SkillVFXSetData& set : skill.SkillVFXData.VFXSetData) _setsLeft += set.AnimationSettings.WaitVFXDone;
    if (!SetTrigger("SkillCast")) _partsLeft = _setsLeft = 0;
    CheckSkillDone();
}

void AvatarAnimHandler::CheckSkillDone() {
    if (_partsLeft > 0 || _setsLeft > 0 || _isWaitingForProjectile || _isSpesific) return;
    _onSkillDone.RunOnce();
}

void AvatarAnimHandler::AnimEventSkillSequencePartDone() {
    if (!_skill) return;
    if (_isSpesific) return EndSpesificAnimation();
    --_partsLeft;
    CheckSkillDone();
}

void AvatarAnimHandler::AnimEventSpawnVFXSet(float index) {
    if (!_skill || _isSpesific) return;
    const auto& sets = _skill->SkillVFXData.VFXSetData;
    size_t place = static_cast<size_t>(index);
    if (place < sets.size() && sets[place].MainSettings.SpawnMethod == Skill::SkillVFXSpawnMethod::AnimationEvent)
        SpawnSet(sets[place]);
}

void AvatarAnimHandler::SpawnSet(const SkillVFXSetData& set) {
    if (_skillEffects)
        _skillEffects->Test_SpawnVFXSetData(
            set, *_actionLog, _command, On([this, &set] { OnWaitedAnimationDone(set); }));
    else
        OnWaitedAnimationDone(set);
}

void AvatarAnimHandler::OnWaitedAnimationDone(const SkillVFXSetData& set) {
    if (!set.AnimationSettings.WaitVFXDone) return;
    if (set.AnimationSettings.AdvAnimSequenceOnWaitVFXDone) SetTrigger("SkillSequenceAdvance");
    --_setsLeft;
    CheckSkillDone();
}

void AvatarAnimHandler::AnimEventShootSkillProjectile() {
    if (!_skill || _isSpesific) return;
    const SkillVFXSetData* set = FindSet(*_skill, SkillVFXType::Projectile);
    if (!set) return;
    std::string visual;
    if (_battleManager && _battleManager->ZiviVisualInfo())
        visual = _battleManager->ZiviVisualInfo()->GetParticipantVisualId(_battleIndex);

    _isWaitingForProjectile = true;
    std::vector<int> receivers = GetDamageReceivers(*_actionLog);
    if (receivers.empty() || !_positionMarker) return SkillProjectileHit();
    for (int receiver : receivers) {
        Vector3 target = _positionMarker->GetCharacterParent(receiver)->WorldPosition();
        BattleAvatar* avatar = _avatars ? (*_avatars)[receiver] : nullptr;
        if (avatar && avatar->HeroData()) target += avatar->HeroData()->ProjectileHitPosOffset;
        // The last one tells the hit, whichever lands first.
        Shoot(set->GetVFXPrefab(visual), _command->ActorFXSpawnPos, target,
            receiver == receivers.back() ? Callback<>(this, &AvatarAnimHandler::SkillProjectileHit) : Callback<>());
    }
}

void AvatarAnimHandler::SkillProjectileHit() {
    if (!_isWaitingForProjectile) return;
    if (const SkillVFXSetData* set = FindSet(*_skill, SkillVFXType::Target)) SpawnSet(*set);
    _isWaitingForProjectile = false;
    CheckSkillDone();
}

// ---- Skills with animations of their own

void AvatarAnimHandler::PlaySpesificSkillAnimation(Command command,
    std::shared_ptr<const RangedSkillAnimationCommand> ranged, const SkillFrontData& skill, Callback<> onDone) {
    RegisterSkill(std::move(command), skill, std::move(onDone));
    _rangedCommand = std::move(ranged);
    _isSpesific = true;
    if (!SetTrigger(skill.NeedToMoveOnSpesific ? "CastSpesificSkillMove" : "CastRangedSkill")) {
        _isSpesific = false;
        CheckSkillDone();
    }
}

void AvatarAnimHandler::EndSpesificAnimation() {
    if (!std::exchange(_isSpesific, false)) return;
    constexpr float Rest = 0.75f;  // at every speed
    Tween rest = _tweens->Sequence(*this);
    rest.Steady().Wait(Rest).Append(On(&AvatarAnimHandler::CheckSkillDone));
}

void AvatarAnimHandler::AnimEventShowCasterVFX() {
    if (_skill && _effects) _effects->SpawnVFX(_skill->SkillVFXCaster, true, Object().WorldPosition(), 10);
}

void AvatarAnimHandler::SpesificAnimationHitVFX() {
    if (!_skill || !_effects || !_command->Target) return;
    SceneObject* effect = _effects->SpawnVFX(_skill->SkillVFXTarget, false, _command->Target->WorldPosition(), 10);
    if (!effect) return;
    effect->SetRotation({});
    effect->SetScale({_facing, effect->Scale().Y, effect->Scale().Z});
    effect->SetActive(true);
}

void AvatarAnimHandler::SpecificProjectileVFX() {
    if (!_isSpesific) return;
    if (!_rangedCommand) {  // nothing flies: it lands at once
        HitTarget();
        return EndSpesificAnimation();
    }
    auto ranged = _rangedCommand;
    auto missing = std::make_shared<size_t>(ranged->TargetFXSpawnPos.size());
    if (*missing == 0) return EndSpesificAnimation();
    for (Vector3 target : ranged->TargetFXSpawnPos)
        Shoot(_skill->SkillVFX, ranged->ActorFXSpawnPos, target, On([this, ranged, missing, target] {
            if (_effects) _effects->SpawnVFX(_skill->SkillVFXTarget, true, target - Vector3(0, 0, 0.5f), 3);
            ranged->OnHit(1, false);
            if (--*missing == 0) EndSpesificAnimation();
        }));
}

}  // namespace ZVK::Battle
